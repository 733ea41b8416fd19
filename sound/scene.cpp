/*
 * Renders a fixed list of timed sounds through the game's audio engine into memory and measures
 * how well each one stands out. play_scene takes the list from scene and has play render it once
 * whole and then once for each event by itself. The single renderings are added up, and each event
 * is compared with that sum less its own share. play starts and stops the engine on each call, so
 * the runs have to follow one another. The whole mix is returned, and the figures are only
 * printed.
 */
#include "sound/scene.h"

#include <algorithm>
#include <cstdio>

#include "engine/audio.h"
#include "engine/sound_data.h"
#include "sound/lib/check.h"
#include "sound/lib/loudness.h"
#include "sounds/combat.h"
#include "sounds/economy.h"
#include "sounds/enemies.h"
#include "sounds/environment.h"
#include "sounds/people.h"
#include "sounds/ship.h"
#include "sounds/ui.h"
#include "sounds/vehicles.h"
#include "sounds/world.h"

namespace {

constexpr double wanted_loudness = -21, effects = 0.1, music = 0.2;  // as the game sets its volumes at first

// One entry of the list. right and away are ignored for the music and the town, which play without
// a place.
struct Event {
    const char* name;
    double at, length;  // seconds; a length makes it a loop
    SoundId sound;
    double gain, pitch = 1;
    double right = 0, away = 250;  // pixels from the listener
};

// The gains are those of the calls in the game.
std::vector<Event> scene() {
    std::vector<Event> events{
        {"music", 0, 30, snd::music_taxi, 1},
        {"town", 0, 30, snd::amb_town, 1},
        {"own engine", 0, 8, snd::engine_car, 0.2},
        {"own throttle", 3, 5, snd::throttle_car, 0.5, 0.7},
        {"brakes", 7, 1.2, snd::handbrake_1, 1},
        {"horn", 9, 0, snd::horn, 0.8, 1, 200, 300},
        {"man talks", 10, 0, snd::talk_a_1, 0.7, 1, -80},
        {"woman talks", 10.8, 0, snd::talk_b_1, 0.7, 1, 80},
        {"step", 11.5, 0, snd::step_asphalt_1, 0.35},
        {"step on grass", 11.8, 0, snd::step_grass_1, 0.45},
        {"siren", 12, 9, snd::siren_a, 1, 1, -300, 600},
        {"reload", 12.4, 0, snd::wep_reload, 1},
        {"pistol", 13.6, 0, snd::shot_pistol, 0.5},
        {"silenced", 14.2, 0, snd::shot_silenced, 0.7},
        {"car is hit", 16.6, 0, snd::metal_hit, 0.8, 1, 120},
        {"shotgun", 17, 0, snd::shot_sawedoff, 0.8, 1, -100},
        {"scream", 17.9, 0, snd::scream_1, 0.5, 1, 200, 300},
        {"window", 18.9, 0, snd::glass_break_1, 0.8, 1, 100},
        {"explosion", 19.6, 0, snd::explosion_heavy, 1, 1, 150, 400},
        {"visitor", 21.4, 0, snd::vis_alert_1, 1, 1, -200},
        {"money", 23, 0, snd::cash_pickup, 1},
        {"menu", 23.5, 0, snd::ui_move, 1},
        {"order", 24, 0, snd::ui_build_buy, 1},
        {"passing van", 25, 4, snd::engine_van, 0.2, 1.2, -200, 300},
        {"driver", 26, 0, snd::driver_angry_1, 0.6, 1, 150},
        {"crash", 27.5, 0, snd::crash_heavy, 1, 1, 60},
    };
    // The divisor is 6.0 because whole numbers would put the first six shots at the same moment.
    // The eight shots run from 15 to 16.17 seconds while the pitch climbs from 0.92 to 1.06, so
    // that they don't sound like copies.
    for (int shot = 0; shot < 8; shot++)
        events.push_back({"rifle", 15 + shot / 6.0, 0, snd::shot_ak, 0.5, 0.92 + 0.02 * shot, 60});
    return events;
}

// Plays all of it, or only one event.
Stereo play(const std::string& sound_file, const std::vector<Event>& events, double length) {
    audio_start(sound_file, Speakers::memory);
    audio_listener_position(0, 0);
    Stereo out(length);
    std::vector<std::pair<double, Voice>> loops;
    std::vector<char> started(events.size());
    const int step = sound_rate / 60;
    // Each round is a sixtieth of a second, in a fixed order: start what is due, stop loops that
    // have run out, advance the engine, then fetch the samples. A start or stop therefore takes
    // effect in the piece mixed in the same round.
    for (int frame = 0; frame < samples(length); frame += step) {
        const double now = frame / rate;
        for (size_t i = 0; i < events.size(); i++) {
            const Event& e = events[i];
            if (started[i] || e.at > now) continue;
            started[i] = true;
            const bool everywhere = e.sound == snd::music_taxi || e.sound == snd::amb_town;
            // The event's own gain times the volume of its group: the engine with 0.2 comes to 0.2
            // * 0.1 = 0.02, the music to 1 * 0.2. The town counts as an effect.
            const double gain = e.gain * (e.sound == snd::music_taxi ? music : effects);
            const Voice voice = everywhere ? audio_play_sound(e.sound, true, gain, e.pitch)
                                           : audio_play_sound_at(e.sound, e.right, -e.away, 0, {250, 1500},
                                                                 e.length > 0, gain, e.pitch);
            if (e.length > 0) loops.push_back({e.at + e.length, voice});
        }
        for (auto& [end, voice] : loops)
            if (now >= end) audio_stop_sound(voice);
        audio_step(1 / 60.0);
        const std::vector<float> mixed = audio_mix(step);
        // mixed holds left and right in turn. The second condition drops what the last round has
        // beyond the end of out.
        for (int i = 0; i < step && frame + i < samples(length); i++) {
            out.left[size_t(frame + i)] = mixed[size_t(2 * i)];
            out.right[size_t(frame + i)] = mixed[size_t(2 * i + 1)];
        }
    }
    audio_stop();
    return out;
}

}  // namespace

Sound play_scene(const std::string& sound_file) {
    const double length = 30;
    const std::vector<Event> events = scene();
    const Stereo whole = play(sound_file, events, length);

    std::vector<Stereo> alone;
    // Built from the single renderings and not from whole, so that taking one away below cancels
    // just what was added here.
    Stereo rest(length);
    for (const Event& event : events) {
        alone.push_back(play(sound_file, {event}, length));
        rest.add_round(alone.back());
    }
    std::printf("event             at  bands in which it is the loudest\n");
    for (size_t i = 0; i < events.size(); i++) {
        // Takes the event out, measures it against the rest, and puts it back further down.
        // Without putting it back, each later event would face fewer rivals than it has in the
        // scene.
        rest.add_round(alone[i], 0, -1);
        // A loop is judged over its full length, a single sound over its first half second.
        const double time = events[i].length > 0 ? events[i].length : 0.5;
        std::printf("%-14s %5.1f  %2d\n", events[i].name, events[i].at,
                    bands_above(alone[i], rest, events[i].at, time));
        rest.add_round(alone[i]);
    }
    std::printf("highest peak %.1f dB, loudness %.1f LUFS, wanted %.0f\n",
                to_decibels(std::max(peak(whole.left), peak(whole.right))), lasting_loudness(whole),
                wanted_loudness);
    return whole;
}
