// Who is to be drawn in a way of their own in this frame. People and vehicles write themselves down in their
// Step; the lists are emptied when the next frame begins.
#pragma once

#include <vector>

#include "engine/draw.h"
#include "world/entity.h"

struct HiddenPerson {
    double x = 0, y = 0;
    Color colour;  // of the mark over it
};

struct DrawLists {
    std::vector<HiddenPerson> hidden;
    std::vector<Ref<GameObject>> swimmer;  // their bodies are drawn below the surface of the sea

    void clear();
};

DrawLists& draw_lists();
