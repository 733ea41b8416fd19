// Friends at one screen. One rule holds for all, on foot, at the wheel and in the air:
//
//     The picture holds everybody, and whoever would leave it waits at its edge.
//
// Nobody else is moved for it, and dots show for whom he waits. Only who has put his controls down, or
// falls behind in a race, holds nobody up: the picture follows those who play, and may leave him until he is
// back. Before somebody would have to wait for him he is set down beside that one, with what he sits in.
// Where that would harm him, the picture goes on without him, until it is safe or he is back. At the wheel a
// friend aboard takes over meanwhile. Who pushes against something solid for seconds is brought along, too,
// and half the way to a friend in danger. And who runs after a friend's car is picked up: at its edge it is
// no faster than he. The camera's part of the rule is in effects/camera.cpp.
#pragma once

#include <vector>

#include "world/players.h"

class objVehiclePar;

class Together {
public:
    void step();

    struct Friend {
        GameObject* body;
        Vec2 from;  // where it was in the last step
    };

private:
    std::vector<Friend> everybody() const;
    void pick_up(int slot);
    void see_who_hangs();
    bool hangs(const GameObject& body) const;
    void hold(const std::vector<Friend>& all);
    bool move_up(const std::vector<Friend>& all, const objVehiclePar& first);
    void tell_who_was_moved_up(const GameObject& body, const GameObject& first);

    std::array<Ref<GameObject>, maxPlayers> known;
    std::array<Vec2, maxPlayers> was;
    std::array<double, maxPlayers> runsAfter{};  // a friend's car, for so many steps
    std::array<Vec2, maxPlayers> stands;         // each of them, for a while
    std::array<double, maxPlayers> pushes{};     // against something solid there, for so many steps
    std::array<int, maxPlayers> movedUp{};       // what each of them reads when that happens
};
