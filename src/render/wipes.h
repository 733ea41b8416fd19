// Screen wipes: a shape that closes over the picture, or opens it.
#pragma once

#include "engine/color.h"
#include "engine/ids.h"

// Opens the picture. Nothing while another one does.
void fade_from(Color colour, Color outline, double outline_thickness, double speed, double start_timer);

// Closes it, then goes to the room.
void fade_to(RoomId room);

// Closes it; then the players fall in again, and it opens. Only while all of them are dead.
void fade_to_respawn();

bool wiping();  // one of the closing ones runs
