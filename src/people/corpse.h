// What stays of the dead: marks on the ground.
#pragma once

#include <array>

#include "engine/draw.h"
#include "people/human.h"

// The body lies there for one frame, then it is a part of the ground. A player's lies until players come
// back.
class objHCorpse final : public Instance {
public:
    void create() override { set_alarm(0, 1); }
    void on_alarm(int) override;
    void destroy() override;

    std::array<DrawRecord, 4> parts;  // the stain below, legs, torso, head
    bool of_player = false;
};

void leave_corpse(const objHuman& dead);
