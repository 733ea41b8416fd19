// "LIFE OVER": after the last player fell, the words come letter by letter, then the choice how to go on.
#pragma once

#include "engine/surface.h"
#include "ui/menu.h"
#include "world/countdown.h"

class objExpdFail final : public objMenu {
public:
    void step() override;
    void draw_gui() override;
    std::vector<MenuRow> rows() override;
    bool listens() const override { return gt(optsA, 0); }

private:
    void paint_veil();
    void draw_title();
    void draw_end() const;

    Countdown beginTmr = 100;  // steps of nothing
    Surface veil;
    double blackA = 0;        // its darkness
    double letter = 0;        // how many have come; the fraction belongs to the next one
    double slide = 0;         // how far the line under the title has come, in pixels
    Countdown finalTmr = 60;  // steps from the last letter to the choices
    double optsA = 0;         // their opacity: they can be chosen as soon as they show
};
