// Saving a level and going on in it; and files that are not what they should be.
#include <gtest/gtest.h>

#include <array>
#include <cstring>
#include <map>
#include <nlohmann/json.hpp>

#include "broken_disk.h"
#include "economy/event_trigger.h"
#include "effects/text_boxes.h"
#include "enemies/syndi_wall.h"
#include "enemies/turret.h"
#include "engine/activation.h"
#include "engine/input.h"
#include "engine/json.h"
#include "engine/room.h"
#include "environment/building.h"
#include "making/level_file.h"
#include "making/level_save.h"
#include "people/items.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "players/resources.h"
#include "quests/quests.h"
#include "ship/ship.h"
#include "test_folder.h"
#include "vehicles/car.h"
#include "vehicles/heli.h"
#include "whole_game.h"
#include "world/game_flow.h"
#include "world/game_speed.h"
#include "world/generation.h"
#include "world/objectives.h"

namespace {

// Loads the game once for the whole suite and gives each test a newly started world with a player
// in it. The helpers describe the world in forms that can be compared, so a test takes them before
// saving and again when the game goes on.
class LevelSaveTest : public WholeGame {
protected:
    static void SetUpTestSuite() {
        load_whole_game();
        data_folder_set((test_folder() / "levels").string());
    }
    void SetUp() override {
        input_reset();
        game_speed() = {};
        // The random numbers and the seed have to be fixed before start_game. The wanted seed
        // holds for this one start: TheSameWorldGoesOn starts a game again without setting it and
        // expects other roads.
        random_fix(4);
        session().lvSeedWanted = 3;
        choose_players({keyboard_and_mouse});
        start_game("world");
        game_step();
        // A player must exist before a test begins, as tests use the nearest one without asking
        // whether there is one.
        until([] { return game_flow().spawned && instance_number<objHumanPlayer>() > 0; });
    }
    // Plays until the condition holds, for 5000 steps at most, and takes no step if it holds
    // already. It accepts plain function pointers, so its lambdas cannot capture anything. A
    // failed ASSERT leaves just this helper, and the test that called it runs on.
    static void until(bool (*done)()) {
        for (int left = 5000; !done() && left > 0; --left) game_step();
        ASSERT_TRUE(done());
    }
    // One step with the key down and one with it up, so that the next call counts as a new press.
    static void press_save() {
        input_key('P', true);
        game_step();
        input_key('P', false);
        game_step();
    }
    // Returns as soon as the level is ready, which is before the players are back. A test that
    // needs one has to wait for it.
    static void save_and_go_on() {
        press_save();
        until([] { return game_flow().ready; });
    }
    // Each cell of them, and where it leads.
    static std::vector<std::array<int, 4>> roads() {
        const WorldGrid& grid = world_grid();
        std::vector<std::array<int, 4>> all;
        for (const CellIndex at : grid.road)
            all.push_back({at.i, at.j, grid.at(at.i, at.j).roadH, grid.at(at.i, at.j).roadV});
        return all;
    }
    // By type, asleep or not.
    static std::map<std::string_view, int> all_things() {
        std::map<std::string_view, int> count;
        instance_activate_all();  // no question finds owners who sleep
        for (const objAllPar& thing : instances_all<objAllPar>()) {
            const auto* car = as<objVehiclePar>(&thing);
            // Asks for an owner just when the vehicle is parked. If he no longer exists, get gives
            // null and the vehicle counts like any other thing.
            const objHuman* owner = car && car->parked ? get(car->carOwner) : nullptr;
            const bool of_quest = owner && owner->quest != QuestKind::none;  // another one waits then
            if (thing.typeObj != TypeObj::human && !of_quest) ++count[thing.object_name()];
        }
        return count;
    }
    // What nothing moves, as it looks.
    static std::vector<std::string> scenery() {
        // One line of text for each fixed thing, with its type, sprite, colour, place, size and
        // turn. Things that differ in nothing give equal lines, and these are kept, so their
        // number is compared as well.
        std::vector<std::string> all;
        for (const objAllPar& thing : instances_all<objAllPar>()) {
            if (thing.typePar != TypePar::fixed || thing.vis) continue;
            const Color colour = is<objSyndiWall>(thing) ? c_red : thing.image_blend;  // gates blink
            std::string looks = std::string(thing.object_name()) + " " +
                                std::to_string(thing.sprite_index.index) + " " +
                                std::to_string(colour.packed());
            // The frame is rounded down, so a picture between two frames, say 2.7, counts as frame
            // 2. The values are written as floats because the file keeps numbers in 4 bytes: a
            // double that went through it comes back rounded and would not equal the one before.
            for (const double value : {thing.x, thing.y, std::floor(thing.image_index), thing.image_xscale,
                                       thing.image_yscale, thing.image_angle, thing.image_alpha})
                looks += " " + std::to_string(static_cast<float>(value));
            all.push_back(looks);
        }
        // The order in which things are found may change when the world is built again.
        // set_symmetric_difference in changes_since also needs both of its lists sorted.
        std::ranges::sort(all);
        return all;
    }
    // The lines found on one side only. A thing that has changed shows up twice, as it was and as
    // it is now, and an empty list means that nothing has.
    static std::vector<std::string> changes_since(const std::vector<std::string>& before) {
        std::vector<std::string> all;
        std::ranges::set_symmetric_difference(before, scenery(), std::back_inserter(all));
        return all;
    }
};

}  // namespace

