#include "engine/object_type.h"

void register_economy_types() {}
