// A street lamp: a post with a light at its head. Who rams it hard breaks it, and it falls away from them.
#pragma once

#include "engine/color.h"
#include "environment/breaking.h"

class objStreetLight final : public Breakable {
public:
    void create() override;
    void on_alarm(int) override;  // lights it: by now it has its looks
    void contact(GameObject& by) override;
    void hurt(GameObject& by) override;
    void death(GameObject& by) override;
    void destroy() override;

    double brightness() const;  // 0 while it flickers out

    Color lightCol = c_yellow;
    double lightA = 0.1;                  // how bright
    double lightXs = 1.3, lightYs = 1.3;  // how far it shines
    bool flicker = false;

private:
    Ref<Instance> mylight;
};
