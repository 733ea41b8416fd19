#include "environment/traffic_light.h"

#include "effects/lettering.h"
#include "effects/lights.h"
#include "effects/shake.h"
#include "engine/collision.h"
#include "engine/draw.h"
#include "sounds/environment.h"
#include "sprites/effects.h"
#include "world/debug_switches.h"
#include "world/game_speed.h"
#include "world/grid.h"
#include "world/sfx.h"

// ---- Heads

void objRoadLight::create() {
    Breakable::create();
    layerDisM = 0.07;
    set_alarm(0, 1);
}

// The glow hangs at the top of the pole, which leans with the camera.
void objRoadLight::on_alarm(int) {
    auto& light = instance_create<objLightPlx>(x, y);
    light.plx = layerDisM;
    light.sprite_index = spr::light_small;
    light.image_alpha = 0.2;
    light.image_angle = image_angle + 90;
    mylight = light;
    show(lightCol, lightXs);
}

void objRoadLight::show(Color colour, double size) {
    lightCol = colour;
    lightXs = size;
    if (Instance* light = get_alive(mylight)) {
        light->image_blend = colour;
        light->image_xscale = light->image_yscale = size;
    }
}

void objRoadLight::contact(GameObject& by) {
    io = by;
    constexpr double never = 1000;
    if (fells_post(by, never)) {
        knock_over(*this, by);
        hp = 0;
        death(by);
    } else if (gt(impact_speed(by), 1.5)) {
        shake_obj(*this, 3, 0.2);
    }
}

void objRoadLight::hurt(GameObject& by) {
    shake_obj(*this, 3, 0.2);
    if (by.explosion && gt(hp, 0)) hp -= by.dmg;
    death(by);
    by.death(*this);
}

void objRoadLight::death(GameObject& by) {
    if (!breaks(*this, by)) return;
    sfx_play(x, y, snd::lamp_break, 1, 0.8 + random(0.4));
    collapse(*this);
    instance_destroy(*this);
}

void objRoadLight::destroy() { instance_destroy(mylight); }

// ---- Stop lines

void objRoadBlock::create() {
    objAllPar::create();
    typeObj = TypeObj::roadblock;
    typeCollision = typeBCollision = false;
    image_speed = 0;
    set_open(false);
}

bool objRoadBlock::stops(Vec2 at) const {
    const bool on_crossing = std::fabs(at.x - crossing.x) < 128 && std::fabs(at.y - crossing.y) < 128;
    return typePar == TypePar::roadblock0 && !on_crossing;
}

// ---- Controller

void objRoadLightC::create() {
    depth = -9999;
    set_alarm(0, 1);
}

void objRoadLightC::on_alarm(int) {
    if (!(r && l && u && d)) return;
    const bool track = world_grid().look_at(x, y).roadSpr == 0;  // there drivers take turns without a light
    const auto head = [&](double dx, double dy, double angle) -> Ref<objRoadLight> {
        if (track || collision_circle<objRoadLight>(x + dx, y + dy, 16)) return {};
        auto& light = instance_create<objRoadLight>(x + dx, y + dy);
        light.image_angle = angle;
        return light;
    };
    // Each bar begins at a corner of the cell and runs along one of its edges.
    const auto line = [this](double dx, double dy, double angle) -> Ref<objRoadBlock> {
        auto& block = instance_create<objRoadBlock>(x + dx, y + dy);
        block.image_angle = angle;
        block.crossing = position();
        return block;
    };
    hor1 = head(-90, 90, 180);
    ver1 = head(90, -90, 90);
    hor = {line(-128, 128, 90), line(128, 128, 90)};
    ver = {line(128, -128, 180), line(128, 128, 180)};
}

// Holds for a while, then moves over both yellow lights to the other end.
void objRoadLightC::step() {
    const double gs = game_speed().gs;
    if (shiftTmr.holds(gs)) {
        if (!shiftTmr.running()) open = !open;
        return;
    }
    if (stateTmr.holds(gs)) return;
    const int goal = open ? 2 : 0;
    if (state == goal)
        shiftTmr = shiftTmrDef;
    else
        state += open ? 1 : -1;
    apply();
    stateTmr = stateTmrDef;
}

void objRoadLightC::apply() {
    constexpr std::array colours{c_lime, c_yellow, c_red};
    const auto show = [&](Ref<objRoadLight> head, int colour) {
        if (objRoadLight* light = get(head))
            light->show(colours[static_cast<std::size_t>(colour)], 0.7 + 0.2 * (colour + 1) / 3);
    };
    show(hor1, state);
    show(ver1, 2 - state);
    for (const Ref<objRoadBlock> line : hor)
        if (objRoadBlock* block = get(line)) block->set_open(state == 0);
    for (const Ref<objRoadBlock> line : ver)
        if (objRoadBlock* block = get(line)) block->set_open(state != 0);
}

void objRoadLightC::draw() {
    if (!debug_switches().showdebug) return;
    double below = 12;
    for (const std::string& line : {"stateTmr:" + string(stateTmr.steps()), "state:" + string(state),
                                    "open:" + string(open), "shiftTmr:" + string(shiftTmr.steps())}) {
        write_on_plate({x, y + below}, line, {.colour = c_orange, .size = 0.6, .alpha = 0.7});
        below += 48;
    }
}
