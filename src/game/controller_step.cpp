// What happens in a frame of the game, in order. docs/frame.md tells where this stands in the whole frame.
#include "economy/dig_spots.h"
#include "game/arrival.h"
#include "game/controller.h"
#include "render/camera.h"
#include "world/game_speed.h"

namespace {

// With several players nobody leaves the picture.
void keep_players_in_view(const WorldView& view) {
    if (players().count < 2) return;
    const Rect inner = view.rect().grown(-16);
    for (const Player& player : players()) {
        GameObject* body = get(player.obj);
        if (!body) continue;
        Acting& acting = body->acting();
        if (lt(body->x, inner.left)) body->x = inner.left, acting.hmove = 1;
        if (lt(body->y, inner.top)) body->y = inner.top, acting.vmove = 1;
        if (gt(body->x, inner.right)) body->x = inner.right, acting.hmove = -1;
        if (gt(body->y, inner.bottom)) body->y = inner.bottom, acting.vmove = -1;
    }
}

// The named area that the only player is in, or the camera of several.
void find_current_area(GameFlow& flow, const objCamera& eye) {
    const GameObject* alone = get(players()[0].obj);
    if (players().count > 1)
        flow.curArea = world_grid().look_at(eye.x, eye.y).myArea;
    else if (alone)
        flow.curArea = world_grid().look_at(alone->x, alone->y).myArea;
}

}  // namespace

void objMain::step() {
    const objCamera& eye = *camera();

    parts.view.read();
    game_speed().step();
    const double gs = game_speed().gs;
    keep_players_in_view(parts.view);

    parts.quests.fade_overlays();
    parts.crowd.count();
    parts.look.fade_far_layers(eye.zoom, gs);
    wanted_step();
    dig_spots_glitter(gs);
    if (gt(parts.wanted.syndiAlert, 0)) parts.wanted.syndiAlert -= gs;
    quests_step();
    tod_step();
    if (parts.flow.allDead && gt(parts.hud.hudA, 0)) parts.hud.hudA -= 0.05;
    parts.texts.step(gs);
    parts.particles.step(gs);
    parts.weather.step(gs);
    parts.quests.ease_arrow(gs);
    water_step();
    rain_step();
    wind_step();

    if (parts.flow.spawned) {
        slide_black_bars_away();
        find_current_area(parts.flow, eye);
        parts.hud.step(gs);
        parts.swarm.step(gs);
    } else {
        arrive();
    }
    parts.traffic.cool_down(gs);

    if (parts.flow.ready) {
        parts.hud.redraw_next();
        parts.view.count_visible();
        parts.view.follow(eye.x, eye.y);
        parts.soundtrack.step(gs);
        spawn_civilian_cars();
        spawn_civilian_humans();
        spawn_popo_cars();
        spawn_ambu_cars();
    }
    parts.look.advance(gs);
}
