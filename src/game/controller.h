// The game that runs. It holds every part by value; whoever needs one asks for it by its own function
// (`weather()`, `hud()` ...) and includes that part's header only. Nobody but the game's own sources knows
// this class.
#pragma once

#include "effects/decals.h"
#include "effects/draw_lists.h"
#include "effects/lights.h"
#include "effects/look.h"
#include "effects/particle_systems.h"
#include "effects/text_boxes.h"
#include "effects/world_view.h"
#include "enemies/swarm.h"
#include "game/first_meetings.h"
#include "game/soundtrack.h"
#include "game/together.h"
#include "people/crowd.h"
#include "people/wanted.h"
#include "picture/renderer.h"
#include "picture/world_map.h"
#include "players/hud.h"
#include "players/resources.h"
#include "quests/quests.h"
#include "ui/gui_layer.h"
#include "vehicles/traffic.h"
#include "world/day_clock.h"
#include "world/debug_switches.h"
#include "world/game_flow.h"
#include "world/generation.h"
#include "world/grid.h"
#include "world/weather.h"

struct GameParts {
    GameFlow flow;
    WorldGrid grid;
    Generation generation;
    WorldView view;
    WorldMap map;
    Look look;
    Lights lights;
    Decals decals;
    DrawLists draw_lists;
    ParticleSystems particles;
    DayClock clock;
    Weather weather;
    Soundtrack soundtrack;
    Crowd crowd;
    Wanted wanted;
    Traffic traffic;
    Resources resources;
    Quests quests;
    Swarm swarm;
    Hud hud;
    TextBoxes texts;
    DebugSwitches debug;
};

class objMain final : public Instance {
public:
    void create() override;
    void begin_step() override;  // who is awake, and what shines
    void on_alarm(int number) override;
    void key_press(int key) override;  // the debug tools: debug_tools.cpp
    void key_held(int key) override;
    void mouse_held(int button) override;
    void mouse_press(int button) override;
    void step() override;  // what happens in a frame, in order: controller_step.cpp
    void draw() override { draw_all(); }
    void post_draw() override { draw_to_window(); }
    void draw_gui() override {
        if (!parts.flow.watched) draw_gui_layer();
    }
    void clean_up() override;
    ~objMain() override;

    enum Alarm : int {
        generate,      // makes the world
        finish_world,  // what needs its things to stand
        redraw_huds,
        save_level
    };

    GameParts parts;

private:
    void refresh_activation();
    void save_and_reload();
    void return_from_pause();
    bool anybody_lives() const;
    void notice_end_of_life();
    void bring_back_in_peace();
    void end_life();

    Together together;
    FirstMeetings meetings;
    int nobodyLives = 0;               // for so many steps
    int update = 5;                    // steps until the next look at who is near enough to be awake
    Rect awake{-1e9, -1e9, 1e9, 1e9};  // where that is: everywhere, while a new world sets itself up
};
