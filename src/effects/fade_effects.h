// Small pictures that hold, fade and go: sparks, splashes, rubble, rings. `ef_fade` makes one, and names what
// differs from the defaults; all amounts are for one step at normal speed. The type decides in which pass of
// the world it is drawn.
#pragma once

#include <string>

#include "effects/text_boxes.h"
#include "world/entity.h"

class objFadeEf : public Instance {
public:
    void create() override { image_speed = 0; }
    void step() override;

    double start = 0;      // steps before it fades
    double disSpd = 0.1;   // opacity lost in a step, or won while it comes up
    bool fadesIn = false;  // comes up to alphaG first
    double alphaG = 1;
    double hs = 0, vs = 0;        // motion in pixels
    double hsm = 1, vsm = 1;      // what a step leaves of it
    double spin = 0, spinM = 1;   // turn in degrees, and what a step leaves of it
    double xsadd = 0, ysadd = 0;  // growth of the scales
    double ind = 0, indspd = 0;   // frame, and frames in a step
    bool indEndDest = false;      // ends after the last frame

protected:
    // For children that live by a time or at a place of their own.
    bool hold_and_fade(double gs);                      // false when nothing is left to see
    void drift(double& at_x, double& at_y, double gs);  // moves, slows down, turns and grows
};

struct objFadeEfWater : objFadeEf {};      // in the sea, under its surface
struct objFadeEfWaterTint : objFadeEf {};  // there too, in the water's own colour
struct objFadeEfRainFloor : objFadeEf {};  // on the water: rings of rain, glints
struct objFadeEfDecal : objFadeEf {};      // stains on the ground; they fade when seen from far away
struct objFadeEfGround : objFadeEf {};     // rubble, under people
struct objFadeEfMid : objFadeEf {};        // leaves and chaff, among people
struct objFadeEfHigh : objFadeEf {};       // over the world: the usual one
struct objFadeEfWeather : objFadeEf {};    // raindrops and streaks of wind
struct objFadeEfSky : objFadeEf {};        // over roofs and clouds

// Rings and trails on the ground, at drawX, drawY. They go on where nobody looks.
class objFadeEfFloor final : public objFadeEf {
public:
    void create() override;
    void step() override;

    double drawX = 0, drawY = 0;
};

// Words that rise from a place: what was picked up there. Their letters shade from image_blend at the top to
// image_blend2.
class objFadeEfText final : public objFadeEf {
public:
    void step() override;

    std::string text;
    Color image_blend2 = c_white;
    Aside aside;
};

// A piece of scrap: it fades like the others, but whoever runs into it pushes it about.
class objFadeEfPhys final : public objAllPar {
public:
    void create() override;
    void step() override;
    void contact(GameObject& by) override;
    void hurt(GameObject& by) override;

    double start = 0, disSpd = 0.1, hsm = 1, vsm = 1, spinM = 1, xsadd = 0, ysadd = 0, indspd = 0;
};
void ef_scrap(Vec2 from, int pieces);  // thrown about by a blast

struct Axes {  // one number for both, or one each
    constexpr Axes(double both) : x(both), y(both) {}
    constexpr Axes(double across, double down) : x(across), y(down) {}
    double x, y;
};

struct FadeLooks {
    double frame = 0;
    double alpha = 1, angle = 0;
    Axes size = 1, growth = 0;  // scales, and what a step adds
    Vec2 speed;
    Axes speedM = 1;             // what a step leaves of it
    double spin = 0, spinM = 1;  // likewise
    double start = 0, disSpd = 0.1;
    double fadesInTo = -1;  // comes up from nothing to this opacity first; -1: is there at once
    double indspd = 0;      // frames in a step
    bool indEndDest = false;
};
void dress_effect(objFadeEf& effect, SpriteId sprite, Color colour, const FadeLooks& looks);

template <class Effect = objFadeEfHigh>
Effect& ef_fade(Vec2 at, SpriteId sprite, Color colour, const FadeLooks& looks) {
    auto& effect = instance_create<Effect>(at.x, at.y);
    dress_effect(effect, sprite, colour, looks);
    return effect;
}

// A splash over whoever is in the water. Beside land, piers and boats it stays below them.
void ef_splash(Vec2 at, double size, Color inner, Color outer, double alpha);

void ef_taken(Vec2 at, Color colour, double alpha);  // where something was taken up

// Dust that is blown over the ground along `way`.
void ef_blown_dust(Vec2 from, Vec2 way, double size, double alpha);

// Waves that run apart behind what has gone so far through the water: stretches that lie over each other, so
// that they also join in a turn.
void ef_wake(Vec2 stern, double dir, double way, double width, double alpha, Color water);

void dress_splash(objFadeEf& splash, double size, Color colour, double alpha, double indspd, Vec2 way);
// A splash of water: a crown that opens within another one. Both run on along `way`.
template <class Effect = objFadeEfHigh>
void ef_wsplash(Vec2 at, double size, Color inner, Color outer, double alpha, Vec2 way = {}) {
    dress_splash(instance_create<Effect>(at.x, at.y), size, inner, alpha, 0.7, way);
    dress_splash(instance_create<Effect>(at.x, at.y), size + 0.5, outer, alpha * 0.8, 0.5, way);
}
