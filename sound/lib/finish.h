// The last step of every sound: its exact length, clean ends, and the level that the table gives it.
#pragma once
#include "sound/lib/signal.h"
#include "sound/lib/table.h"

constexpr double highest_peak = 0.89;  // 1 dB below full

Sound finish(Sound sound, const SoundRow& row);
double loudness(const Sound& sound, const SoundRow& row);
