// Shots, hits and accidents scare people, and call those who fight.
#pragma once

#include "world/entity.h"

// In the next step people within `dangerDis` flee. `cause` is to blame, null for nobody.
void alarm_people(Vec2 at, double dangerDis, GameObject* cause);

// Guards of the syndicate to whom it was so close look there, and fight whoever did it.
void provoke_guards(Vec2 at, double reach, GameObject* cause);

class objHuman;
void flee_from(objHuman& person, Vec2 danger, double dangerDis, double steps);  // until it is so far away

// Carries the alarm into that step.
class objDangerPar final : public Instance {
public:
    void create() override;
    void on_alarm(int) override;

    Vec2 dangerAt;
    double dangerDis = 700;
    Ref<GameObject> cause;
};
