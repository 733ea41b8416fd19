// Who changes into another body keeps everybody who was after the old one: pursuers, followers, the police.
#pragma once

#include "world/entity.h"

void update_targets(GameObject& old, GameObject& now);
