// What flies off when something of the visitors is hit or bursts.
#pragma once

#include "effects/fade_effects.h"
#include "engine/draw.h"

struct Gore {
    double spread = 8;                  // pixels around the place
    double speed = 10;                  // at most, to any side
    double outward = 0;                 // or so fast away from the place
    double slow = 0.8;                  // what a step leaves of the speed
    double size = 1.5, sizeMore = 0.4;  // scale, and by how much it varies
    double growth = -0.09;
    double spin = 8;
    double hold = 10, holdMore = 5;  // steps before it fades
    double alpha = 1;
};

// What a hit tears off, and the big slow pieces of something that breaks for good.
inline constexpr Gore gore_chip{.size = 2, .sizeMore = 0.3, .growth = -0.07, .spin = 22};
inline constexpr Gore gore_shard{.spread = 16,
                                 .speed = 4,
                                 .slow = 0.95,
                                 .size = 2,
                                 .sizeMore = 0.5,
                                 .growth = -0.01,
                                 .spin = 4,
                                 .holdMore = 20,
                                 .alpha = 0.8};

void dress_gore(objFadeEf& piece, Vec2 from, Color colour, const Gore& looks);

template <class Effect = objFadeEfHigh>
void throw_gore(Vec2 from, Color colour, const Gore& looks, int pieces = 1) {
    while (pieces-- > 0) {
        const Vec2 at = random_near(from, looks.spread);
        dress_gore(instance_create<Effect>(at.x, at.y), from, colour, looks);
    }
}

void gore_ring(Vec2 at, Color colour, double growth = 0.2);  // a ring that bursts open
void gore_bloom(Vec2 at, Color colour);                      // a lump that swells and boils away
void splat_ground(Vec2 at, Color colour, double size);       // stays for good
void fading_stain(Vec2 at, Color colour, double size);       // shrinks and dries up
