// The glow of bright places, which shPost lays over the finished picture. It is made at a quarter of the
// size, with the values that shPost was given.
#pragma once
#include "engine/surface.h"

void prepare_glow(const Surface& picture);
void glow_stop();
