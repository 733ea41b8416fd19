// Words that hang over the world: what people say, names, what was picked up, how a quest ends. All of them
// are written in one way, on a dark plate, and just as large and bright wherever and whenever they appear.
#pragma once

void draw_words();
