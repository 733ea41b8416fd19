// What quests put into the world: the icon over who offers one, and the thing that somebody lost.
#pragma once

#include "players/pickup.h"

class objFadeEf;
class objHuman;

// Goes with its giver until the quest begins or the giver is gone.
class objQuestIcon final : public Instance {
public:
    void create() override;
    void on_alarm(int) override { showMMap = true; }
    void step() override;
    void destroy() override;

    Ref<objHuman> target;
    Color mmapCol = c_white;  // of its rim, and on the map
    Vec2 tgt;
    double indSpd = 0.5;    // frames in a step
    bool fail = false;      // the giver died
    bool showMMap = false;  // on the map from a moment later on

private:
    double beside(const objHuman& giver) const;
    bool seen = false;
    double aside = 0;  // how far it makes way for others
};

class objItemLost final : public objItemPar {
public:
    void create() override;
    void contact(GameObject& by) override;
    void use(GameObject& by, objPlayerAction& probe) override;
    void touch(objAllPar& other);
};

void put_quest_icon(objHuman& giver);
