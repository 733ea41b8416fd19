// How loud something is to the ear, in LUFS.
#pragma once
#include "sound/lib/signal.h"

double loudest_moment(const Sound& sound);    // the loudest tenth of a second: for short sounds
double lasting_loudness(const Sound& sound);  // over the whole, quiet parts left out: for loops and music