// Brings the world into a state with much to keep and something to give up, then saves. Damage,
// money, quests, objectives and links between things must come back as they were. Drivers, pilots,
// flight and the player himself must not.
TEST_F(LevelSaveTest, TheSameWorldGoesOn) {
    objBuild* house = nullptr;
    // The first house with more than three layers. The world of the fixed seed must have one, as
    // the pointer is used right after.
    for (objBuild& one : instances_all<objBuild>())
        if (!house && one.layers > 3) house = &one;
    // Things are held by Ref from here on and not by pointer, since the world is built anew when
    // the game goes on. The same Refs must find their things afterwards.
    const Ref<objBuild> damaged = house;
    house->hp -= 1;
    const double hp = house->hp;
    const Ref<objEventTrigger> shop = *instances_all<objEventTrigger>().begin();
    // The building that the shop belongs to. That a link from one thing to another survives is a
    // check of its own, apart from both things being there.
    const Ref<GameObject> inside = get_alive(shop)->building;

    objHumanPlayer& player = *instance_nearest<objHumanPlayer>(0, 0);
    const CellIndex street = world_grid().mainPath[3];  // where he drives over nothing
    auto& car =
        static_cast<objVehiclePar&>(put_vehicle(car_lux, {cell_pos(street.i), cell_pos(street.j)}, 0));
    // Seats the player in the car: his record goes into it, the car learns who drives, his own
    // body disappears and the player's obj becomes the car. The record has to be taken while the
    // body still exists.
    car.human.push_back({.record = human_compress(player)});
    car.player = 0;
    instance_destroy(player);
    players()[0].obj = car;
    const Ref<objVehiclePar> driven = car;

    auto& ship = instance_create<objShip>(player.x, player.y - 900);
    ship.human.push_back({.record = human_load(0)});
    ship.active = true;
    const Ref<objShip> flown = ship;
    auto& hovering = static_cast<objHeli&>(put_vehicle(heli_normo, player.position() + Vec2{0, 900}, 0));
    // Lifts it off the ground, so that there is a flight for the save to end.
    hovering.z = 20;
    const Ref<objHeli> heli = hovering;

    resources()[0][Resource::itmCash] = 345;
    quests().level[QuestKind::taxi] = 1.5;
    objectives().totDig[0].done = true;
    // Taken after the car, the ship and the helicopter were added, so these belong to what has to
    // come back.
    const auto things = all_things();
    const auto looks = scenery();
    const auto cells = roads();
    const int seed = session().lvSeed;

    save_and_go_on();
    EXPECT_EQ(all_things(), things);
    EXPECT_EQ(changes_since(looks), std::vector<std::string>());
    EXPECT_EQ(roads(), cells);
    EXPECT_EQ(session().lvSeed, seed);
    EXPECT_EQ(resources()[0][Resource::itmCash], 345);
    EXPECT_EQ(quests().level[QuestKind::taxi], 1.5);
    EXPECT_TRUE(objectives().totDig[0].done);
    EXPECT_EQ(instance_number<objHumanPlayer>(), 0) << "players come back afresh";
    ASSERT_TRUE(get_alive(driven));
    EXPECT_TRUE(get_alive(driven)->human.empty());
    ASSERT_TRUE(get_alive(flown));
    EXPECT_FALSE(get_alive(flown)->active);
    ASSERT_TRUE(get_alive(heli));
    EXPECT_FALSE(get_alive(heli)->is_flying()) << "nobody could reach it up there";
    ASSERT_TRUE(get_alive(damaged));
    EXPECT_EQ(get_alive(damaged)->hp, hp);
    EXPECT_TRUE(get_alive(shop) && get_alive(shop)->building == inside);

    // The second save waits until the player is there again. It shows that a world which came from
    // a save can be saved in turn without losing its roads.
    until([] { return instance_number<objHumanPlayer>() > 0; });
    save_and_go_on();  // again and again
    EXPECT_EQ(roads(), cells);
    start_game("world");
    game_step();
    until([] { return game_flow().ready; });
    EXPECT_NE(roads(), cells) << "a new game has a new world";
}

