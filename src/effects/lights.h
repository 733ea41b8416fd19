// The lamps that shine in this frame.
#pragma once

#include <vector>

#include "engine/draw.h"
#include "engine/instance.h"
#include "world/countdown.h"
#include "world/entity.h"

// Steps from one flash to the next. More than three a second over much of the picture can harm people: so
// whatever lights up a large part of it for a moment asks Lights first.
inline constexpr double fastestFlash = 22;

// Every lamp: it shines where it stands, as its sprite, and is drawn through the light list only.
class objLightPar : public Instance {
public:
    void create() override {
        image_speed = 0;
        image_blend = 0x808080;
        image_xscale = image_yscale = 2;
    }
};

// It stays as it is. Whoever hung it moves it and takes it down.
class objLight final : public objLightPar {};

// A faulty tube.
class objLightFlick final : public objLightPar {
public:
    void step() override;

    double lightA = 1;  // how bright it is while it shines

private:
    Countdown flickTmr, extraTmr;
    bool lit = true;
};

// A flash: it moves, grows and fades out. All amounts are for one step at normal speed.
class objLightAdv final : public objLightPar {
public:
    void step() override;

    double start = 0;  // steps before it fades
    double disSpd = 0.1;
    double hs = 0, vs = 0, xsadd = 0, ysadd = 0, spin = 0;
};

// Lights up a place for a moment.
struct LightFlash {
    double size = 0, growth = 0;  // its scale, and what a step adds
    double alpha = 1;
    double start = 0, disSpd = 0.1;
};
objLightAdv& light_flash(Vec2 at, Color colour, const LightFlash& looks);

// Spare: it flickers through the frames of its picture.
class objLightElec final : public objLightPar {
public:
    void step() override;

    double indspd = 1;  // frames in a step
};

// A lamp on a building: it leans away from the middle of the picture as the roof below it does.
class objLightPlx : public objLightPar {
public:
    void step() override;

    double plx = 0.01;  // its height
};

// The glow before the muzzle of a gun that charges. The gun moves it, lets it grow and takes it away.
struct objChargeGlow final : Instance {};

struct Lights {
    // Of the lamps that are awake, collected when the frame begins. Vehicles add theirs in each step.
    std::vector<DrawRecord> light;
    std::vector<DrawRecord> beams;        // of sirens: they show by day, too
    std::vector<DrawRecord> staticLight;  // placed with the world

    void collect();

    // How bright a flash may be that follows others near by: of a quick row only the first one is bright, and
    // none where the beams of sirens pass.
    double share_of_flash(Vec2 at, double alpha);

    // One clock turns the beams of all sirens. Only the two next to the middle of the picture throw theirs
    // far.
    struct Beacon {
        double turn;
        bool far;
    };
    Beacon beacon(Vec2 siren);  // in each step

private:
    struct Flash {
        Vec2 at;
        double alpha, time;
    };
    std::vector<Flash> bright;     // of the last third of a second
    std::vector<Vec2> sirens;      // of this step
    std::vector<Vec2> beams_from;  // so far the beams of the last step went
    double beams_turn = 0;
};

Lights& lights();

// In each step of somebody alive: what is torn glows, brighter with each hit. So one sees by night, too, how
// much is left.
void glow_of_wounds(const GameObject& one, Color colour);

// Spare: a lamp without an instance, which stays as it is. The result is its place in the list; those after
// it move up when it is removed.
int add_static_light(const DrawRecord& lamp);
void remove_static_light(int place);
