// The home base: the game that is played there, and the tools of its builders.
//
//     rooms.h    how it is dug out and furnished
//     pieces.h   walls, doors, rails
//     hangar.h   lifts for the players' ships
#pragma once

#include <array>
#include <vector>

#include "engine/instance.h"
#include "world/players.h"

// Enter leaves for a new world. The right mouse button digs out a cell; the left one sends the droid, or puts
// it down with Ctrl.
class objBase final : public Instance {
public:
    void create() override;
    void on_alarm(int) override;
    void key_press(int key) override;
    void mouse_press(int button) override;
    void step() override;

private:
    double start_row(int slot) const;
    Vec2 way_in(int slot) const;

    Vec2 start;
    std::array<double, maxPlayers> gone{};  // for so long nobody lives there, in 60ths of a second
};

// Walks the ways that the base's rooms leave open, and shows them.
class objDroid final : public Instance {
public:
    void step() override;
    void go_to(Vec2 goal);  // unless no way leads there

    std::vector<Vec2> way;  // the rest of it, its next corner last
};
