// What a player has done so far, on a card in the colours of the player's ship.
#pragma once

#include "engine/instance.h"
#include "engine/surface.h"

class objResultsCards final : public Instance {
public:
    void create() override;
    void on_alarm(int) override;  // whose card it is, its creator says
    void step() override;
    void draw_gui() override;

    int player = 0;
    double cardX = 300, cardY = 972;  // middle of its lower edge, on the screen

private:
    static constexpr int cardWidth = 360, cardHeight = 740;
    void paint();

    bool ready = false;
    Color col1, col2;  // its upper end with the frame, and its lower end
    Surface cardsurf;
};
