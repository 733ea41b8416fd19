// Where the awake instances are, so that queries need not ask all of them.
#pragma once
#include "engine/instance.h"

void space_add(Instance& instance);     // it was created, or woke
void space_remove(Instance& instance);  // it was destroyed, fell asleep, or its room is left
void space_renew(Instance& instance);   // it may have moved, turned, or changed its picture
void run_collision_events();            // the collision phase
