#include "render/camera.h"
#include "render/ocean.h"

void register_render_types() {
    add_type<objCamera, Instance>("objCamera");
    add_type<objOcean, Instance>("objOcean");
}
