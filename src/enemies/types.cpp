#include "engine/object_type.h"

void register_enemies_types() {}
