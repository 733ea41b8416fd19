// Screen wipes: black closes over the picture with a line along its edge, or opens it.
#pragma once

#include "engine/color.h"
#include "engine/ids.h"

struct WipeStyle {
    Color line = c_white;
    double thickness = 16;  // of the line
    double speed = 0.02;    // share of the picture in a step
    double delay = 0;       // steps before it moves
};

void fade_from(const WipeStyle& style = {});             // opens; nothing while another one opens
void fade_to(RoomId room, const WipeStyle& style = {});  // closes, then goes to the room; likewise

// Closes; then the players fall in again, and the world is back. Only while all of them are dead.
void fade_to_respawn();

bool wiping();  // a closing one runs
