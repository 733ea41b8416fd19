#include "render/camera.h"
#include "render/debug_marks.h"
#include "render/fade_effects.h"
#include "render/lights.h"
#include "render/ocean.h"

void register_render_types() {
    add_type<objCamera, Instance>("objCamera");
    add_type<objFadeEf, Instance>("objFadeEf");
    add_type<objFadeEfHigh, objFadeEf>("objFadeEfHigh");
    add_type<objFadeEfSky, objFadeEf>("objFadeEfSky");
    add_type<objFadeEfDebug, objFadeEf>("objFadeEfDebug");
    add_type<objFadeEfDebugLine, objFadeEf>("objFadeEfDebugLine");
    add_type<objLightPar, Instance>("objLightPar");
    add_type<objLightAA, Instance>("objLightAA");
    add_type<objOcean, Instance>("objOcean");
}
