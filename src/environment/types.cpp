#include "engine/object_type.h"

void register_environment_types() {}
