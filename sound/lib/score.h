// Puts notes in time and parts into a mix. Everything lands on rings as long as the piece, so that it loops.
#pragma once
#include "sound/lib/instruments.h"

// "E5/1.5 G5/.5 -/1 B4/1!" : notes with their length in beats, '-' is a rest, '!' an accent, '|' only helps
// the eye.
std::vector<Note> tune(const std::string& text, double start = 0);
// "E2 | B3 E4 G4": what the bass plays, and the chord above it.
struct Chord {
    Chord(const std::string& text);
    int bass = 0;
    std::vector<int> keys;
};

// How a hand plays: level, place from -1 (left) to 1, and by how many milliseconds it misses the beat.
struct Touch {
    double level = 1, place = 0, loose = 3;
};

class Song {
public:
    // `swing` delays every second sixteenth by that part of one.
    Song(const std::string& name, double tempo, int bars, double swing = 0);
    double beat() const { return 60 / tempo; }           // seconds
    double length() const { return bars * 4 * beat(); }  // seconds
    double time(double beats) const;
    double time_loosely(double beats, double milliseconds = 3);
    Stereo part() const { return Stereo(length()); }
    // The same notes in seconds.
    std::vector<Note> placed(std::vector<Note> notes) const;

    // One sign for each sixteenth, repeated from one beat to another: X accent, x normal, o ghost.
    // Calls play(beat, strength, index of the sign).
    template <class Play>
    void pattern(const std::string& signs, double from, double to, Play play) {
        size_t i = 0;
        for (double at = from; at < to - 1e-6; at += 0.25, i++) {
            const size_t sign = i % signs.size();
            const double strength = signs[sign] == 'X'   ? 1
                                    : signs[sign] == 'x' ? 0.72
                                    : signs[sign] == 'o' ? 0.34
                                                         : 0;
            if (strength > 0) play(at, strength * random.between(0.9, 1.06), int(sign));
        }
    }
    // The same, with what make(strength) or make(strength, index of the sign) returns.
    template <class Make>
    void rhythm(Stereo& part, const std::string& signs, double from, double to, const Touch& touch,
                Make make) {
        pattern(signs, from, to, [&](double at, double strength, [[maybe_unused]] int sign) {
            const double when = time_loosely(at, touch.loose);
            if constexpr (std::is_invocable_v<Make, double, int>) {
                part.add_round(make(strength, sign), when, touch.level * strength, touch.place);
            } else {
                part.add_round(make(strength), when, touch.level * strength, touch.place);
            }
        });
    }
    // A tune, each note as make(pitch, seconds, strength) returns it.
    template <class Make>
    void melody(Stereo& part, const std::string& notes, double start, const Touch& touch, Make make) {
        for (const Note& note : tune(notes, start))
            part.add_round(make(pitch_of(note.key), note.length * beat(), note.strength),
                           time_loosely(note.at, touch.loose), touch.level, touch.place);
    }

    Dice random;
    const double tempo;
    const int bars;

private:
    const double swing;
};

// A part with its loudness against the whole piece in decibels, and how much of it goes into the room and the
// echo.
struct Part {
    Stereo& sound;
    double level;
    double room = 0, echo = 0;
};

struct Studio {
    Space room = {1.2, 0.4, 0.9, 0.015, 6500, 200};
    double echo_time = 0.3, echo_top = 3000;  // seconds, hertz
    double bottom = 32;                       // nothing below
};

// The chords are for the checker; each lasts equally long.
Sound mix_song(const std::vector<Part>& parts, const Studio& studio, const std::vector<Chord>& chords = {});
Sound one_channel(Sound song);  // for music that comes from a place in the world
// Makes room for the drum: `depth` less at each hit, back within `release` seconds.
void duck(Stereo& part, const std::vector<double>& hits, double depth, double release);
