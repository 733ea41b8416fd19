// The grappling hook of a mech. It flies straight until it catches something or turns back. What it holds
// pulls the mech along; people and vehicles can be dragged to the mech instead.
#pragma once

#include "vehicles/mech.h"

class objMechHook final : public Instance {
public:
    void step() override;
    void touch(objAllPar& other);
    void draw_hook() const;

    Ref<objMech> owner;
    bool pulls() const { return !hook.empty() && !drags(); }  // the mech, to where it has caught
    void drag() { modeReset = canDrag ? 2 : 0; }  // for the next moment; nothing if that can't be moved
    void let_go();                                // it flies back

private:
    bool drags() const { return modeReset.running(); }
    void fly();
    void hold(objMech& mech);
    void haul(objMech& mech, GameObject& caught);
    void return_to(objMech& mech);

    Ref<GameObject> hook;             // what it holds
    double hookDir = 0, hookDis = 0;  // where, from the middle of that
    bool hookRet = false;             // on its way back
    bool canDrag = false;
    Countdown steps = 30;  // of its flight
    Countdown modeReset;
    double gs = 1;
};

// The pilot's control, pressed and held. One press throws it, the next one lets go and gives the mech a leap.
void throw_hook(objMech& mech);
void hold_hook(objMech& mech);
