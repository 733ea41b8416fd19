/*
 * Lays out a package that moves off fixed and solid things and is taken by the first player to
 * touch it.
 */
#include "economy/hidden_pack.h"

#include "world/objectives.h"
#include "world/placement.h"

void objHiddenPack::create() {
    objItemPar::create();
    image_angle = random(360);
    image_xscale = image_yscale = 0.7;
}

// Nothing stands on it for long.
void objHiddenPack::touch(objAllPar& other) {
    if (other.typePar == TypePar::fixed || other.typePar == TypePar::solid)
        move_outside_ev(*this, other, 64, 8, 4);
}

void objHiddenPack::contact(GameObject& by) {
    io = by;
    if (by.player < 0) return;
    // Reported before the text is put together, so that the tally in it already counts this one.
    objectives().find(Objectives::hidden_packages, objectives().totHiddenPack, clearId);
    be_taken(
        {.colour = c_yellow, .text = "Hidden Package " + objectives().tally(Objectives::hidden_packages)});
}
