// Small copies of a large surface, which some shaders read beside it: what costs much for each pixel is done
// for a few of them. They are made when the surface is drawn, with the values that the shader was given.
#pragma once
#include "engine/surface.h"

void small_copies_start();
void small_copies_stop();
void prepare_small_copies(ShaderId shader,
                          const Surface& surface);  // just before it is drawn under that shader
void forget_small_copies(ShaderId shader);          // just after
