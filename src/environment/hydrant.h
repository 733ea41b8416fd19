// A fire hydrant. Shots and light bumps of vehicles open it, and it spouts until it breaks.
#pragma once

#include "environment/breaking.h"

class objHydrant final : public Breakable {
public:
    void create() override;
    void on_alarm(int) override;  // the next gush
    void contact(GameObject& by) override;
    void hurt(GameObject& by) override;
    void death(GameObject& by) override;

    bool open() const { return image_index == 1; }  // its frame is its state, which saved levels keep

private:
    void knock_open();
    void spout();
};
