// Soldiers of the syndicate.
#pragma once

#include "people/human.h"

class objSyndi final : public objHuman {};

void place_syndi_guard(double x, double y, double dir);  // stays there and faces `dir`
