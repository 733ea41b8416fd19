// The menus over a player's panel: build, weapon shop, skills, home. They step while they are open.
#pragma once

#include "world/entity.h"

void con_step_build(GameObject& customer);
void con_step_wep(GameObject& customer);
void con_step_skills(GameObject& customer);
void con_step_home(GameObject& customer);
