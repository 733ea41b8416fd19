#include "game/example.h"

#include <cmath>
#include <nlohmann/json.hpp>

#include "engine/audio.h"
#include "engine/collision.h"
#include "engine/draw.h"
#include "engine/files.h"
#include "engine/game_loop.h"
#include "engine/input.h"
#include "engine/instance.h"
#include "engine/maths.h"
#include "engine/particles.h"
#include "engine/room.h"
#include "engine/shader.h"
#include "engine/surface.h"
#include "engine/view.h"
#include "sounds/economy.h"
#include "sounds/enemies.h"
#include "sounds/people.h"
#include "sprites/effects.h"
#include "sprites/enemies.h"
#include "sprites/environment.h"
#include "sprites/people.h"
#include "sprites/ui.h"

namespace {

RoomId yard;

// Crates block everybody's way. They do nothing in a step, so they cost nothing.
struct objExampleCrate final : Instance {
    void create() override { image_speed = 0; }  // its other frames are lids and damage
};

// The player.
class objExampleWalker final : public Instance {
public:
    void step() override;
    void draw() override;

    int pearls = 0;

private:
    void walk(double dx, double dy);
    double way = 0;  // since the last footstep
};

// Lies somewhere until the walker touches it, then turns up elsewhere.
class objExamplePearl final : public Instance {
public:
    void create() override;
    void on_alarm(int) override;
    void draw() override;
    void taken(objExampleWalker& by);
};

// Follows the walker around the crates, humming. When it gets there, the pearls are gone.
class objExampleHunter final : public Instance {
public:
    void create() override;
    void step() override;
    void draw() override;
    void caught(objExampleWalker& walker);

private:
    Ref<objExampleWalker> target;  // whatever is kept is a Ref: it may be gone by now
    Emitter voice = audio_emitter_create({.full = 100, .silent = 900});
    Voice hum;
};

// Owns the rules and what belongs to nobody else.
class objExample final : public Instance {
public:
    void create() override;
    void step() override;
    void draw_begin() override;
    void draw() override;
    void draw_gui() override;
    void collected(const objExampleWalker& walker);