namespace {

// Reads the file as other programs do, who know nothing but its layout: numbers of 4 bytes, and texts that
// end with a zero byte.
class LevelFile {
public:
    // Needs the file to be there, as the result of file_load is used unasked. The test makes sure
    // of that by asserting save_all first.
    explicit LevelFile(const char* name) : bytes(*file_load(name)) {}

    // Either a number or a text. The other half keeps its default, so reading the wrong one gives
    // 0 or an empty text and not an error.
    struct Value {
        double number = 0;
        std::string text;
    };
    using Record = std::vector<Value>;

    // Its kinds of values in their order: # a number, T a text.
    Record read(std::string_view layout) {
        Record record;
        for (const char kind : layout) record.push_back(kind == '#' ? Value{number(), ""} : Value{0, text()});
        return record;
    }
    // The count is a double because it usually comes from the file itself, where all numbers are
    // floats. Zero gives an empty list.
    std::vector<Record> read_all(double count, std::string_view layout) {
        std::vector<Record> all;
        while (count-- > 0) all.push_back(read(layout));
        return all;
    }
    // Anything in the world.
    Record entity() {
        // The first 11 values are common to all, and the last of them is the number of layers. The
        // layers are read just to get past them and are not kept. Two texts follow at 11 and 12,
        // and the first decides how much comes after: 6 values for a vehicle, 4 for a human, none
        // otherwise. That makes 11 + 2 + 6 = 19, 17 or 13 values in all.
        Record one = read("##TT#######");
        read_all(one.back().number, "######");  // its layers
        const Record kind = read("TT");
        one.insert(one.end(), kind.begin(), kind.end());
        const Record tail = read(kind[0].text == "human"     ? "T###"
                                 : kind[0].text == "vehicle" ? "T#####"
                                                             : "");
        one.insert(one.end(), tail.begin(), tail.end());
        return one;
    }
    double number() {
        float value = 0;
        // Asking for the last of the four bytes with at() throws if the file ends too early. Going
        // back 3 from it gives the first one: at position 8, byte 11 is checked and bytes 8 to 11
        // are copied.
        std::memcpy(&value, &bytes.at(at + 3) - 3, 4);
        at += 4;
        return value;
    }
    bool at_end() const { return at == bytes.size(); }

private:
    std::string text() {
        const std::size_t start = at, end = bytes.find('\0', at);
        // Goes on behind the zero byte, which is not part of the text. For two letters at position
        // 5 the zero is at 7 and the next value starts at 8.
        at = end + 1;
        return bytes.substr(start, end - start);
    }
    const std::string bytes;
    // The next byte to read. Reading only moves it forward, so values must be asked for in the
    // order of the file, also those that nobody needs.
    std::size_t at = 0;
};

}  // namespace

