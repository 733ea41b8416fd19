#include "game/soundtrack.h"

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

namespace {

SoundId ambience_here() {
    const WorldView& view = world_view();
    const Cell cell = world_grid().look(view.camw, view.camh);
    if (wanted().syndiAlert.running() && cell.biome == &bio_syndi) return snd::amb_syndi_alarm;
    return day_clock().night ? cell.ambN : cell.amb;
}

}  // namespace

void Soundtrack::step(double gs) {
    audio_places_gain(game_flow().allDead ? 0.08 : 1);  // behind LIFE OVER the world goes on, from afar
    play_ambience(gs);
    play_music(gs);
}

void Soundtrack::stop() {
    ambience.stop();
    audio_stop_sound(musicSnd);
    audio_places_gain(1);
}

// Who crosses a border to and fro stays with one sound.
void Soundtrack::play_ambience(double gs) {
    constexpr double patience = 120, calm_volume = 1.25;
    const SoundId here = ambience_here();
    newFor = here == place ? 0 : newFor + gs;
    if (!place || here == snd::amb_syndi_alarm || gt(newFor, patience)) place = here;
    // Nobody drives or shoots behind the menu and at home.
    const bool calm = game_flow().watched || game_flow().gameMode == GameMode::base;
    ambience.play(game_flow().allDead ? SoundId{} : place, calm ? calm_volume : 1, 0.01 * gs);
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
