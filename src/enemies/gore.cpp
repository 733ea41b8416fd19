/*
 * Gives flying pieces, rings, lumps and stains their looks, largely drawn at random within ranges.
 * throw_gore() creates each piece near the hit and then passes it to dress_gore(), which needs the
 * piece's place to know which way is outward. The other functions make their effect or decal in a
 * single call, and nothing is kept here between calls.
 */
#include "enemies/gore.h"

#include "effects/decals.h"
#include "sprites/effects.h"
#include "sprites/enemies.h"

void dress_gore(objFadeEf& piece, Vec2 from, Color colour, const Gore& looks) {
    Vec2 flight = polar(looks.outward, point_direction(from, piece.position()));
    // Without outward each axis is drawn by itself, so at a speed of 10 a piece that flies
    // diagonally can reach about 14.
    if (looks.outward <= 0)
        flight = {random_range(-looks.speed, looks.speed), random_range(-looks.speed, looks.speed)};
    // The variation is added on top of the base value: gore_chip gives sizes from 2 to 2.3, and
    // gore_shard holds for 10 to 30 steps.
    dress_effect(piece, spr::visitor_blob, colour,
                 {.frame = random(sprite_get_number(spr::visitor_blob)),
                  .alpha = looks.alpha,
                  .angle = random(360),
                  .size = looks.size + random(looks.sizeMore),
                  .growth = looks.growth,
                  .speed = flight,
                  .speedM = looks.slow,
                  .spin = random_range(-looks.spin, looks.spin),
                  .start = looks.hold + random(looks.holdMore),
                  .disSpd = 0.05 + random(0.05)});
}

void gore_ring(Vec2 at, Color colour, double growth) {
    ef_fade(at, spr::fx_ring, colour, {.alpha = 0.9, .size = 0.2, .growth = growth, .start = 5});
}

void gore_bloom(Vec2 at, Color colour) {
    ef_fade(at, spr::visitor_blob, colour,
            {.frame = random(sprite_get_number(spr::visitor_blob)),
             .alpha = 0.9,
             .angle = random(360),
             .size = 2,
             .growth = 0.05,
             .start = 10,
             .disSpd = 0.05,
             .indspd = 1});
}

void splat_ground(Vec2 at, Color colour, double size) {
    add_decal({spr::fx_splat, random(sprite_get_number(spr::fx_splat)), at.x, at.y, size, size, random(360),
               colour, 0.8});
}

void fading_stain(Vec2 at, Color colour, double size) {
    ef_fade<objFadeEfDecal>(at, spr::fx_splat, colour,
                            {.frame = random(sprite_get_number(spr::fx_splat)),
                             .angle = random(360),
                             .size = size,
                             .growth = -0.005 / 2,
                             .start = 100,
                             .disSpd = 0.005});
}
