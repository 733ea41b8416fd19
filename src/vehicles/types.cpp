#include "engine/object_type.h"

void register_vehicles_types() {}
