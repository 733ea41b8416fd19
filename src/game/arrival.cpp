#include "game/arrival.h"

#include <algorithm>
#include <ranges>

#include "effects/camera.h"
#include "enemies/egg.h"
#include "enemies/swarm.h"
#include "enemies/visitors.h"
#include "enemies/worm.h"
#include "engine/input.h"
#include "people/corpse.h"
#include "people/persons.h"
#include "people/player_people.h"
#include "people/wanted.h"
#include "players/hud.h"
#include "quests/quests.h"
#include "vehicles/start_car.h"
#include "world/developer_keys.h"
#include "world/game_flow.h"
#include "world/game_speed.h"
#include "world/grid.h"

namespace {

constexpr double shot_lasts = 100;  // steps, without its way into the black

Vec2 centre(CellIndex cell) { return {cell_pos(cell.i), cell_pos(cell.j)}; }

// Where the start car lets players out.
Vec2 first_stop() { return centre(world_grid().mainPath[0]) + Vec2{0, 250}; }

void show_shot(const GameFlow& flow) {
    objCamera* eye = camera();
    if (!eye) return;
    eye->x = flow.shots[flow.startShow].from.x;
    eye->y = flow.shots[flow.startShow].from.y;
}

// Three shots pan along roads, to the right and to the left in turn, each over another part of the world. The
// last one rises to where the players will get out.
void choose_shots(GameFlow& flow) {
    const std::vector<CellIndex>& road = world_grid().road;
    const double slice = static_cast<double>(road.size()) / GameFlow::startShowDef;
    double way = 1;
    for (int i = 0; i < GameFlow::startShowDef - 1; ++i) {
        const CellIndex cell = road[static_cast<std::size_t>(i * slice + random(slice))];
        flow.shots[i] = {{cell.i * 256 - 500 * way, cell.j * 256.0}, {2 * way, 0}};
        way = -way;
    }
    flow.shots.back() = {first_stop() + Vec2{0, 500}, {0, -5}};
    place_first_givers(first_stop() + Vec2{92, 0});
    flow.setShows = true;
    show_shot(flow);
}

// Each shot comes out of the black and goes back into it while the camera moves on. The last one ends
// abruptly.
void tour(GameFlow& flow) {
    const double gsDef = game_speed().gsDef;
    if (objCamera* eye = camera()) {
        eye->x += flow.shots[flow.startShow].speed.x * gsDef;
        eye->y += flow.shots[flow.startShow].speed.y * gsDef;
    }
    if (lt(flow.startShowTime, shot_lasts)) {
        if (gt(flow.startShowBlackA, 0)) {
            if (lt(flow.startWaitFlick, 5))
                flow.startWaitFlick += gsDef;
            else
                flow.startShowBlackA -= 0.05 * gsDef;
        }
        flow.startShowTime += gsDef;
        return;
    }
    flow.startWaitFlick = 0;
    const bool last = flow.startShow == GameFlow::startShowDef - 1;
    if (lt(flow.startShowBlackA, 1)) flow.startShowBlackA += 0.05 * gsDef;
    if (last) {
        flow.startShowDone = true;
        flow.startShowBlackA = 0;
    } else if (ge(flow.startShowBlackA, 1)) {
        ++flow.startShow;
        flow.startShowTime = 0;
        show_shot(flow);
    }
}

// Whoever lay there lives again: his body becomes a mark on the ground.
void bury_the_fallen() {
    for (objHCorpse& fallen : instances_all<objHCorpse>()) instance_destroy(fallen);
}

bool any_press() {
    const auto pad_confirms = [](int pad) { return gamepad_button_check_pressed(pad, gp::face1); };
    const bool reads = keyboard_check_pressed(key_of(Tool::controls));  // and looks on
    return (keyboard_check_pressed(vk::anykey) && !reads) ||
           std::ranges::any_of(std::views::iota(0, gamepad_count), pad_confirms);
}

// Also in a saved world, wherever the players' house may stand. Who has skipped the tour sees the car at
// once.
void drive_in() {
    const GameFlow& flow = game_flow();
    const bool skipped = flow.startShow < GameFlow::startShowDef - 1 || lt(flow.startShowTime, shot_lasts);
    if (objCamera* eye = camera(); eye && skipped) eye->show_place(first_stop());
    spawn_start_car(skipped);
    for (PlayerHud& player : hud().player) player.hudType = player.hudTypeG = HudType::car;
}

// In the yard nobody waits for them: they are there at once, side by side.
void stand_there() {
    for (int slot = 0; slot < players().count; ++slot) {
        auto& person = instance_create<objHumanPlayer>(start_point().x + 40 * slot, start_point().y);
        human_extract(person, human_load(slot));
        players()[slot].obj = person;
        hud()[slot].hudType = hud()[slot].hudTypeG = HudType::human;
    }
    players_arrived();
}

}  // namespace

Vec2 start_point() {
    if (session().respawn_point.x != 0) return session().respawn_point;
    const WorldGrid& grid = world_grid();
    return grid.mainPath.empty() ? centre({grid.midGrid, grid.midGrid}) : centre(grid.mainPath[0]);
}

void arrive() {
    GameFlow& flow = game_flow();
    if (!flow.ready) return;
    if (world_grid().mainPath.empty() || world_grid().road.empty())
        flow.startShowDone = true;  // the home base
    if (flow.startShowDone) {
        flow.startShowBlackA = 0;
        if (!flow.autoSpawn && !any_press()) {
            flow.introA += (1 - flow.introA) * eased(0.2, game_speed().gsDef);
            return;
        }
        flow.spawned = true;
        bury_the_fallen();
        if (flow.gameMode == GameMode::base)
            players_fall_in();
        else if (session().inYard)
            stand_there();
        else
            drive_in();
    } else if (flow.setShows) {
        tour(flow);
        if (any_press()) flow.startShowDone = true;  // seen enough
    } else {
        choose_shots(flow);
    }
}

// Or who killed them would begin anew. From a nest near by others will come, in a while. Those at a house far
// from where they died are still asleep.
static void clear_the_start() {
    constexpr double peace = 600;
    const auto is_near = [](const GameObject& one) {
        return point_distance(one.position(), start_point()) < 1200;
    };
    for (objVisPar& one : instances_all<objVisPar>())
        if (is_near(one)) instance_destroy(one);
    for (objEscortHunters& one : instances_all<objEscortHunters>())
        if (is_near(one)) instance_destroy(one);
    for (objEgg& egg : instances_all<objEgg>())
        if (is_near(egg)) egg.rest(peace);
    for (objGigaWorm& worm : instances_all<objGigaWorm>())
        if (is_near(worm)) worm.rest(peace);
    swarm().visSpawnChill = peace;
    wanted().notorAm = {};
}

void players_fall_in() {
    bury_the_fallen();
    clear_the_start();
    for (int slot = 0; slot < players().count; ++slot) {
        players()[slot].obj = drop_player(new_life(slot), start_point());
        hud()[slot].hudType = hud()[slot].hudTypeG = HudType::human;
    }
    hud().hudA = 1;
    hud().refresh();
    if (game_flow().startReady == 0) game_flow().startReady = 1;  // at home, or after a death on the way in
}

void slide_black_bars_away() {
    GameFlow& flow = game_flow();
    if (flow.startReady < 1 || le(flow.blackBar, 0)) return;
    flow.blackBar -= 0.05 * game_speed().gsDef;
    flow.startReady = le(flow.blackBar, 0) ? 3 : 2;
}
