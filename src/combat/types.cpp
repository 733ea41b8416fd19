#include "engine/object_type.h"

void register_combat_types() {}
