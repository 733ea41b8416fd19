// Crates of wood and metal, with tools inside.
#pragma once

#include "environment/breaking.h"

enum class CrateKind : unsigned char { normal, metal };

class objCrate final : public Breakable {
public:
    void create() override;
    void on_alarm(int) override;  // becomes its kind, which its creator may have changed
    void contact(GameObject& by) override;
    void hurt(GameObject& by) override;
    void death(GameObject& by) override;

    CrateKind typ = CrateKind::normal;
    double topAng = choose(0, 90, 180, 270);  // detail on its lid: angle and frame
    int topInd = choose(1, 2);
};
