#include "game/controller.h"

#include <algorithm>
#include <utility>

#include "effects/camera.h"
#include "effects/text_boxes.h"
#include "effects/wipes.h"
#include "engine/activation.h"
#include "engine/room.h"
#include "game/path_marks.h"
#include "making/generation/world.h"
#include "making/level_save.h"
#include "people/player_people.h"
#include "people/wanted.h"
#include "players/hud.h"
#include "quests/quests.h"
#include "sounds/ui.h"
#include "ui/debug_keys.h"
#include "ui/life_over.h"
#include "vehicles/vehicle.h"
#include "world/game_speed.h"
#include "world/rooms.h"

// ---- Parts

namespace {
objMain* running = nullptr;

GameParts& parts() {
    static GameParts spare;  // for whoever asks while no game runs
    return running ? running->parts : spare;
}
}  // namespace

GameFlow& game_flow() { return parts().flow; }
WorldGrid& world_grid() { return parts().grid; }
Generation& generation() { return parts().generation; }
WorldMap& world_map() { return parts().map; }
WorldView& world_view() { return parts().view; }
Look& look() { return parts().look; }
Lights& lights() { return parts().lights; }
Decals& decals() { return parts().decals; }
DrawLists& draw_lists() { return parts().draw_lists; }
ParticleSystems& particle_systems() { return parts().particles; }
DayClock& day_clock() { return parts().clock; }
Weather& weather() { return parts().weather; }
Soundtrack& soundtrack() { return parts().soundtrack; }
Crowd& crowd() { return parts().crowd; }
Wanted& wanted() { return parts().wanted; }
Traffic& traffic() { return parts().traffic; }
Resources& resources() { return parts().resources; }
Quests& quests() { return parts().quests; }
Swarm& swarm() { return parts().swarm; }
Hud& hud() { return parts().hud; }
TextBoxes& text_boxes() { return parts().texts; }
DebugSwitches& debug_switches() { return parts().debug; }

// ---- Beginning and end

void objMain::create() {
    running = this;
    set_gamepad_order();
    room_speed = static_cast<int>(game_speed().hz);
    application_surface_draw_enable(false);  // the renderer shows it through a shader of its own
    const double centre = cell_pos(parts.grid.midGrid);
    instance_create<objCamera>(centre, centre);
    instance_create<objDebug>(x, y);
    fade_from({.delay = 2});
    set_alarm(generate, 2);
}

// The parts free what they own; shots and cries would ring on into the next room.
void objMain::clean_up() {
    parts.soundtrack.stop();
    audio_stop_all();
    application_surface_draw_enable(true);
}

// Until here its parts answer to whatever else ends with the room.
objMain::~objMain() {
    if (running == this) running = nullptr;
}

// ---- Start of a frame

void objMain::begin_step() {
    if (room_persistent) return_from_pause();
    parts.quests.arrow.alphaG = 0;
    if (parts.quests.taxi.complain > 0) --parts.quests.taxi.complain;
    parts.draw_lists.clear();
    parts.lights.collect();
    if (!parts.flow.save) {
        refresh_activation();
        return;
    }
    game_speed().hold(0, 3);
    instance_activate_all();
    set_alarm(save_level, 1);  // still in this frame
}

// Only what is near the view lives; racers, the camera and players with all who sit beside them do
// everywhere.
void objMain::refresh_activation() {
    const Rect seen = parts.view.rect();
    const bool jumped = !awake.contains({seen.left, seen.top}) || !awake.contains({seen.right, seen.bottom});
    if (update > 0 && !jumped) {
        --update;
        return;
    }
    update = 8;
    constexpr double borderExtra = 768;
    awake = seen.grown(borderExtra);
    std::vector<Ref<Instance>> always = parts.quests.always_awake();
    for (const Player& player : players())
        if (const GameObject* body = get_alive(player.obj)) always.push_back(*body);
    for (const objVehiclePar& vehicle : instances<objVehiclePar>()) {  // also the car that brings them
        if (!vehicle.carries_players()) continue;
        always.push_back(vehicle);
        for (const Occupant& one : vehicle.human) always.push_back(one.rider);
    }
    activate_region(awake, always);
}

