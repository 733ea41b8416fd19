#include "render/camera.h"

void register_render_types() { add_type<objCamera, Instance>("objCamera"); }
