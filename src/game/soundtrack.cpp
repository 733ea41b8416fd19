#include "game/soundtrack.h"

#include <algorithm>
#include <array>
#include <random>

#include "effects/world_view.h"
#include "engine/maths.h"
#include "making/biomes/biomes.h"
#include "people/wanted.h"
#include "quests/kinds.h"
#include "sounds/economy.h"
#include "sounds/environment.h"
#include "sounds/ui.h"
#include "world/day_clock.h"
#include "world/game_flow.h"
#include "world/grid.h"
#include "world/players.h"
#include "world/weather.h"

namespace {

SoundId ambience_here() {
    const WorldView& view = world_view();
    const Cell cell = world_grid().look(view.camw, view.camh);
    if (wanted().syndiAlert.running() && cell.biome == &bio_syndi) return snd::amb_syndi_alarm;
    return day_clock().night ? cell.ambN : cell.amb;
}

bool at_home() { return game_flow().gameMode == GameMode::base; }
// Nobody drives or shoots behind the menu and at home. Rain covers what is far away.
double ambience_volume() {
    const double calm = game_flow().watched || at_home() ? 1.25 : 1;
    return calm * (1 - 0.5 * std::min(1.0, weather().rainA));
}

// Single sounds of a place, far away: a bird, a dog, a horn.
struct Stray {
    SoundId sound;
    double every = 0;  // seconds, about
};
using Strays = std::array<Stray, 5>;

Strays strays_of(SoundId place) {
    if (at_home()) return {{{snd::far_clank, 11}, {snd::far_steam, 14}}};
    if (place == snd::amb_town)
        return {{{snd::far_bird, 5},
                 {snd::far_car, 8},
                 {snd::far_talk, 8},
                 {snd::far_dog, 17},
                 {snd::far_horn, 25}}};
    if (place == snd::amb_default)  // towns at night, mostly
        return {{{snd::far_car, 9}, {snd::far_dog, 20}, {snd::far_horn, 35}, {snd::far_talk, 40}}};
    if (place == snd::amb_forest_day) return {{{snd::far_bird, 2.5}, {snd::far_twig, 12}}};
    if (place == snd::amb_forest_night) return {{{snd::far_owl, 12}, {snd::far_twig, 9}}};
    if (place == snd::amb_swamp_day) return {{{snd::far_bird, 6}}};
    if (place == snd::amb_sea) return {{{snd::far_gull, 9}}};
    if (place == snd::amb_industry) return {{{snd::far_clank, 5}, {snd::far_steam, 7}}};
    if (place == snd::amb_syndi) return {{{snd::far_radio, 8}, {snd::far_clank, 13}}};
    return {};
}

// Not the game's own chance: sounds change nothing there.
double stray_chance(double most) {
    static std::minstd_rand chance{1};
    return most * double(chance()) / double(std::minstd_rand::max());
}

}  // namespace

void Soundtrack::step(double gs) {
    // Behind LIFE OVER and the main menu the world goes on, from afar.
    audio_places_gain(game_flow().allDead ? 0.08 : game_flow().watched ? 0.3 : 1);
    play_ambience(gs);
    play_strays(gs);
    play_music(gs);
}

void Soundtrack::stop() {
    ambience.stop();
    audio_stop_sound(musicSnd);
    audio_places_gain(1);
}

// Who crosses a border to and fro stays with one sound.
void Soundtrack::play_ambience(double gs) {
    constexpr double patience = 120, far_jump = 1000;
    const SoundId here = ambience_here();
    newFor = here == place ? 0 : newFor + gs;
    const Rect view = world_view().rect();
    const Vec2 middle{(view.left + view.right) / 2, (view.top + view.bottom) / 2};
    const bool jumped = point_distance(ear, middle) > far_jump;
    ear = middle;
    if (!place || jumped || here == snd::amb_syndi_alarm || gt(newFor, patience)) place = here;
    ambience.play(game_flow().allDead ? SoundId{} : place, ambience_volume(), 0.01 * gs);
}

// Each at its own time and from its own side. Animals shelter from the rain.
void Soundtrack::play_strays(double gs) {
    if (game_flow().allDead || weather().rain) return;
    for (const Stray& stray : strays_of(place)) {
        if (!stray.sound || stray_chance(stray.every * 60) >= gs) continue;
        const Vec2 from = ear + polar(400 + stray_chance(700), stray_chance(360));
        sfx_play(from.x, from.y, stray.sound, ambience_volume() * (0.5 + stray_chance(0.5)),
                 0.9 + stray_chance(0.2), {300, 1800});
    }
}

void Soundtrack::play_music(double gs) {
    const auto music = quest_rules(quests().curQuest).music;
    const QuestMusic wish = music ? music() : QuestMusic{};
    musicGoal = wish.piece;
    if (game_flow().allDead) {  // the sting, played by the end of the last life, then a quiet loop
        constexpr double overlap = 1.5;
        if (!deathSound && lt(audio_sound_left(musicSnd), overlap)) {
            deathSound = true;
            musicCur = snd::music_after_death;
            musicVol = 1;
            musicSnd = audio_play_sound(musicCur, true, settings().music);  // the sting rings out
        }
        musicGoal = deathSound ? snd::music_after_death : snd::music_death_sting;
    } else {
        deathSound = false;  // at home one gets up in the same room
    }
    if (musicCur == musicGoal) {
        if (lt(musicVol, 1)) musicVol += 0.01 * gs;
    } else if (gt(musicVol, 0)) {
        musicVol -= 0.01 * gs;
    } else {
        audio_stop_sound(musicSnd);
        musicSnd = audio_play_sound(musicGoal, true, 0);
        musicCur = musicGoal;
    }
    musicPitch += (wish.pitch - musicPitch) * 0.05 * gs;
    audio_sound_gain(musicSnd, settings().music * musicVol);
    audio_sound_pitch(musicSnd, musicPitch);
}
