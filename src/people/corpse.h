// What stays of the dead: marks on the ground.
#pragma once

#include <array>

#include "engine/draw.h"
#include "people/human.h"

// The body settles, then it is a part of the ground. A player's lies until players come back.
class objHCorpse final : public Instance {
public:
    static constexpr int settling = 10;  // frames

    void create() override { set_alarm(0, settling); }
    void on_alarm(int) override;
    void destroy() override;

    double settled() const;                      // 0: just come down, 1: lies still
    DrawRecord part_now(std::size_t one) const;  // between both

    // The pool below, legs, torso, the stain on it, head: at first, and in the end.
    std::array<DrawRecord, 5> landed, parts;
    bool of_player = false;
};

void leave_corpse(const objHuman& dead);
