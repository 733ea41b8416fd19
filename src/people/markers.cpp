#include "people/markers.h"

#include "vehicles/traffic.h"
#include "world/game_speed.h"

void objCrippled::create() {
    if (instance_number<objCrippled>() == 1) traffic().ambuSpawnCool = Traffic::ambuSpawnCoolDef;
}

void objCrippled::step() {
    const objHuman* person = get(target);
    if (!person) return instance_destroy(*this);
    x = person->x;
    y = person->y;
}

void objHumQuestion::step() {
    timer.count(game_speed().gs);
    if (timer.running()) return;
    if (objHuman* person = get(target)) person->question = nullptr;
    instance_destroy(*this);
}
