#include "environment/basket_goal.h"

#include "environment/breaking.h"

void objBasketGoal::create() {
    objAllPar::create();
    typeObj = TypeObj::breakable;
    windShake = 1;
    hp = 2;
    layerDisM = 0.04;
    image_speed = 0;
}

void objBasketGoal::contact(GameObject& by) {
    io = by;
    if (!gt(impact_speed(by), 7.5)) return;
    knock_over(*this, by);
    hp = 0;
    death(by);
}

void objBasketGoal::hurt(GameObject& by) {
    if (gt(hp, 0)) hp -= by.dmg;
    death(by);
    by.death(*this);
}

void objBasketGoal::death(GameObject& by) {
    io = by;
    if (gt(hp, 0) || !instance_alive(*this)) return;
    collapse(*this);
    instance_destroy(*this);
}
