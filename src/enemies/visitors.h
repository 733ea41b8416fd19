// What all creatures of the visitors have in common: how they find prey, bleed and end. Each kind moves and
// attacks in its own way, and has a file of its own.
#pragma once

#include "world/countdown.h"
#include "world/entity.h"
#include "world/objectives.h"
#include "world/sfx.h"

// It trembles, and turns after the body.
struct VisitorEye {
    double angle = 0, tremble = 0;
    Countdown trembleTmr;

    void look(double goal, double trembles, double gs);
    void draw(const Instance& self) const;
};

class objVisPar : public objAllPar, public Acting {
public:
    Acting& acting() override { return *this; }
    void create() override;
    void on_alarm(int) override { immortal = false; }  // the moment after its birth is over
    void hurt(GameObject& by) override;
    void death(GameObject& by) override;
    virtual void touch(objAllPar& other);  // ran into it
    virtual void draw_body() const = 0;

    bool isSwarm = false;   // came from the sea: it hunts the players only
    bool immortal = false;  // hits pass
    double cola = 0;        // flash of a hit

protected:
    objVisPar() = default;  // only its children are created

    bool live();         // time passes; false when it was left behind and is gone
    GameObject* prey();  // whom it hunts: it looks around now and then
    void bleed(GameObject& by);
    virtual void flinch(GameObject& by) { (void)by; }
    void count_kill();  // for the player who did it
    void burst(double speed);
    void leave();                                     // a stain stays, and the swarm is one less
    void glow(double share);                          // brighter and brighter: it is about to attack
    bool takes_turn(const GameObject& hunted);        // begins to attack now, or has to wait
    void drift(double slowing);                       // what hits and rams have given it
    void sound_dash(Loop& whirl, double done) const;  // louder and higher to the end, where it is 1

    Countdown attacked;  // just now
    Countdown dripTmr;
    Countdown searchTmr;  // steps until it looks for prey again
    double bodyAng = random(360);
    VisitorEye eye{.angle = bodyAng};
    double dashPitch = 1;
};

// Whoever stands against it is pushed away and slowed down.
void shove(const GameObject& self, GameObject& other, double pixels);

// Each hit of something alive shows and is heard, and how much is left.
Color skin_of(const GameObject& one);                 // raw flesh shows more and more
void show_wounds(GameObject& one, Countdown& drops);  // in each step: skin, glow, and drops below two thirds
Color worn_armour(double left);                       // grows pale
void cry(const GameObject& one, double lowest, double highest);  // hurt: higher the less is left

// A pearl or a crystal is won. It leaves a power cell, which words point to.
void win(Objectives::Row row, std::vector<ObjectiveSpot>& spots, int clearId, Vec2 at);

TypeId any_visitor();  // one of the four kinds that hatch

void place_visitor_nest(double x, double y, int runners);  // an egg and its guards
