// Bushes and other plants that people walk through.
#pragma once

#include "world/entity.h"

void leave_bush(GameObject& bush, GameObject& person);  // leaves fly behind it
