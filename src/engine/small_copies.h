// Small copies of large surfaces, which some shaders read beside them: what costs much for each pixel is done
// for a few of them.
#pragma once
#include "engine/surface.h"

void small_copies_start();
void small_copies_stop();
void prepare_glow(const Surface& surface);  // just before it is drawn under shPost, with that shader's values
void look_for_ink(const Surface& surface);  // just before it is drawn under shOutlineLight
void look_for_ink_everywhere();             // for all else