TEST_F(LevelSaveTest, OtherProgramsCanReadTheFile) {
    // The car, the officer and the turret are put at one and the same point, by which they are
    // found again among all the things in the file.
    const Vec2 at = start_point();
    auto& car = static_cast<objVehiclePar&>(put_vehicle(car_lux, at, 0));
    car.image_blend = 0x123456;
    auto& officer = instance_create<objGov>(at.x, at.y);
    HumanRecord record = new_human(human_enfo);
    // Values that can be told apart, to see afterwards that each arrives at its own place in the
    // list.
    record.hp = 3.5;
    record.maxHp = 17;
    record.quest = QuestKind::none;
    record.item[1] = {ItemId::vest, 2};
    human_extract(officer, record);
    instance_create<objSyndiTurr>(at.x, at.y);
    // The test calls save_all itself instead of pressing the key, so it has to wake everything
    // first. The other tests that call it do the same.
    instance_activate_all();
    ASSERT_TRUE(save_all());

    LevelFile file(saved_level);
    std::map<std::string, LevelFile::Record> found;
    const double entities = file.number();
    EXPECT_EQ(file.number(), generation().waterCol.packed());
    // Rounded to a float like the number in the file, or the two could differ in their last
    // digits.
    EXPECT_EQ(file.number(), static_cast<float>(generation().waterA));
    for (int i = 0; i < entities; ++i) {
        const LevelFile::Record one = file.entity();
        // Compared exactly, which works as long as the numbers of the start point pass through a 4
        // byte float unchanged.
        if (one[0].number == at.x && one[1].number == at.y) found[one[2].text] = one;
    }
    const LevelFile::Record &lux = found["objCarPlain"], &person = found["objGov"];
    ASSERT_EQ(lux.size(), 19u);
    EXPECT_EQ(lux[11].text, "vehicle");
    EXPECT_EQ(lux[13].text, "car_lux");
    // The colour is written twice, among the values common to all things and again among those of
    // a vehicle. As a number it is 1193046, below 2 to the power of 24, so a float holds it
    // exactly.
    EXPECT_EQ(lux[8].number, 0x123456);
    EXPECT_EQ(lux[15].number, 0x123456);
    ASSERT_EQ(person.size(), 17u);
    // A person's record is one text, a JSON list whose places have fixed meanings. Health is at 0,
    // the ten item slots at 32, each as a pair of kind and count, and the greatest health at 34.
    const Json values = json_parse(person[13].text);
    ASSERT_EQ(values.size(), 35u);
    EXPECT_EQ(values[0], 3.5);
    EXPECT_EQ(values[1], static_cast<int>(record.wep));
    EXPECT_EQ(values[4], -1);
    EXPECT_EQ(values[21], -4);
    EXPECT_EQ(values[24], "");
    EXPECT_EQ(values[32].size(), 10u);
    EXPECT_EQ(values[32][1], Json({static_cast<int>(ItemId::vest), 2}));
    EXPECT_EQ(values[34], 17);
    ASSERT_EQ(found["objSyndiTurr"].size(), 13u);
    EXPECT_EQ(found["objSyndiTurr"][11].text, "Vehicle") << "with a capital: no car follows";

    file.read_all(file.number(), "##TT########");  // shores
    const WorldGrid& grid = world_grid();
    ASSERT_EQ(file.number(), grid.gridSz);
    for (int j = 0; j < grid.gridSz; ++j)
        for (int i = 0; i < grid.gridSz; ++i) {
            // Each cell has 32 values, row by row, with i running fastest. Just some are compared,
            // but the layout must name all of them, or the next cell would start at the wrong
            // byte. ASSERT stops at the first cell that is wrong, as nothing after it could be
            // trusted to be in its place.
            const LevelFile::Record one = file.read("#T########TT#####T##############");
            const Cell& cell = grid.at(i, j);
            ASSERT_TRUE(one[0].number == cell.block && (one[1].text == "syndi") == cell.syndi &&
                        one[11].text == cell.biome->name && one[14].number == cell.roadV &&
                        one[21].number == cell.col.packed() && one[23].number == cell.no &&
                        one[31].number == cell.myArea)
                << i << ' ' << j;
        }
    double marks = 0;
    // The counts of all 400 patches come first and the marks themselves follow in one run, so
    // their numbers are added up. Counts of 2, 0 and 3 would mean 5 marks of nine numbers each.
    for (const LevelFile::Record& patch : file.read_all(400, "#")) marks += patch[0].number;
    file.read_all(marks, "#########");
    EXPECT_EQ(file.read_all(file.number(), "##").size(), grid.area.size());
    EXPECT_EQ(file.read_all(file.number(), "##").size(), grid.mainArea.size());
    EXPECT_EQ(file.read_all(file.number(), "###").size(), grid.mainPath.size());
    EXPECT_EQ(file.read_all(file.number(), "###").size(), grid.sidePath.size());
    const auto road = file.read_all(file.number(), "##");
    ASSERT_EQ(road.size(), grid.road.size());
    // The last entry shows that the list was written in its own order and to its end.
    EXPECT_EQ(road.back()[1].number, grid.road.back().j);
    const auto areas = file.read_all(file.number(), "#T####");
    ASSERT_EQ(areas.size(), generation().areaInfo.size());
    for (std::size_t i = 0; i < areas.size(); ++i) {
        EXPECT_EQ(areas[i][1].text, generation().areaInfo[i].name);
        EXPECT_EQ(areas[i][3].number, generation().areaInfo[i].police);
    }
    // No byte is left over, so the layouts used above describe the file completely.
    EXPECT_TRUE(file.at_end());
}

