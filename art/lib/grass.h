// Grass, the ground of meadows, gardens and coasts. The game colours it.
#pragma once
#include "art/lib/canvas.h"
#include "art/lib/noise.h"

// Noise from 0 to 1 decides where it grows lighter and darker, in patches with a clear edge.
void lay_grass(Sample& s, float x, float y, float noise);
// A few blades from one foot.
void tuft(Canvas& canvas, Random& random, Point foot, float length);
