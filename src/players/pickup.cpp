/*
 * Sets up things that lie about to be taken, and replaces a taken one with a flash, drifting words
 * and a sound.
 */
#include "players/pickup.h"

#include "effects/fade_effects.h"
#include "effects/lights.h"
#include "world/sfx.h"

void objItemPar::create() {
    objAllPar::create();
    typePar = TypePar::pickup;
    typeCollision = typeBCollision = false;
}

void objItemPar::be_taken(const Taking& taking) {
    // The flashes go off where the item was made, while words and sound start from x, y, where it
    // is now.
    const Vec2 start{xstart, ystart};
    light_flash(start, taking.colour, {.size = 0.3, .growth = -0.005, .alpha = 0.5, .start = 2});
    ef_taken(start, taking.colour, taking.flash);
    auto& words = instance_create<objFadeEfText>(x, y - taking.above);
    words.text = taking.text;
    words.image_blend = taking.colour;
    words.image_xscale = words.image_yscale = taking.size;
    words.start = 50;
    words.vs = taking.drift;
    sfx_play(x, y, taking.sound, 1, taking.pitch, {250, taking.heard});
    instance_destroy(*this);
}
