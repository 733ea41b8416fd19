// The glow before the muzzle of a gun that charges. The gun moves it, lets it grow and takes it away.
#pragma once

#include "world/entity.h"

struct objChargeGlow final : Instance {};
