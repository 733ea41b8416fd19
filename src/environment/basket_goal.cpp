#include "environment/basket_goal.h"

void objBasketGoal::create() {
    objAllPar::create();
    typeObj = TypeObj::breakable;
    windShake = 1;
    hp = 2;
    layerDisM = 0.04;
    image_speed = 0;
}
