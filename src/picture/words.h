// Words that hang over the world: what people say, names, what was picked up, how a quest ends. All of them
// are written in one way, on a dark plate, and just as large and bright wherever and whenever they appear.
#pragma once

#include <vector>

#include "engine/maths.h"

void draw_words();                           // on the screen itself: sharp however large that is
const std::vector<Rect>& words_on_screen();  // their plates in the last picture

// For marks in the world that must be seen: the nearest place that no panel and no map covers.
Vec2 beside_panels(Vec2 place);

// Likewise, but what is out of the picture stays there.
Vec2 in_sight(Vec2 place);
