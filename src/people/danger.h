// Shots, hits and accidents scare people, and call those who fight.
#pragma once

#include "world/entity.h"

// `cause` is to blame, null for nobody.
void alarm_people(Vec2 at, double dangerDis, GameObject* cause);
