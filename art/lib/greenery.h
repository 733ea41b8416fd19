// What grows: grass, leaves and flowers. The game colours it.
#pragma once
#include "art/lib/canvas.h"
#include "art/lib/noise.h"

// The ground of meadows. Noise from 0 to 1 decides where it grows lighter and darker, in patches with a clear
// edge.
void lay_grass(Sample& s, float x, float y, float noise);
// A few blades from one foot.
void tuft(Canvas& canvas, Random& random, Point foot, float length);
// Length and width are half its size; value is how light it is.
void leaf(Canvas& canvas, Point at, float angle, float length, float width, float height, float value);
// Leaves round one foot, as ferns have them.
void star_of_leaves(Canvas& canvas, Random& random, Point at, int count, float length, float width,
                    float value);
// Five petals, which keep most of their own colour: the game's tint spares what is nearly white.
void flower(Canvas& canvas, Random& random, Point at, float size, Colour petals, float height);
// An uneven piece of something broken.
Shape chip(Random& random, float radius, int corners, float flat = 1);
