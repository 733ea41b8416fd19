#include "engine/object_type.h"

void register_ui_types() {}