    double best = 0;
    ParticleSystem sparks;
    Surface map{320, 180};  // a small view of the yard; freed with its owner, like all that is held by value
};

constexpr const char* best_file = "example_best";

// ---- walker

void objExampleWalker::step() {
    double dx = gamepad_axis_value(0, gp::axislh), dy = gamepad_axis_value(0, gp::axislv);
    dx += keyboard_check('D') - keyboard_check('A');
    dy += keyboard_check('S') - keyboard_check('W');
    if (dx == 0 && dy == 0) {
        image_index = 0;
        return;
    }
    image_angle = point_direction(0, 0, dx, dy);
    const Vec2 ahead = polar(4, image_angle);
    walk(ahead.x, 0);  // one axis at a time, so that nobody sticks to a wall
    walk(0, ahead.y);
    audio_listener_position(x, y);

    way += 4;
    if (way < 48) return;
    way = 0;
    audio_play_sound_at(choose(snd::step_grass_1, snd::step_grass_2), x, y, 0, {250, 1500}, false, 0.4,
                        0.9 + random(0.2));
}

void objExampleWalker::walk(double dx, double dy) {
    if (place_meeting<objExampleCrate>(x + dx, y + dy)) return;
    x += dx;
    y += dy;
}

void objExampleWalker::draw() {
    draw_self(*this);
    draw_sprite_ext(spr::torso_civilian, 0, x, y, 1, 1, image_angle, c_white, 1);
    draw_sprite_ext(spr::head_civilian, 0, x, y, 1, 1, image_angle, c_white, 1);
}

// ---- pearl

void objExamplePearl::create() { on_alarm(0); }

void objExamplePearl::on_alarm(int) {
    do {
        x = 100 + random(room_width - 200);
        y = 100 + random(room_height - 200);
    } while (place_meeting<objExampleCrate>(x, y));
    image_alpha = 1;
}

void objExamplePearl::taken(objExampleWalker& by) {
    if (alarm(0) > 0) return;
    by.pearls++;
    audio_play_sound_at(snd::item_pickup, x, y, 0, {}, false, 1, 1 + 0.05 * by.pearls);
    for (objExample& rules : instances<objExample>()) rules.collected(by);
    image_alpha = 0;
    set_alarm(0, 30);
}

void objExamplePearl::draw() {
    const double pulse = 1 + 0.1 * std::sin(current_time() * 0.005);
    draw_sprite_ext(sprite_index, 0, x, y, pulse, pulse, 0, make_colour_rgb(120, 230, 255), image_alpha);
}

// ---- hunter

void objExampleHunter::create() { target = instance_nearest<objExampleWalker>(x, y); }

void objExampleHunter::step() {
    audio_emitter_position(voice, x, y);
    if (!audio_is_playing(hum)) hum = audio_play_sound_on(voice, snd::elec_hum, true, 0.1);
    if (const objExampleWalker* walker = get(target))
        mp_potential_step_object<objExampleCrate>(walker->x, walker->y, 2.5);
    image_angle = direction();
}

void objExampleHunter::caught(objExampleWalker& walker) {
    if (walker.pearls == 0) return;
    walker.pearls = 0;
    audio_play_sound_at(snd::vis_break, x, y, 0, {});
    x = xstart;
    y = ystart;
}

void objExampleHunter::draw() { draw_self(*this); }

// ---- rules

void objExample::create() {
    if (auto saved = BufferReader::load(best_file)) best = saved->number();
}

void objExample::collected(const objExampleWalker& walker) {
    static const ParticleType spark{.shape = spr::pt_spark,
                                    .size = {0.2, 0.5, -0.01},
                                    .add = true,
                                    .colours = {make_colour_rgb(255, 240, 160), c_white, c_white},
                                    .alphas = {1, 0.6, 0},
                                    .life_min = 15,
                                    .life_max = 30,
                                    .speed = {1, 4, -0.05},
                                    .direction = {0, 359}};
    part_particles_create(sparks, walker.x, walker.y, spark, 20);
    if (walker.pearls <= best) return;
    best = walker.pearls;
    BufferWriter file;
    file.number(best);
    [[maybe_unused]] const bool saved = file.save(best_file);  // the log tells why not; play goes on
}

void objExample::step() {
    part_system_update(sparks);
    if (keyboard_check_pressed(vk::escape)) game_end();
}

// The greatest depth is drawn first, and this type has the smallest: between these two lies everything else.
void objExample::draw_begin() {
    draw_sprite_tiled_ext(spr::floor_lawn, 0, 0, 0, 1, 1, c_white, 1);
    shader_set(shOutlineLight);
    shader_set_uniform_f(shader_get_uniform(shOutlineLight, "steps"), 0, 3);
}
void objExample::draw() {
    shader_reset();
    part_system_drawit(sparks);
}

void objExample::draw_gui() {
    surface_set_target(map);
    draw_clear_alpha(c_black, 0.5);
    const double scale = map.width() / room_width;
    const auto dot = [&](const Instance& one, double size, Color colour) {
        draw_sprite_ext(spr::px_white, 0, one.x * scale - size / 2, one.y * scale - size / 2, size, size, 0,
                        colour, one.image_alpha);
    };
    for (const objExampleCrate& crate : instances<objExampleCrate>())
        dot(crate, 10, make_colour_rgb(170, 120, 70));
    for (const objExamplePearl& pearl : instances<objExamplePearl>())
        dot(pearl, 6, make_colour_rgb(120, 230, 255));
    for (const objExampleHunter& hunter : instances<objExampleHunter>()) dot(hunter, 8, c_red);
    for (const objExampleWalker& walker : instances<objExampleWalker>()) dot(walker, 8, c_white);
    surface_reset_target();
    draw_surface(map, gui_width - map.width() - 30, 30);

    draw_set_font(FontId{3});
    for (const objExampleWalker& walker : instances<objExampleWalker>()) {
        draw_text(40, 30, "Pearls " + string(walker.pearls) + "   best " + string(best));
    }
}

void fill_yard() {
    for (int i = 0; i < 24; i++) {
        const int row = irandom(12), column = irandom(25);
        instance_create<objExampleCrate>(160 + column * 64, 160 + row * 64);
    }
    instance_create<objExampleWalker>(60, 60);
    for (int i = 0; i < 5; i++) instance_create<objExamplePearl>(0, 0);
    instance_create<objExampleHunter>(room_width - 60, room_height - 60);
    instance_create<objExample>(0, 0);
}

}  // namespace

void register_example() {
    add_type<objExampleCrate, Instance>("objExampleCrate", {.sprite = spr::crate_wood, .visible = true});
    add_type<objExampleWalker, Instance>("objExampleWalker",
                                         {.sprite = spr::leg_human, .mask = spr::mask_human});
    add_type<objExamplePearl, Instance>("objExamplePearl",
                                        {.sprite = spr::icon_pearl,
                                         .mask = spr::mask_human,
                                         .collide = {on<objExampleWalker, &objExamplePearl::taken>}});
    add_type<objExampleHunter, Instance>("objExampleHunter",
                                         {.sprite = spr::runner_torso,
                                          .mask = spr::mask_human,
                                          .collide = {on<objExampleWalker, &objExampleHunter::caught>}});
    add_type<objExample, Instance>("objExample", {.depth = -100});
    yard = add_room("example", {.create = fill_yard});
}

RoomId example_room() { return yard; }

void example_state(Json& state) {
    if (room_current() != yard) return;
    state["players"] = Json::array();
    for (const objExampleWalker& walker : instances<objExampleWalker>())
        state["players"].push_back(
            {{"type", walker.object_name()}, {"x", walker.x}, {"y", walker.y}, {"pearls", walker.pearls}});
    for (const objExample& rules : instances<objExample>()) state["best"] = rules.best;
}
