// What players keep: deeds, levels, skills, and the files of their profiles.
#include <gtest/gtest.h>

#include <cstring>
#include <limits>

#include "broken_disk.h"
#include "effects/text_boxes.h"
#include "engine/files.h"
#include "engine/room.h"
#include "players/profiles.h"
#include "test_folder.h"
#include "whole_game.h"
#include "world/players.h"

namespace {

// Checks that deeds, experience and ships land in the right profile and survive a trip through a
// file. The suite loads the game once and points the data folder at a directory of its own; each
// test then starts from reset players and profiles in an empty room. Tests change a profile in
// memory, save it, reset memory with prof_init and load it again, so that what is read can only
// come from the file. Files outlive prof_init, which is why the tests that write use different
// numbers: 3, 2 and 0.
class ProfilesTest : public WholeGame {
protected:
    static void SetUpTestSuite() {
        load_whole_game();
        data_folder_set((test_folder() / "profiles").string());
        room = add_room("profiles", {});
    }
    void SetUp() override {
        players() = {};
        prof_init();
        room_goto(room);
        game_step();
    }
    void TearDown() override { prof_init(); }
    static inline RoomId room;
};

}  // namespace

// Player 2 uses profile 5, so 1 + 2 = 3 trees go there. Profile 2 must stay at 0, or the player's
// number was taken for the profile's.
TEST_F(ProfilesTest, DeedsCountForTheProfileThatAPlayerUses) {
    players()[2].prof = 5;
    stat_add(Stat::treesFallen, 1, 2);
    stat_add(Stat::treesFallen, 2, 2);
    EXPECT_EQ(profile(5).profStat[Stat::treesFallen], 3);
    EXPECT_EQ(profile(2).profStat[Stat::treesFallen], 0);
}

TEST_F(ProfilesTest, ExperienceBringsOneLevelAtATimeAndEverySecondOneAPoint) {
    auto& body = instance_create<objAllPar>(0, 0);
    const Profile& one = profile_of(0);
    const auto expect = [&](int level, double xp, int points) {
        EXPECT_EQ(one.profLv, level);
        EXPECT_EQ(one.profXp, xp);
        EXPECT_EQ(one.profAb, points);
    };
    xp_add(0, 99.9, body);
    expect(1, 99.9, 0);
    EXPECT_EQ(next_point(one), 2);
    EXPECT_DOUBLE_EQ(level_progress(0), 0.999);
    // 99.9 + 0.099995 is 99.999995, which counts as the 100 that level 1 needs. Experience
    // restarts at 0.
    xp_add(0, 0.099995, body);  // short of it by less than counts
    expect(2, 0, 1);
    EXPECT_EQ(next_point(one), 4);
    // One call gives at most one level: what 400 leaves over is dropped. Points come with levels 2
    // and 4, not with 3.
    xp_add(0, 400, body);
    expect(3, 0, 1);
    xp_add(0, 200, body);
    expect(4, 0, 2);
    // Player -1 is nobody, so nothing may change.
    xp_add(-1, 1000, body);
    expect(4, 0, 2);
}

// The level is found through struck.shooter and that one's player number. Player 0 does the
// striking, yet the 7 belongs to player 1, for whom lvl_get was asked.
TEST_F(ProfilesTest, OnlyWhatAPlayerStruckTellsALevel) {
    auto &shooter = instance_create<objAllPar>(0, 0), &struck = instance_create<objAllPar>(0, 0);
    profile_of(1).profLv = 7;
    EXPECT_EQ(lvl_get(1, struck), 0) << "nobody did";
    struck.shooter = shooter;
    EXPECT_EQ(lvl_get(1, struck), 0) << "no player did";
    shooter.player = 0;
    EXPECT_EQ(lvl_get(1, struck), 7);
}

TEST_F(ProfilesTest, AFileKeepsNameDeedsAndShipAndNothingElse) {
    Profile& one = profile(3);
    one.profName = "Åsa";
    one.profStat[Stat::carsDestroyed] = 12345678;
    one.profLv = 9;
    one.profShip.modules[1].module = 20;
    one.profShip.engineCol[1] = 0xFFFF00;
    ASSERT_TRUE(prof_save(3));
    // A copy, because one refers to the very profile that prof_init resets.
    const ShipSetup ship = one.profShip;
    prof_init();
    prof_load(3);
    EXPECT_EQ(one.profName, "Åsa");
    EXPECT_EQ(one.profStat[Stat::carsDestroyed], 12345678);
    EXPECT_EQ(one.profLv, 1);
    EXPECT_EQ(one.profShip.modules[1].module, 20);
    EXPECT_EQ(one.profShip.chassiCol, ship.chassiCol);
    EXPECT_EQ(one.profShip.engineCol, ship.engineCol);
    EXPECT_EQ(file_load("profile3.prf")->size(), one.profName.size() + 117);
}

TEST_F(ProfilesTest, WhatCantBeWrittenKeepsTheOldFile) {
    ASSERT_TRUE(prof_save(2));
    const std::string before = *file_load("profile2.prf");
    // Without a changed deed the new file would equal the old one, and the last check could not
    // tell them apart.
    profile(2).profStat[Stat::carsDestroyed] = 1;
    bool saved = false;
    int failures = 0;
    // Each round lets a later operation fail, until a save gets through without an accident. More
    // than 16 failures show that the loop really tried them.
    for (; with_accident(
             failures + 1, [] { return false; }, [&] { saved = prof_save(2); });
         ++failures) {
        EXPECT_FALSE(saved);
        EXPECT_EQ(file_load("profile2.prf"), before);
    }
    EXPECT_GT(failures, 16);
    EXPECT_TRUE(saved);
    EXPECT_NE(file_load("profile2.prf"), before);
}

TEST_F(ProfilesTest, DamagedFilesDoNoHarm) {
    profile(0).profStat[Stat::carsDestroyed] = 7;
    // Single values out of range are mended on loading, and the rest of the file still counts: the
    // 7 cars and repeater 20 stay.
    profile(0).profShip.turret = 22;  // there is none
    profile(0).profShip.chassiCol[0] = -3;
    profile(0).profShip.repeater = 20;
    ASSERT_TRUE(prof_save(0));
    const std::string whole = *file_load("profile0.prf");

    prof_init();
    prof_load(0);
    EXPECT_EQ(profile(0).profStat[Stat::carsDestroyed], 7);
    EXPECT_EQ(profile(0).profShip.turret, 1);
    EXPECT_GE(profile(0).profShip.chassiCol[0], 0);
    EXPECT_EQ(profile(0).profShip.repeater, 20);

    std::string not_a_number = whole;
    const float nan = std::numeric_limits<float>::quiet_NaN();
    std::memcpy(&not_a_number[21], &nan, sizeof nan);
    // A file that is empty, cut short, too long or holds a NaN is refused as a whole. The reset
    // before each round keeps an earlier profile from passing for a loaded one.
    for (const std::string& bytes : {std::string(), whole.substr(0, 60), whole + "x", not_a_number}) {
        prof_init();
        ASSERT_TRUE(file_save("profile0.prf", bytes));
        prof_load(0);
        EXPECT_EQ(profile(0).profName, "profile0") << bytes.size();
        EXPECT_EQ(profile(0).profStat[Stat::carsDestroyed], 0) << bytes.size();
    }
}
