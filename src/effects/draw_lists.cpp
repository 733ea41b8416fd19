#include "effects/draw_lists.h"

void DrawLists::clear() {
    hidden.clear();
    swimmer.clear();
}
