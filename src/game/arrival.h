// How the players come into a new world: a tour over its roads, then a car drives them in. In the home base
// and after a lost life they fall from the sky.
#pragma once

void arrive();                 // each step until they are there
void slide_black_bars_away();  // each step from then on
