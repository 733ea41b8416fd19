// People, and throats that are not quite people. A voice is a pulse of air through a mouth that changes its
// shape. Nobody says a real word: words are spelt in the sounds below and mean nothing.
#pragma once
#include "sound/lib/effects.h"

struct Talker {
    double pitch = 110;  // hertz
    double mouth = 1;    // 1 is a large man; smaller heads are higher
    double breath = 0.12;
    double effort = 0.4;   // 0.5 talks, 0.9 is angry, 1 screams
    double shake = 0.008;  // how uneven the pulses are
    double rough = 0;      // every second pulse weaker: a torn throat
};

// Vowels a e i o u, x (as in 'cut'), A (as in 'cat'), @ (hardly any); w y r l m n b d g p t k h v z s f; _ is
// a gap. A digit makes the sound before it that many times as long. The pitch line runs from 0 to 1 over the
// word, in factors of the speaker's own pitch. The last `release` seconds it dies away.
Signal say(const std::string& word, const Talker& speaker, Dice& random, const Curve& pitch, double length,
           double release = 0.09);

// The voice as it is heard in the street: steady, a little pressed, with the walls near by.
Signal in_street(Signal voice, Dice& random, double length, double pressed = 1.25, double walls = 0.13);
// Through a radio or a helmet: narrow, broken up.
Signal through_radio(const Signal& voice, double low = 450, double high = 2900);
