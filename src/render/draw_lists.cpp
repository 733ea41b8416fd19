#include "render/draw_lists.h"

void DrawLists::clear() {
    hidden.clear();
    carPart.clear();
    swimmer.clear();
}
