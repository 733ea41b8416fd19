// The order in which a world is made. Two frames lie between the two halves: in them, all that was placed
// meets and sets itself up.
#pragma once

void gen_world();   // or loads a level: all but what has to wait
void gen_base();    // clears the ground for the home base
void gen_final2();  // then the game is ready
