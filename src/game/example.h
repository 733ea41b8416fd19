// A yard to try the engine in: the place to start reading. Walk with W A S D or the left stick, collect
// pearls, and keep away from what wants them back.
#pragma once
#include "engine/ids.h"
#include "engine/json.h"

void register_example();  // its object types and its room
RoomId example_room();
void example_state(Json& state);  // what played scenes can ask about it, while it runs
