// How a shot or blast meets what it hits.
#pragma once

#include "world/entity.h"

// Hands itself over. The target decides what the hit does, and ends the shot.
inline void strike(GameObject& shot, GameObject& target) {
    target.shooter = shot.shooter;
    target.explosion = shot.explosion;
    target.hurt(shot);
}

// Strikes with its own body, for which it answers.
inline void attack(GameObject& body, GameObject& target) {
    body.shooter = body;
    body.explosion = false;
    strike(body, target);
}

// The syndicate hears it, as long as it has no visitors to fight.
void alarm_syndicate(const GameObject& shot, double dangerDis = 700);
