// The sea under and around the land. The shallow water along the coast belongs to the beaches: pass_ground.cpp.
#pragma once

#include "engine/instance.h"

class objOcean final : public Instance {};
