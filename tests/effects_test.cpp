// What flashes, fades, smokes, shakes or points somewhere for a while.
#include <gtest/gtest.h>

#include "combat/explosion.h"
#include "effects/blast_look.h"
#include "effects/debug_marks.h"
#include "effects/decals.h"
#include "effects/drown.h"
#include "effects/fade_effects.h"
#include "effects/hud_note.h"
#include "effects/lights.h"
#include "effects/look.h"
#include "effects/particle_emitter.h"
#include "effects/shake.h"
#include "effects/tweens.h"
#include "effects/wipes.h"
#include "effects/world_view.h"
#include "engine/room.h"
#include "friends_at_one_screen.h"
#include "sprites/effects.h"
#include "world/rooms.h"

namespace {

class EffectsTest : public FriendsAtOneScreen {};

}  // namespace

// Two helpers work on one picture: each holds it in obj and moves it towards its own goal, marked
// by the G at the end. The values must be met exactly, not just nearly, and the helpers must then
// remove themselves.
TEST_F(EffectsTest, ThingsAreBroughtToANewSizeAndOpacity) {
    Instance& mark = ef_debug_spr({spr::light_soft, 0, 19200, 19200, 1, 1, 45, c_red, 1}, 500);
    auto& size = instance_create<objResizeObj>(19200, 19200);
    size.obj = mark;
    size.xscaleG = 3;
    size.yscaleG = 0.5;
    auto& opacity = instance_create<objAlphaObj>(19200, 19200);
    opacity.obj = mark;
    opacity.alphaG = 0.2;
    steps(100);
    EXPECT_EQ(mark.image_xscale, 3);
    EXPECT_EQ(mark.image_yscale, 0.5);
    EXPECT_EQ(mark.image_alpha, 0.2);
    // Neither count can be below zero, so a sum of zero means that both helpers are gone.
    EXPECT_EQ(instance_number<objResizeObj>() + instance_number<objAlphaObj>(), 0);
}

TEST_F(EffectsTest, FadingPicturesKeepTheirFrameAndComeUpFirstIfTheyShall) {
    const Vec2 at{19200, 19200};
    const Instance& still = ef_fade(at, spr::fx_glass, c_white, {.frame = 2, .start = 50});
    const Instance& rising = ef_fade(at, spr::fx_glass, c_white, {.start = 50, .fadesInTo = 0.5});
    // Read before the first step: with fadesInTo it has to begin unseen, or it would flash up for
    // one picture.
    EXPECT_EQ(rising.image_alpha, 0);
    steps(10);
    EXPECT_EQ(still.image_index, 2);
    EXPECT_EQ(still.image_alpha, 1);
    EXPECT_NEAR(rising.image_alpha, 0.5, 0.01);
    // This one is held by a Ref and not by a plain reference, as it is asked about after its end.
    // It waits 10 steps and then loses 0.1 a step, so it lasts about 20: alive after 15, gone
    // after 25.
    const Ref<Instance> brief = ef_fade(at, spr::fx_glass, c_white, {.start = 10, .disSpd = 0.1});
    steps(15);
    EXPECT_TRUE(instance_alive(brief));
    steps(10);
    EXPECT_FALSE(instance_alive(brief));
}

// In steps.
TEST_F(EffectsTest, EachEffectLastsItsTime) {
    clear_ground();
    const Vec2 at{19200, 19200};
    // Made only after clear_ground, which destroys whatever is an objAllPar, so this would go too.
    auto& thing = instance_create<Traveller>(at.x, at.y);
    ParticleSystems& air = particle_systems();
    using Make = std::function<Instance&()>;
    // The makers are functions, so an effect begins only when its turn comes and its steps are
    // counted from there. The flash shows how a number comes about: 10 steps of waiting and 1 /
    // 0.05 = 20 of fading are 30, within 2 of the 31 in the table.
    const struct {
        const char* what;
        int lasts;
        Make make;
    } cases[] = {
        {"a flash", 31, [&]() -> Instance& { return light_flash(at, c_red, {.start = 10, .disSpd = 0.05}); }},
        {"a splash", 16,
         [&]() -> Instance& {
             // A start of 999 keeps the fade from ending it, so only its pictures can: 16 steps at
             // 0.5 a step are about 8 of them.
             return ef_fade(at, spr::fx_water_splash, c_white,
                            {.start = 999, .indspd = 0.5, .indEndDest = true});
         }},
        {"a ring on the ground", 31,
         [&]() -> Instance& { return ef_fade<objFadeEfFloor>(at, spr::fx_ring, c_white, {.start = 20}); }},
        {"smoke for a while", 30,
         [&]() -> Instance& {
             // The emitter is looked up by its place. That finds the right one because the loop
             // below lets an effect end before the next is made.
             part_emit(air.psMid, air.types.ptSmoke, {.x = at.x, .y = at.y, .timer = 30});
             return *instance_nearest<objPartEmit>(at.x, at.y);
         }},
        {"some sparks", 10,
         [&]() -> Instance& {
             // Half a particle a step until 5 have come out: 5 / 0.5 = 10 steps.
             part_emit(air.psMid, air.types.ptSmoke, {.x = at.x, .y = at.y, .amount = 0.5, .count = 5});
             return *instance_nearest<objPartEmit>(at.x, at.y);
         }},
        {"what sinks", 334, [&]() -> Instance& { return instance_create<objDrown>(at.x, at.y); }},
        {"the wave of a blast", 13,
         [&]() -> Instance& { return instance_create<objEfExplosion>(at.x, at.y); }},
        {"its fire", 60, [&]() -> Instance& { return instance_create<objBlastFire>(at.x, at.y); }},
        {"a note", 41, [&]() -> Instance& { return instance_create<objHudNote>(at.x, at.y); }},
        {"a shaken thing", 12,
         [&]() -> Instance& {
             // A shake of 6 that loses 0.5 a step is over after 12.
             shake_obj(thing, 6, 0.5);
             return *instance_nearest<objShakeObj>(at.x, at.y);
         }},
    };
    for (const auto& [what, lasts, make] : cases) {
        const Ref<Instance> effect = make();
        int steps = 0;
        // The limit of 1000 ends the loop for an effect that stays for good; the count is then far
        // from what the table says, and the check names the effect.
        for (; instance_alive(effect) && steps < 1000; ++steps) game_step();
        EXPECT_NEAR(steps, lasts, 2) << what;
    }
    // The shaking was the last row, so its helper has ended by now and must have taken its offset
    // back.
    EXPECT_EQ(thing.xshake, 0) << "it rests where it was";
}

