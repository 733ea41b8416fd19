#include "game/controller.h"

namespace {
objMain* running = nullptr;

GameParts& parts() {
    static GameParts spare;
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

void objMain::create() { running = this; }

void objMain::clean_up() {
    if (running == this) running = nullptr;
}
