#include "engine/spatial.h"

void space_add(Instance&) {}
void space_remove(Instance&) {}
void space_renew(Instance&) {}
void run_collision_events() {}
