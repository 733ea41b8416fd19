// The bays of the hangar. In each, a player's ship stands on a lift over a pit. The lift lowers it, the lid
// closes, and it comes up again as its owner has fitted it out meanwhile.
#pragma once

#include "world/countdown.h"
#include "world/entity.h"

void set_up_bay(Vec2 middle, int facing, int player);  // the row of three cells around `middle`

struct objBaseHatchHole final : Instance {  // the dark pit
    void create() override;
};

class objBaseHatchLid final : public objAllPar {
public:
    void create() override;
};

class objBaseHatchPlat final : public objAllPar {
public:
    void create() override;
    void key_press(int key) override;  // every lift at once
    void step() override;

    void renew_ship();  // after a change of its fittings: down and up again

    Ref<GameObject> ship;

private:
    enum class Action : unsigned char { none, hide, show, launch } action = Action::none;
    Countdown chill;  // steps before it goes on
    Ref<objBaseHatchLid> myLid;

    void hide(GameObject* up);
    void show(GameObject* up);
    void launch();
};
