// What all creatures of the visitors have in common.
#pragma once

#include "world/entity.h"

class objVisPar : public objAllPar {
protected:
    objVisPar() = default;  // only its children are created
};

void place_visitor_nest(double x, double y, int runners);  // an egg and its guards
