// Tells players that what they control was hurt, and from where. Nothing for all others.
#pragma once

#include "world/entity.h"

void player_hurt(GameObject& hurt);  // by its `io`
void point_to(const GameObject& hurt, Vec2 source,
              double steps);              // a red mark beside him shows the way there
void player_in_danger(GameObject& hurt);  // one more blow may be the last
void lead_to_healers();                   // in each step: whoever reads that goes on
void player_fell(const GameObject& who, const GameObject& by,
                 const GameObject* killer);  // LIFE OVER says how
