// Instruments for music and jingles. Pitches in hertz, lengths in seconds, strength from 0 (soft) to 1
// (hard): a harder note is brighter, not only louder. All come out near peak 1 at full strength.
#pragma once
#include "sound/lib/bodies.h"

// ---- drums

Signal kick(Dice& random, double pitch = 50, double time = 0.34, double click = 0.5);
Signal snare(Dice& random, double pitch = 188, double time = 0.2, double snap = 1);
Signal clap(Dice& random);
Signal hat(Dice& random, double time);
Signal cymbal(Dice& random, double time, double lowest = 320);
Signal drum(Dice& random, double pitch, double time,
            double slap);  // a tuned skin: toms, congas, kettledrum
Signal shaker(Dice& random, double length);
Signal wood_block(Dice& random, double pitch);

// ---- strings

Signal pluck(Dice& random, double pitch, double length, double bright, double time, double place = 0.2);
Signal finger_bass(Dice& random, double pitch, double length, double strength);
Signal muted_strum(Dice& random, const std::vector<int>& keys, double length, double strength, double wah);
// Root, fifth and octave, clean; the amplifier follows when the whole part has been played.
Signal power_chord(Dice& random, int root, double length, double strength, bool muted);
Signal guitar_amplifier(Signal x, double gain);

struct Note {
    double at, length;  // in beats, or in seconds once a song has placed it
    int key;            // 69 is the A of 440 Hz
    double strength;
};
// One line of a guitar that sings: slides between close notes, bends into others, and its vibrato comes late.
Signal lead_guitar(Dice& random, const std::vector<Note>& notes, double length);
// Many bowed strings or voices on one chord.
Stereo strings(Dice& random, const std::vector<int>& keys, double length, const Curve& bright, double rise,
               double release, int players = 6, double spread = 0.008);

// ---- keys, bars, winds, machines

Signal electric_piano(Dice& random, double pitch, double length, double strength);
Signal felt_piano(Dice& random, double pitch, double length, double strength);
Signal vibraphone(Dice& random, double pitch, double length, double strength);
Signal glass_bell(Dice& random, double pitch, double length, double strength);
Signal brass(Dice& random, const Curve& pitch, double length, double strength, int players = 3);
Signal reed(Dice& random, double pitch, double length, double strength);
Signal synth_bass(Dice& random, double pitch, double length, double strength);

inline double pitch_of(double key) { return 440 * std::pow(2, (key - 69) / 12); }
