// The main menu, over a view of some city: pages of words that come and go.
#pragma once

#include "ui/menu.h"
#include "world/entity.h"

class objMainMenu final : public objMenu {
public:
    void create() override;
    void step() override;
    void draw() override;
    std::vector<MenuRow> rows() override;
    bool listens() const override { return menu == menuG && !menuEnd; }

    enum Page : int { home, story, options, extras, new_game, pages };

private:
    void share_devices();
    void slide();
    void point_with_mouse();
    void begin();
    void fly_on();

    int menu = home, menuG = home;  // the page that shows, and the one to come
    double textX = 0;               // how far the words have slid aside
    double textA = 1;               // they fade when the game begins
    bool menuEnd = false;           // it does
    bool device_chosen = false;     // by the row for it
    int last[pages] = {};           // each page remembers what was chosen
    double mouseX = 0, mouseY = 0;  // where the pointer was last

    Vec2 from, way;             // the flight over the city
    double flown = flightTime;  // steps
    static constexpr double flightTime = 900;
};
