// How loud something is to the ear, in LUFS.
#pragma once
#include "sound/lib/signal.h"

Signal weighted(const Signal& x);  // as ITU-R BS.1770 does: highs count more, rumble hardly
double to_lufs(double power);      // the mean square of weighted samples, all channels together

double loudest_moment(const Sound& sound);    // the loudest tenth of a second: for short sounds
double lasting_loudness(const Sound& sound);  // over the whole, quiet parts left out: for loops and music
