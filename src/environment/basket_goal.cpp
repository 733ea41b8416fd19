/*
 * A touch faster than 7.5 pixels a step zeroes the hoop's hp and fells it at once; slower ones
 * leave it standing.
 */
#include "environment/basket_goal.h"

void objBasketGoal::create() {
    Breakable::create();
    layerDisM = 0.04;
}

void objBasketGoal::contact(GameObject& by) {
    io = by;
    if (le(impact_speed(by), 7.5)) return;
    knock_over(*this, by);
    hp = 0;
    death(by);
}

void objBasketGoal::death(GameObject& by) {
    if (!breaks(*this, by)) return;
    collapse(*this);
    instance_destroy(*this);
}
