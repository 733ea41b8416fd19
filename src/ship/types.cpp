#include "engine/object_type.h"

void register_ship_types() {}
