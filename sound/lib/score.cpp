/*
 * Turns written notes into times on a loop and blends finished parts into one piece. Text becomes
 * notes counted in beats, a Song bends those beats by swing and tempo, and the sounds land on
 * rings as long as the song. The mix then levels the parts against each other, adds echo and room,
 * and evens out the sum. Its effects run round the ring with a run-up, so that the end of the
 * piece flows into its start.
 */
#include "sound/lib/score.h"

#include <algorithm>
#include <cstdlib>
#include <sstream>

#include "sound/lib/loudness.h"

// Counts semitones with C4 at 60, so E5 is 4 + 12 * (5 + 1) = 76. Expects a capital A to G, then
// signs if there are some, then one digit for the octave; whatever follows is ignored.
static int key_of(const std::string& name) {
    static constexpr int white_keys[] = {9, 11, 0, 2, 4, 5, 7};  // A to G
    int key = white_keys[name[0] - 'A'];
    size_t i = 1;
    for (; name[i] == '#' || name[i] == 'b'; i++) key += name[i] == '#' ? 1 : -1;
    return key + 12 * (name[i] - '0' + 1);
}

std::vector<Note> tune(const std::string& text, double start) {
    std::vector<Note> notes;
    std::istringstream words(text);
    std::string word;
    while (words >> word) {
        if (word == "|") continue;
        // Reading stops at the first sign that cannot belong to a number, so "B4/1!" gives 1.
        const double length = std::strtod(word.c_str() + word.find('/') + 1, nullptr);
        if (word[0] != '-') notes.push_back({start, length, key_of(word), word.back() == '!' ? 1.0 : 0.8});
        // A rest adds no note but still moves the start of the next one.
        start += length;
    }
    return notes;
}

Chord::Chord(const std::string& text) {
    std::istringstream words(text);
    std::string word;
    words >> word;
    bass = key_of(word);
    while (words >> word)
        if (word != "|") keys.push_back(key_of(word));
}

Song::Song(const std::string& name, double tempo, int bars, double swing)
    : random(name), tempo(tempo), bars(bars), swing(swing) {}

// An odd sixteenth starts late, and the delay shrinks to nothing by its end, so the next even one
// is on time. With a swing of 0.2, beat 0.25 becomes 0.3 and beat 0.375 becomes 0.4.
double Song::time(double beats) const {
    const double sixteenths = beats * 4, whole = std::floor(sixteenths);
    if (long(whole) % 2) beats += swing * 0.25 * (1 - (sixteenths - whole));
    return beats * beat();
}

double Song::time_loosely(double beats, double milliseconds) {
    return time(beats) + random.normal() * milliseconds / 1000;
}

std::vector<Note> Song::placed(std::vector<Note> notes) const {
    for (Note& note : notes) {
        // Comes before `at` is overwritten, since both ends must still be in beats. Swing can make
        // a note longer or shorter.
        note.length = time(note.at + note.length) - time(note.at);
        note.at = time(note.at);
    }
    return notes;
}

static double loudness_of(const Stereo& x) { return lasting_loudness(Sound(x)); }

// An echo that jumps from side to side and grows duller.
static void add_echo(Stereo& to, Stereo x, double time, double top) {
    // Each round filters the one before it again and swaps its sides. The first keeps its level,
    // later ones drop to 0.45 of the last: 1, 0.45, 0.2 and so on.
    for (int i = 0; i < 5; i++) {
        x.around([=](Signal side) { return low_pass(std::move(side), top); }, 1);
        Stereo next(seconds(x.left));
        add_round(next.left, x.right, time, i ? 0.45 : 1);
        add_round(next.right, x.left, time, i ? 0.45 : 1);
        to.add_round(next);
        x = std::move(next);
    }
}

Sound one_channel(Sound song) {
    // Needs two channels. Only they are replaced, so the chords of the song stay.
    song.channels = {mix({{song.channels[0], 0.5}, {song.channels[1], 0.5}})};
    return song;
}

Sound mix_song(const std::vector<Part>& parts, const Studio& studio, const std::vector<Chord>& chords) {
    // The first part sets the length of the ring, so there must be one. A longer part would wrap
    // onto it.
    const double length = seconds(parts[0].sound.left);
    Stereo mixed(length), room(length), echo(length);
    bool any_echo = false;
    for (const Part& part : parts) {
        // Cancels the part's own loudness first: one measured at -26 with a level of -3 gets -3 -
        // 20 + 26 = 3 decibels.
        const double gain = from_decibels(part.level - 20 - loudness_of(part.sound));
        mixed.add_round(part.sound, 0, gain);
        room.add_round(part.sound, 0, gain * part.room);
        echo.add_round(part.sound, 0, gain * part.echo);
        any_echo |= part.echo > 0;
    }
    if (any_echo) add_echo(mixed, echo, studio.echo_time, studio.echo_top);
    // Both sides go into the room, each hears its own answer.
    const Signal middle = mix({{room.left, 0.5}, {room.right, 0.5}});
    for (int side = 0; side < 2; side++) {
        // Together with the middle, the left side gets all of the left and half of the right, and
        // the other side the reverse.
        const Signal own = mix({{middle, 1}, {side ? room.right : room.left, 0.5}});
        add(side ? mixed.right : mixed.left, around(
                                                 own,
                                                 [&](Signal x) {
                                                     const double whole = seconds(x);
                                                     return tail(x, studio.room, whole, side);
                                                 },
                                                 studio.room.time * 1.5));
    }
    mixed.around([&](Signal x) { return high_pass(std::move(x), studio.bottom); }, 1);
    // Measured again after echo and room, so that the compressor meets every piece at the same
    // loudness.
    const double gain = from_decibels(-15 - loudness_of(mixed));
    mixed.left = scaled(std::move(mixed.left), gain);
    mixed.right = scaled(std::move(mixed.right), gain);
    mixed.around(
        [](Signal x) {
            x = drive(compress(std::move(x), -13, 2.2, 0.012, 0.16), 1.1);
            return boost(std::move(x), 2000, -1.5, 0.6);  // leaves a little room for voices
        },
        1);
    Sound song = mixed;
    for (const Chord& chord : chords) {
        // The bass comes first, and octaves are dropped: E2 is key 40, which leaves 4.
        std::vector<int> notes{chord.bass % 12};
        for (int key : chord.keys) notes.push_back(key % 12);
        song.chords.push_back(notes);
    }
    return song;
}

// Writes all dips into one gain curve before touching the sound. Both sides must be equally long.
void duck(Stereo& part, const std::vector<double>& hits, double depth, double release) {
    std::vector<float> gain(part.left.size(), 1.f);
    const long size = long(gain.size());
    for (double hit : hits)
        for (int i = 0; i < samples(release * 4); i++) {
            const double t = i / rate;
            // The double remainder also brings a hit before 0 to the end of the ring.
            float& now = gain[size_t(((samples(hit) + i) % size + size) % size)];
            // Falls within 3 ms, then recovers: after `release` about 37% of the dip is left,
            // after four times that 2%. Where hits overlap the deeper dip wins; they do not
            // multiply.
            now = std::min(now, float(1 - depth * std::min(1.0, t / 0.003) * std::exp(-t / release)));
        }
    for (size_t i = 0; i < gain.size(); i++) {
        part.left[i] *= gain[i];
        part.right[i] *= gain[i];
    }
}
