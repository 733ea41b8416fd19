// Guns of the syndicate on their round mounts: one that stands, and one that drives around its target. Their
// energy shells take time to charge.
#pragma once

#include "effects/lights.h"
#include "enemies/syndi_machine.h"
#include "sprites/enemies.h"

struct TurretKind {
    double hp, burnHp;
    double turn;         // share of the way to its aim, in a step
    double muzzle;       // from its middle, in lengths of the gun
    double charge;       // steps until a shell is ready
    double shootChill;   // and after it was fired
    double glow, whirl;  // size of a full charge, and how fast it turns
    double shellSpd, shellDmg, shellSize;
};

class SyndiTurret : public SyndiMachine {
public:
    void create() override;
    void step() override;
    void hurt(GameObject& by) override;
    void destroy() override { instance_destroy(myShot); }

    Vec2 muzzle() const;
    double charged() const { return shootCharge / kind.charge; }  // 1: it fires

    const TurretKind& kind;
    SpriteId turr = spr::syndi_turret_gun;
    double turrDir = 0;             // where the gun points
    double topAng = 0, botAng = 0;  // upper and lower half of the mount turn against each other
    double cola = 0;                // flash after a hit

protected:
    explicit SyndiTurret(const TurretKind& kind) : kind(kind) {}
    virtual double drive() { return 1; }  // moves it, and says how fast its mount turns
    void blow_up() override;

private:
    void aim(const GameObject& enemy);
    static bool is_turn_of_another(const GameObject& enemy);
    void stop_charging();
    void charge(GameObject& enemy);
    void fire(GameObject& enemy);

    Countdown targetTmr;
    Countdown justShoot;  // steps for which the gun holds still
    Countdown shootChill;
    double shootCharge = 0;
    Ref<objChargeGlow> myShot;
};

class objSyndiTurrStation final : public SyndiTurret {
public:
    objSyndiTurrStation();
    void destroy() override;
};

class objSyndiTurr final : public SyndiTurret {
public:
    objSyndiTurr();
    double blast_weight() const override { return weightM / 2; }
    void create() override;
    void contact(GameObject& by) override;

protected:
    double drive() override;

private:
    void steer(const GameObject& enemy);
    void choose_place(const GameObject& enemy);
    objAllPar* run_along(Vec2 way);
    void crash(objAllPar& into, Vec2 blow);

    Ref<GameObject> circled;  // whom its place belongs to
    Vec2 tgt;                 // where it wants to be
    double tgtDir = 0;        // seen from there
    Countdown tgtPosTmr;      // and for how long
    double tgtFlip = 1;       // on this side, or right opposite
    Countdown tgtFlipTmr;     // until it may change sides
    Repeated crashes;
    Countdown crashHurtTmr;  // until it minds the next blow
};
