// A patch of standing wheat, a quarter of a cell. It hides and slows down who walks through it, and only a
// blast flattens it.
#pragma once

#include "engine/maths.h"
#include "world/layered.h"

class objWheat final : public Layered {
public:
    void create() override;
    void on_alarm(int) override;  // grows its slices, unless a saved level has brought them
    void contact(GameObject& by) override;
    void hurt(GameObject& by) override;

    double shake = 0;   // how far it leans, in degrees
    Vec2 sway() const;  // how far each slice is blown beyond the one below, in this frame

private:
    int hits = 0;
};
