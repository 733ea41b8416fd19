// The eye of the game: follows the players and holds all of them in view.
#pragma once

#include "world/entity.h"

class objCamera final : public Instance {
public:
    void create() override;
    void step() override;

    double zoom = 1, zoomG = 1, zoomSpd = 0.1;  // how far away it is; above 4 small things fade
    int targets = 1;                            // how many players it follows
    int onW = 0, onH = 0;                       // its cell
    double centerCamera = 0;                    // steps for which it does not look ahead

    void show_place(double x, double y);  // moves there at once, the view with it
};

objCamera* camera();  // null outside a game
