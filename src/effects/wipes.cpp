/*
 * Runs screen wipes by moving one inset, a share of the picture, towards its goal. The starters
 * create a wipe unless one of that kind exists; step() waits out the delay, moves the inset and,
 * once it is at the goal, calls complete() in each step until the wipe is gone. The world pass and
 * the GUI pass draw black around the same opening, so that game and panels go together.
 */
#include "effects/wipes.h"

#include "effects/camera.h"
#include "engine/draw.h"
#include "engine/maths.h"
#include "engine/room.h"
#include "engine/view.h"
#include "world/game_flow.h"
#include "world/game_speed.h"
#include "world/players.h"

namespace {
template <class Kind>
Kind* start(const WipeStyle& style) {
    if (instance_number<Kind>() > 0) return nullptr;
    Kind& wipe = instance_create<Kind>(0, 0);
    wipe.style = style;
    return &wipe;
}
}  // namespace

void fade_from(const WipeStyle& style) { start<objFadeFrom>(style); }
void fade_to(RoomId room, const WipeStyle& style) {
    // start() gives null when one runs already, and that one keeps its room.
    if (objFadeTo* wipe = start<objFadeTo>(style)) wipe->roomgo = room;
}
void fade_to_respawn(const WipeStyle& style) { start<objFadeToRespawn>(style); }
bool wiping() { return instance_number<objFadeTo>() > 0; }

void Wipe::create() { depth = -9999; }

void Wipe::step() {
    const double gsDef = game_speed().gsDef, way = style.speed * gsDef;
    if (gt(style.delay, 0)) {
        style.delay -= gsDef;
    } else if (eq(inset, goal)) {
        // Closing at speed 0.02 with gsDef 1 covers 0.55, from -0.05 to 0.5, in 28 steps, and
        // complete() comes in the 29th. The min and max below end exactly on the goal; without
        // them the inset would swing around it.
        complete();
    } else if (lt(inset, goal)) {
        inset = std::min(inset + way, goal);
    } else {
        inset = std::max(inset - way, goal);
    }
}

namespace {
void draw_black_around(const Rect& opening) {
    draw_set_alpha(1);
    draw_set_colour(c_black);
    draw_rectangle(0, 0, gui_width, opening.top, false);
    draw_rectangle(0, opening.bottom, gui_width, gui_height, false);
    draw_rectangle(0, opening.top, opening.left, opening.bottom, false);
    draw_rectangle(opening.right, opening.top, gui_width, opening.bottom, false);
}
}  // namespace

Rect Wipe::opening() const {
    const double left = inset * gui_width, top = inset * gui_height;
    return {left, top, gui_width - left, gui_height - top};
}

void Wipe::draw() {
    const double scale = camera_get_view_width() / gui_width;
    matrix_set(matrix_build(camera_get_view_x(), camera_get_view_y(), 0, scale, scale));
    draw_black_around(opening());
    if (lt(inset, 0.5)) draw_edge(opening());
    matrix_reset();
}

// Panels go with the picture. The line glows a little beyond its edge.
void Wipe::draw_gui() {
    // At 0.5 the extra drops to 0, else the panels would leave a gap of 48 to each side of the
    // middle.
    const double glow = lt(inset, 0.5) ? 48 : 0;
    draw_black_around(opening().grown(glow));
}

void Wipe::draw_edge(const Rect& opening) const {
    const auto& [left, top, right, bottom] = opening;
    draw_set_colour(style.line);
    draw_rectangle_w(left, top, right, bottom, style.thickness);
}

void objFadeTo::complete() { room_goto(roomgo); }
void objFadeFrom::complete() { instance_destroy(*this); }

// The black stays for some frames more, while the camera settles.
void objFadeToRespawn::complete() {
    // complete() comes again in each step until the alarm; allDead is cleared below, so the
    // respawn happens once and the alarm isn't set anew.
    if (!game_flow().allDead) return;
    set_alarm(0, 5);
    players_fall_in();
    game_flow().allDead = false;
    game_flow().lastEnd.clear();
    objCamera* eye = camera();
    eye->show_place(start_point());
    eye->targets = players().count;
}
void objFadeToRespawn::on_alarm(int) { instance_destroy(*this); }
