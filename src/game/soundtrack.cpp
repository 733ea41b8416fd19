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
    if (gt(wanted().syndiAlert, 0) && cell.biome == &bio_syndi) return snd::amb_syndi_alarm;
    return day_clock().night ? cell.ambN : cell.amb;
}

}  // namespace

void Soundtrack::step(double gs) {
    play_ambience(gs);
    play_music(gs);
}

// A new place fades the old sound out, then its own in.
void Soundtrack::play_ambience(double gs) {
    const SoundId here = ambience_here();
    const bool silent = !audio_is_playing(ambSnd);  // at first, and when the last life ends
    if (silent && game_flow().allDead) return;
    if (silent) ambVol = 0;
    if (here == ambCur && !silent) {
        if (lt(ambVol, 1)) ambVol += 0.1 * gs;
    } else if (gt(ambVol, 0)) {
        ambVol -= 0.1 * gs;
    } else {
        audio_stop_sound(ambSnd);
        ambSnd = audio_play_sound(here, true, 0);
        ambCur = here;
    }
    audio_sound_gain(ambSnd, settings().sfx * ambVol);
}

void Soundtrack::play_music(double gs) {
    const auto music = quest_rules(quests().curQuest).music;
    const QuestMusic wish = music ? music() : QuestMusic{};
    musicGoal = wish.piece;
    if (game_flow().allDead) {  // the sting, played by the end of the last life, then a quiet loop
        if (!deathSound && !audio_is_playing(musicSnd)) {
            deathSound = true;
            musicVol = 0;
        }
        musicGoal = deathSound ? snd::music_after_death : snd::music_death_sting;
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
