// The sea under and around the land.
#pragma once

#include "engine/instance.h"

class objOcean final : public Instance {};