TEST_F(EffectsTest, WhatEffectsDoMeanwhile) {
    clear_ground();
    const Vec2 at{19200, 19200};
    auto& thing = instance_create<Traveller>(at.x, at.y);
    ParticleSystems& air = particle_systems();
    part_emit(air.psMid, air.types.ptSmoke, {.x = at.x, .y = at.y, .timer = 30, .owner = thing});
    const objPartEmit& smoke = *instance_nearest<objPartEmit>(at.x, at.y);
    const objFadeEf& leaf = ef_fade(at, spr::fx_glass, c_white, {.spin = 5, .start = 50});
    objLightAdv& flash = light_flash(at, c_red, {.start = 50});
    flash.spin = 5;
    // Moved after the emitter was made: smoke that only remembered where it began would stay 100
    // behind.
    thing.x += 100;
    steps(10);
    EXPECT_EQ(smoke.out.x, thing.x) << "it follows what smokes";
    // 5 degrees a step for 10 steps are 50; the tolerance is one step's turn.
    EXPECT_NEAR(leaf.image_angle, 50, 5);
    EXPECT_NEAR(flash.image_angle, 50, 5);

    // Counts the marks in all cells, so it doesn't matter into which cell a blast puts its own.
    const auto marks = [] {
        std::size_t count = 0;
        for (const auto& cell : decals().cells) count += cell.size();
        return count;
    };
    for (const bool water : {false, true}) {
        WorldGrid& grid = world_grid();
        for (int i = 0; i < grid.gridSz; ++i)
            for (int j = 0; j < grid.gridSz; ++j) grid.at(i, j).water = grid.at(i, j).block = water;
        const std::size_t before = marks();
        ef_explode(at + Vec2{300, 0});
        // !water counts as 1 on land and 0 on water: one new mark on the first round, none on the
        // second.
        EXPECT_EQ(marks(), before + !water) << "it burns the ground";
        // A blast may leave several fires, and the one that leads is looked at. The pointer is
        // used for 54 steps, less than the 60 or so that such a fire lasts.
        const objBlastFire* fire = nullptr;
        for (const objBlastFire& one : instances<objBlastFire>())
            if (one.leads) fire = &one;
        ASSERT_TRUE(fire);
        steps(4);
        const double early = fire->light().alpha;
        EXPECT_GT(early, 0.2);
        steps(50);
        EXPECT_LT(fire->light().alpha, early / 3) << "and goes out";
        // With these steps 114 have passed, so the old fire is gone before the next round looks
        // for its own.
        steps(60);
    }

    // 40 calls are enough to come within 0.051 of the end, first out to zoom 5 and then back to 1.
    for (const auto& [zoom, shown] : {std::pair{5, 0}, {1, 1}}) {
        for (int i = 0; i < 40; ++i) look().fade_far_layers(zoom, 1);
        EXPECT_NEAR(look().buildA, shown, 0.051) << "from far away only roofs are left";
    }
}

TEST_F(EffectsTest, ANotePointsToWhoIsFarAwayUntilHeIsGone) {
    for (const Vec2 way : {Vec2{3800, 1800}, Vec2{-3800, -1800}}) {
        const Ref<Traveller> far = instance_create<Traveller>(19200 + way.x, 19200 + way.y);
        const Ref<objHudNote> note = instance_create<objHudNote>(19200, 19200);
        get(note)->target = get(far);
        get(note)->start = 1;
        get(note)->startClock = 0;
        steps(60);
        ASSERT_TRUE(instance_alive(note)) << "he only sleeps";
        const Vec2 points = get(note)->position() - Vec2{19200, 19200};
        // way.x is 3800 or -3800, so the product is big enough only if the note lies more than 300
        // to the same side as he does. One check serves both directions; the next does the same
        // for up and down.
        EXPECT_GT(points.x * way.x, 300 * 3800);
        EXPECT_GT(points.y * way.y, 200 * 1800);
        EXPECT_TRUE(world_view().rect().contains(get(note)->position())) << "at the edge of the picture";
        instance_destroy(far);
        steps(60);
        EXPECT_FALSE(instance_alive(note));
    }
}

TEST_F(EffectsTest, AWipeClosesInItsTimeAndASecondOneChangesNothing) {
    const auto gone = [] { return room_current() != rooms.game; };
    fade_to(rooms.splash);
    fade_to(rooms.menu, {.speed = 1});
    EXPECT_TRUE(wiping());
    EXPECT_EQ(steps_until(gone), 29);
    EXPECT_EQ(room_current(), rooms.splash);
    // The first wipe has left the game's room, so a new game is needed to leave it again.
    SetUp();
    fade_to(rooms.splash, {.delay = 40});
    // The 29 steps from above and 40 of delay.
    EXPECT_EQ(steps_until(gone), 69);
}
