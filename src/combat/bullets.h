// What weapons shoot. A bullet flies by its own hs and vs, and hits what its mask touches, which is stretched
// along its way. Whoever fires one gives it its speed, angle, colour, dmg, team, shooter and player.
#pragma once

#include "effects/lights.h"
#include "engine/ids.h"
#include "world/countdown.h"
#include "world/entity.h"

class objBulletPar : public GameObject {
public:
    void create() override;
    void on_alarm(int) override { set_up(); }  // when it has all that its creator gives it
    void step() override;
    void impact() override;
    void touch(GameObject& other);  // things to use and enter
    virtual void hit(objAllPar& other);

    double start = -1;  // steps that it flies before it fades; -1: on and on
    double zs = 0;      // climbs in a step
    double zscale = 1;  // higher ones look larger
    SoundId hitSnd;
    bool createAlarmLight = true;

protected:
    virtual void set_up();
    bool meets(const objAllPar& other) const;
    void play_hit_sound();
};

// Shots that are entities too, and can be shot down.
class objSolidBulletPar : public objAllPar {
protected:
    objSolidBulletPar() = default;  // only its children are created
};

// The line from the muzzle to a bullet. Once that is gone, it fades.
class objBulletFade final : public Instance {
public:
    void create() override;
    void step() override;

    double xst = 0, yst = 0;  // the muzzle
    bool fade = false;
};

// Bullets that draw such a line.
class TracerBullet : public objBulletPar {
public:
    void step() override;
    void hit_mark() override;
    void impact() override;
    void death(GameObject& by) override;
    void destroy() override;

protected:
    void set_up() override;

    double trailWidth = 0.9, trailAlpha = 0.4;
    LightFlash muzzleFlash{.alpha = 0};
    LightFlash spark{.growth = 0.1, .disSpd = 0.2};

private:
    Ref<objBulletFade> bulletFade;
};

class objBullet : public TracerBullet {
public:
    void create() override;
};

// Goes through two things and ends in the third.
class objSniperBullet final : public objBullet {
public:
    void death(GameObject& by) override;

    int life = 3;
};

// Of the ship and of mechs.
class objEBullet final : public TracerBullet {
public:
    void create() override;
    void death(GameObject& by) override;
};

class objRepeaterBullet final : public TracerBullet {
public:
    void create() override;
    void death(GameObject& by) override;
};

// Comes from a tower: it flies over fences and all that a person could leap over.
class objAboveBullet final : public objBulletPar {
public:
    void hit(objAllPar& other) override;
    void hit_mark() override;
    void impact() override;
    void death(GameObject& by) override;

protected:
    void set_up() override;
};

// A ring that grows and fades. It stuns and throws whatever it sweeps over, and hurts at two moments.
class objBlasterBullet final : public objBulletPar {
public:
    void create() override;
    void step() override;
    void hit(objAllPar& other) override;
    void hit_mark() override;
    void death(GameObject& by) override;

    double pushSpd = 12;

protected:
    void set_up() override;

private:
    Countdown hurttmr;
};

// Blows up at the first thing that it meets, or when it has flown far enough.
class objRpgMissile final : public objBulletPar {
public:
    void create() override;
    void step() override;
    void hit(objAllPar& other) override;
    void hit_mark() override { blow_up(); }
    void impact() override;

private:
    void blow_up();

    Countdown efTmr;  // until the next puff of smoke
};
