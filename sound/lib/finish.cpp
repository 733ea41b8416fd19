/*
 * Brings a sound to the level its table row asks for while holding its peaks down. Rumble is
 * removed first and one-shot sounds are cut and faded, since both change the loudness; then gain
 * and peak control take turns.
 */
#include "sound/lib/finish.h"

#include <algorithm>

#include "sound/lib/effects.h"
#include "sound/lib/loudness.h"

double loudness(const Sound& sound, const SoundRow& row) {
    return row.loop || row.music ? lasting_loudness(sound) : loudest_moment(sound);
}

Sound finish(Sound sound, const SoundRow& row) {
    for (Signal& x : sound.channels) {
        // Loops are filtered as a ring, so the filter leaves no step at the joint.
        if (row.loop) {
            x = around(
                x, [](Signal ring) { return high_pass(std::move(ring), 25); }, 1);
        } else {
            x = fade_ends(cut(high_pass(std::move(x), 25), row.length), 0.0004, 0.004);
        }
    }
    // Louder means more peaks to hold down, and that makes it softer again: a few rounds settle it.
    for (int round = 0; round < 8; round++) {
        const double gain = from_decibels(row.level - loudness(sound, row));
        double highest = 0;
        for (Signal& x : sound.channels) {
            x = scaled(std::move(x), gain);
            highest = std::max(highest, peak(x));
        }
        // Leaves right after scaling, so the level is exact here. If eight rounds don't suffice,
        // the last one ends with the limiter, and the level may fall a little short.
        if (highest <= highest_peak) break;
        const bool last = round == 7;
        for (Signal& x : sound.channels) {
            if (row.loop) {
                x = around(
                    x, [](Signal ring) { return limit(std::move(ring), highest_peak - 0.005); }, 1);
            } else if (round < 2 && !last) {
                x = soft_ceiling(x, 0.6, 0.88);
            } else {
                x = limit(std::move(x), highest_peak - 0.005);
            }
        }
    }
    return sound;
}