void objMain::on_alarm(int number) {
    switch (number) {
        case generate:
            if (session().loadLv.empty()) session().respawn_point = {};  // it lay in another world
            if (parts.flow.gameMode == GameMode::world)
                gen_world();
            else
                gen_base();
            if (parts.debug.genDebug) mark_paths();
            set_alarm(finish_world, 3);  // in two frames: things have met by then, and set themselves up
            break;
        case finish_world:
            gen_final2();
            break;
        case redraw_huds:
            parts.hud.refresh();
            break;
        case save_level:
            save_and_reload();
            break;
    }
}

// The same world goes on from the file. If that can't be written, it just goes on.
void objMain::save_and_reload() {
    parts.flow.save = false;
    if (save_all()) {
        session().loadLv = saved_level;
        room_restart();
    } else {
        show_text({.text = "SAVE FAILED", .fromEye = true, .top = c_red, .scale = 1});
    }
}

// With what was chosen there.
void objMain::return_from_pause() {
    room_persistent = false;
    const PauseReturn chosen = std::exchange(session().pauseRet, PauseReturn::none);
    if (chosen == PauseReturn::abandonQuest) quest_fail("");
    if (chosen != PauseReturn::restart) return;
    parts.flow.save = false;
    if (parts.flow.gameMode == GameMode::base)
        room_goto(rooms.game);  // the next world lies outside
    else
        room_restart();
}

bool objMain::anybody_lives() const {
    for (int slot = 0; slot < players().count; ++slot) {
        GameObject* body = get_alive(players()[slot].obj);
        if (!body) continue;
        const bool burns = body->crew() && body->crew()->carries_players();  // and they may still get out
        if (burns || !parts.debug.mortal || body->keeps_player_alive()) return true;
    }
    if (parts.flow.startReady > 0) return false;
    for (const objVehiclePar& car : instances<objVehiclePar>())
        if (car.carries_players()) return true;  // on the way in
    return false;
}

// Asked in each step, so it doesn't matter how they fell. Who changes bodies has none for a moment.
void objMain::notice_end_of_life() {
    nobodyLives = parts.flow.spawned && !parts.flow.watched && !parts.flow.allDead && !anybody_lives()
                      ? nobodyLives + 1
                      : 0;
    if (nobodyLives >= 2) end_life();
}

// Beside a friend who got away.
void objMain::bring_back_in_peace() {
    Countdown& wait = parts.flow.fallenWait;
    const auto friends = std::ranges::find_if(players(), &Player::lives);
    const bool some_fell = std::ranges::any_of(players(), &Player::has_fallen);
    if (parts.flow.startReady == 0 || friends == players().end() || !some_fell || wanted().in_danger())
        wait = GameFlow::fallenWaitDef;
    else if (wait.ends(game_speed().gs))
        bring_back_the_fallen(get(friends->obj)->position());
}

void objMain::end_life() {
    parts.flow.allDead = true;
    text_boxes().stext.clear();  // they speak of who was left
    audio_stop_all();
    constexpr double slow = 70;
    game_speed().hold(0.02, slow);
    parts.soundtrack.musicSnd = audio_play_sound(snd::music_death_sting, false, settings().music);
    parts.soundtrack.musicCur = snd::music_death_sting;
    objCamera* eye = camera();
    if (!eye) return;
    eye->set_speed(0);
    eye->zoomG -= 0.2;
    eye->zoomSpd = 0.05;
    eye->targets = 0;
    if (parts.flow.gameMode == GameMode::world)
        instance_create<objExpdFail>(eye->x, eye->y);
    else
        fade_to_respawn({.delay = slow});  // at home everybody gets up again
}

// ---- What others tell the running game

void begin_game(GameMode mode) {
    GameParts& game = instance_create<objMain>(0, 0).parts;
    game.flow.gameMode = mode;
    if (mode == GameMode::world) return;
    game.swarm.visSpawns = false;
    for (PlayerHud& player : game.hud.player) player.hudType = player.hudTypeG = HudType::human;
}

void players_arrived() {
    game_flow().startReady = 1;
    hud().hudA = 1;
    if (running) running->set_alarm(objMain::redraw_huds, 10);
}
