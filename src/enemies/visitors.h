// What all creatures of the visitors have in common.
#pragma once

#include "world/entity.h"

class objVisPar : public objAllPar {
protected:
    objVisPar() = default;  // only its children are created
};
