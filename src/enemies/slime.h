#pragma once

#include "enemies/visitors.h"
#include "engine/maths.h"

// One or two small ones, of the swarm whatever their parent was.
void crawl_out_of(objVisPar& parent);

// Its target. A slime has none while it rides somebody: him.
GameObject* whom_it_fights(objAllPar& enemy);

// A blob that wobbles after its prey. Whoever is slow it sticks to, rides along and bites, until he has been
// fast for a while. When it dies on the ground, small ones crawl out of it.
class objVisSlime final : public objVisPar {
public:
    void create() override;
    void step() override;
    void touch(objAllPar& other) override;
    void contact(GameObject& by) override;
    void death(GameObject& by) override;
    void draw_body() const override;

    friend void crawl_out_of(objVisPar& parent);

    bool small = false;
    Ref<GameObject> stick;  // whom it rides

private:
    void flinch(GameObject& by) override;
    void hunt();
    void stick_to(GameObject& host);
    void ride(GameObject& host);

    // Its course swings about the way to the prey, by up to dirAddDef degrees.
    Countdown dirAddTmr;
    double dirAddAm = 0, dirAddAmG = 0, dirAddDef = 90;
    double maxSpd = 2, maxSpdDef = 2;
    double xs = 2, ys = 2, stretcham = 0.2;  // drawn size: it stretches as it moves
    int sinNo = 9 + irandom(2);              // the wave that it pulses with

    double stickDir = 0, stickDis = 0, stickStartDir = 0;
    Countdown grip;         // until who is fast has shaken it off
    Countdown stickDmgTmr;  // until the next bite
    double stickSzAdd = 0;  // how much that swells it
};
