// The reach of an action key. Whoever acts creates one around itself; in its only step it asks everything
// that it touches, and the first that answers claims it, so that one action does one thing.
#pragma once

#include <vector>

#include "world/entity.h"

enum class ActionKind : unsigned char { use, drag };

class objPlayerAction final : public GameObject {
public:
    void step() override;
    void touch_interactive(GameObject& other);

    Ref<GameObject> owner;        // who acts
    Ref<GameObject> specificObj;  // the only one that is asked, if set
    ActionKind typ = ActionKind::use;
    bool actionUsed = false;  // set by who answers. Nobody answers a claimed one

private:
    std::vector<objAllPar*> within_reach();
    void ask(objAllPar& one);
};

// `size`: 2 for people, 0.5 for vehicles.
objPlayerAction& act_around(GameObject& owner, ActionKind typ = ActionKind::use, double size = 2);
