#include "engine/object_type.h"

void register_people_types() {}