// As another run of the program finds it: nothing but the file.
TEST_F(LevelSaveTest, AFileAloneBringsTheWorldBack) {
    const auto things = all_things();
    const auto looks = scenery();
    const auto cells = roads();
    instance_activate_all();
    ASSERT_TRUE(save_all());
    // Takes away the world that is kept in memory after a save. With it the game would go on from
    // there, and the file would not be tried at all.
    room_throw_away_packed();
    session().loadLv = saved_level;
    session().emptyStreets = true;  // new traffic is not from the file
    room_restart();
    game_step();
    until([] { return game_flow().ready; });
    EXPECT_EQ(roads(), cells);
    auto now = all_things();
    // Eggs and vines may come back in other numbers. Asking for a type that is missing adds it
    // with a count of 0, so if the map is larger afterwards, a type has appeared that was not
    // there before.
    for (const auto& [type, count] : things)
        EXPECT_TRUE(now[type] == count || type == "objEgg" || type == "objVisPearlVine") << type;
    EXPECT_EQ(now.size(), things.size()) << "and nothing else";
    EXPECT_EQ(changes_since(looks), std::vector<std::string>());
    // SetUp does not set this back, so the test does.
    session().emptyStreets = false;
    EXPECT_EQ(instance_number<objHumanPlayer>(), 0);
    until([] { return instance_number<objHumanPlayer>() > 0; });
}

TEST_F(LevelSaveTest, WhatCantBeReadBringsANewWorld) {
    instance_activate_all();
    ASSERT_TRUE(save_all());
    const std::string sound = *file_load(saved_level);
    // The whole file has to be accepted first. Otherwise the refusals below could have any cause.
    ASSERT_TRUE(level_from_bytes(sound));
    EXPECT_FALSE(level_from_bytes(sound + '\0')) << "longer";
    EXPECT_FALSE(level_from_bytes(std::string(sound.size(), '\xff')));
    // From an empty file to one that lacks just its last thousandth.
    for (const double share : {0.0, 0.001, 0.5, 0.999})
        EXPECT_FALSE(level_from_bytes(sound.substr(0, static_cast<std::size_t>(sound.size() * share))))
            << share;
    for (int i = 0; i < 40; ++i) {  // any answer will do, but there must be one
        std::string damaged = sound;
        // Changes up to three bytes at random places. The result may still be a level that can be
        // read, so it is not checked. What counts is that the call comes back.
        for (int byte = 0; byte < 3; ++byte)
            damaged[static_cast<std::size_t>(irandom(static_cast<int>(sound.size()) - 1))] =
                static_cast<char>(irandom(255));
        level_from_bytes(damaged);
    }

    ASSERT_TRUE(file_save(saved_level, sound.substr(0, 1000)));
    const auto cells = roads();
    // Asks for the saved file and restarts the room. The first call still finds the world kept
    // from the save. The second has nothing left but the file, which ends after 1000 bytes, and a
    // new world is made.
    const auto go_on = [] {
        session().loadLv = saved_level;
        room_restart();
        game_step();
        until([] { return game_flow().ready; });
    };
    go_on();
    EXPECT_EQ(roads(), cells) << "who has just saved goes on, whatever became of the file";
    go_on();
    EXPECT_NE(roads(), cells);
    // Other roads alone could also mean no roads, so the new world must have a good number of
    // them.
    EXPECT_GT(world_grid().road.size(), 100u);
    until([] { return instance_number<objHumanPlayer>() > 0; });
}

// Cut short at each call once.
TEST_F(LevelSaveTest, PlayGoesOnWhenNothingCanBeWritten) {
    instance_activate_all();
    ASSERT_TRUE(save_all());
    const std::string before = *file_load(saved_level);
    // Another world than the one in the file. Thus a save that succeeds in the end must change the
    // file, which the last line relies on.
    start_game("world");
    game_step();
    until([] { return game_flow().spawned && instance_number<objHumanPlayer>() > 0; });
    session().emptyStreets = true;  // cars come and go
    for (objCarParent& car : instances<objCarParent>()) instance_destroy(car);

    int failures = 0;
    // Each round lets a later call fail, the first one in round one, the second in round two. The
    // loop ends when the save goes through without an accident. The things are counted again
    // before each attempt, as play moves on in between.
    for (auto things = all_things(); with_accident(
             failures + 1, [] { return false; }, press_save);
         things = all_things()) {
        ++failures;
        EXPECT_TRUE(game_flow().spawned);
        EXPECT_EQ(instance_number<objHumanPlayer>(), 1);
        EXPECT_EQ(all_things(), things);
        EXPECT_EQ(text_boxes().stext.back().text, "SAVE FAILED");
        // Whatever call failed, the file of the last good save must be whole. The comparison
        // stands inside ASSERT_TRUE so that a failure does not print both files.
        ASSERT_TRUE(file_load(saved_level) == before);
    }
    session().emptyStreets = false;
    // Shows that accidents did strike at many places of the save and that the loop did not end
    // after a few.
    EXPECT_GT(failures, 16);
    until([] { return game_flow().ready; });
    EXPECT_FALSE(file_load(saved_level) == before);
}
