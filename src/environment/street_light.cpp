#include "environment/street_light.h"

#include "effects/decals.h"
#include "effects/fade_effects.h"
#include "effects/lights.h"
#include "effects/shake.h"
#include "sounds/environment.h"
#include "world/sfx.h"

void objStreetLight::create() {
    Breakable::create();
    layerDisM = 0.07;
    set_alarm(0, 1);
}

void objStreetLight::on_alarm(int) {
    const Vec2 head = position() + polar(sprite_width(), image_angle);
    Instance* light = nullptr;
    if (flicker) {
        auto& faulty = instance_create<objLightFlick>(head.x, head.y);
        faulty.lightA = lightA;
        light = &faulty;
    } else {
        light = &instance_create<objLight>(head.x, head.y);
    }
    light->image_alpha = lightA;
    light->image_xscale = 0.9 * lightXs;
    light->image_yscale = 0.9 * lightYs;
    light->image_blend = lightCol;
    mylight = light;
}

void objStreetLight::contact(GameObject& by) {
    io = by;
    if (fells_post(by, 6)) {
        knock_over(*this, by);
        hp = 0;
        death(by);
    } else if (gt(impact_speed(by), 1.5)) {
        shake_obj(*this, 3, 0.2);
    }
}

void objStreetLight::hurt(GameObject& by) {
    shake_obj(*this, 3, 0.2);
    Breakable::hurt(by);
}

void objStreetLight::death(GameObject& by) {
    if (!breaks(*this, by)) return;
    sfx_play(x, y, snd::lamp_break, 1, 0.8 + random(0.4));

    constexpr int fallen = 1;
    const double away = point_direction(by.x, by.y, x, y) + random_range(-22, 22);
    ef_fade<objFadeEfGround>(position(), sprite_index, image_blend,
                             {.frame = fallen, .angle = away, .growth = {0.1, 0}, .start = 5, .disSpd = 0.2});
    add_decal({sprite_index, fallen, x, y, 1, 1, away, merge_colour(image_blend, c_black, 0.3), image_alpha});
    instance_destroy(*this);
}

void objStreetLight::destroy() { instance_destroy(mylight); }

double objStreetLight::brightness() const {
    const Instance* light = get_alive(mylight);
    return light ? clamp(light->image_alpha * 10, 0, 1) : 0;
}
