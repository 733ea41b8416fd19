// What players find, carry and dig up.
#include <gtest/gtest.h>

#include "combat/strike.h"
#include "combat/supply_box.h"
#include "economy/car_key.h"
#include "economy/cash_reward.h"
#include "economy/dig_spot.h"
#include "economy/hidden_pack.h"
#include "economy/item_box.h"
#include "economy/item_pickup.h"
#include "effects/lights.h"
#include "engine/input.h"
#include "engine/room.h"
#include "people/human_weapons.h"
#include "people/items.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "players/action_probe.h"
#include "players/drops.h"
#include "players/hud.h"
#include "players/hud_effects.h"
#include "players/profiles.h"
#include "vehicles/car.h"
#include "vehicles/crew.h"
#include "whole_game.h"
#include "world/game_speed.h"
#include "world/grid.h"
#include "world/objectives.h"

namespace {

using Pockets = std::vector<std::pair<ItemId, int>>;  // kind and number in each

// Each test runs in one shared field with default players and resources. Helpers put players on
// the line y = 500, fill their pockets and read them back. Game state sits behind global accessors
// such as players() and resources(), so whatever SetUp does not reset a test must reset itself.
class EconomyTest : public WholeGame {
protected:
    // Runs once for the whole suite; the room's id is kept in the static field, and SetUp enters
    // that same room before every test.
    static void SetUpTestSuite() {
        load_whole_game();
        field = add_room("field", {.width = 2000, .height = 2000});
    }
    void SetUp() override {
        random_fix(1);
        game_speed() = {};
        players() = {};
        resources() = {};
        // Only the 8 by 8 corner cells of the world grid are made dry, so that no water lies there
        // to disturb a test.
        for (int i = 0; i < 8; ++i)
            for (int j = 0; j < 8; ++j) world_grid().at(i, j).water = false;
        room_goto(field);
        steps(2);
    }
    void TearDown() override { world_grid().resize(150); }

    // Makes a player at y = 500 and enters him in players() under his slot before the three steps
    // run. It leaves players().count alone, so tests with several players set that first. The
    // reference holds only as long as the instance lives.
    static objHumanPlayer& player(int slot = 0, double x = 500) {
        auto& person = instance_create<objHumanPlayer>(x, 500);
        human_extract(person, human_load(slot));
        players()[slot].obj = person;
        hold_player(person.player);  // nobody at the controls
        steps(3);
        return person;
    }
    // Clears every slot first, then fills from slot 0 upwards. There is no bounds check, and the
    // tests never pass more than six. The chosen slot, itemCur, is not touched.
    static void fill(objHuman& person, const Pockets& pockets) {
        person.item = {};
        for (std::size_t i = 0; i < pockets.size(); ++i)
            person.item[i] = {pockets[i].first, pockets[i].second};
    }
    // Empty slots are skipped, so the result tells kinds, counts and their order, but not the slot
    // numbers.
    static Pockets pockets(const objHuman& person) {
        Pockets all;
        for (const ItemSlot& slot : person.item)
            if (slot.id != ItemId::none) all.emplace_back(slot.id, slot.count);
        return all;
    }

    static inline RoomId field;
};

}  // namespace

TEST_F(EconomyTest, PocketsPileUpAndCloseTheirGaps) {
    objHumanPlayer& person = player();
    constexpr ItemId grenade = ItemId::grenade, sonido = ItemId::sonido, vest = ItemId::vest,
                     shovel = ItemId::shovel;
    // slot is what add_item should return: the slot that took the things, or -1 when none could. A
    // gain is never split: 8 grenades and 2 make one pile of 10, but 8 and 3 leave the 8 alone and
    // open a second pile of 3. Vests do not pile at all.
    const struct {
        Pockets before;
        ItemId id;
        int count, slot;
        Pockets after;
    } cases[] = {
        {{}, sonido, 3, 0, {{sonido, 3}}},
        {{{grenade, 8}}, grenade, 2, 0, {{grenade, 10}}},
        {{{grenade, 8}}, grenade, 3, 1, {{grenade, 8}, {grenade, 3}}},
        {{{sonido, 9}, {sonido, 2}}, sonido, 3, 1, {{sonido, 9}, {sonido, 5}}},
        {{{vest, 1}}, vest, 1, 1, {{vest, 1}, {vest, 1}}},
        {Pockets(6, {vest, 1}), grenade, 1, -1, Pockets(6, {vest, 1})},
    };
    for (const auto& [before, id, count, slot, after] : cases) {
        fill(person, before);
        EXPECT_EQ(add_item(person, id, count), slot);
        EXPECT_EQ(pockets(person), after);
    }
    // The shovel in slot 1 is used up, so the vest moves from slot 2 to 1. A choice of 0 stays, a
    // choice of 2 follows the vest to 1, and a choice of the shovel itself ends on slot 2, which
    // is now empty.
    for (const auto& [chosen, later] : {std::pair{0, 0}, {1, 2}, {2, 1}}) {
        fill(person, {{grenade, 5}, {shovel, 1}, {vest, 1}});
        person.itemCur = chosen;
        spend_item(person, 1);
        EXPECT_EQ(pockets(person), (Pockets{{grenade, 5}, {vest, 1}}));
        EXPECT_EQ(person.itemCur, later) << "what was chosen stays so, or is gone";
    }
    // When the last grenade of the chosen pile goes, the choice jumps to the other pile of the
    // same kind, in slot 0.
    fill(person, {{grenade, 10}, {shovel, 1}, {grenade, 1}});
    person.itemCur = 2;
    spend_item(person, 2);
    EXPECT_EQ(person.itemCur, 0) << "he has more of them";
    // The last of six full slots is the edge case: nothing lies behind it that could move down.
    fill(person, Pockets(6, {vest, 1}));
    spend_item(person, 5);
    EXPECT_EQ(pockets(person), Pockets(5, {vest, 1}));
}

TEST_F(EconomyTest, ThingsAreTakenByTouchAndChangedWhenPocketsAreFull) {
    objHumanPlayer& person = player();
    fill(person, {{ItemId::grenade, 5}});
    drop_item(person.position(), ItemId::grenade, 3);
    steps(2);
    EXPECT_EQ(pockets(person), (Pockets{{ItemId::grenade, 8}}));
    EXPECT_EQ(instance_number<objItemItem>(), 0);

    // Six shovels leave no room, and shovels do not match what is dropped, so touch alone takes
    // nothing. The count of 3 marks the chosen slot, to show later that the thing put down keeps
    // its number.
    fill(person, Pockets(6, {ItemId::shovel, 1}));
    person.itemCur = 2;
    person.item[2].count = 3;
    drop_item(person.position(), ItemId::sonido, 12);
    drop_item(person.position(), ItemId::grenade);
    steps(2);
    ASSERT_EQ(instance_number<objItemItem>(), 2);
    act_around(person);
    steps(2);
    EXPECT_EQ(person.item[2].id, ItemId::sonido);
    EXPECT_EQ(person.item[2].count, 12);
    // The order counts here: the grenade that was left lying comes first, then the shovel that was
    // put down in exchange.
    std::vector<ItemId> left;
    for (const objItemItem& thing : instances<objItemItem>()) {
        left.push_back(thing.getitem);
        EXPECT_EQ(thing.getam, thing.getitem == ItemId::shovel ? 3 : 1);
    }
    EXPECT_EQ(left, (std::vector<ItemId>{ItemId::grenade, ItemId::shovel})) << "one press changes one thing";
}

TEST_F(EconomyTest, ResourcesGoToWhoeverTouchesThemUpToTheMost) {
    auto& other = instance_create<objCivilian>(900, 500);
    drop<Resource::itmCash>(other.position());
    steps(3);
    EXPECT_EQ(instance_number<objItemCash>(), 1) << "not a player";

    // Slot 2 is used so that a gain booked to the first player by mistake would show.
    objHumanPlayer& person = player(2);
    Resources& has = resources();
    // 997 and 5 would make 1002, so cash must stop at 999. Tools are already at 999, so that
    // pickup has to stay on the ground.
    has[2][Resource::itmCash] = 997;
    has[2][Resource::itmTools] = 999;
    instance_create<objItemCash>(500, 500).getam = 5;
    drop<Resource::itmTools>(person.position());
    drop<Resource::itmWood>(person.position());
    drop<Resource::itmCells>(person.position());
    // Counted after the cell is dropped and before it is taken, so its light is still among them.
    const int lights = instance_number<objLight>();
    steps(3);
    EXPECT_EQ(has[2][Resource::itmCash], 999);
    EXPECT_EQ(has[2][Resource::itmTools], 999);
    EXPECT_EQ(instance_number<objItemTools>(), 1);
    EXPECT_EQ(has[2][Resource::itmWood], 11);
    EXPECT_EQ(has[2][Resource::itmCells], 1);
    // Wood starts at 10 for each player; only the one who touched it went up to 11.
    EXPECT_EQ(has[0][Resource::itmWood], 10);
    EXPECT_EQ(instance_number<objLight>(), lights - 1) << "the glow of the cell";
}

// A panel is painted only when something has changed.
TEST_F(EconomyTest, ThePanelShowsEachGainAndLoss) {
    objHumanPlayer& person = player();
    fill(person, {{ItemId::grenade, 5}, {ItemId::ammunition, 2}});
    person.wep = Weapon::pistol;
    // Calls contact directly, because the things are made 400 px away from the player. The change
    // is then in place without a step, and the panel can be asked at once.
    const auto touch = [&](auto& thing) { thing.contact(person); };
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"cash", [&] { touch(instance_create<objItemCash>(900, 500)); }},
        {"tools", [&] { touch(instance_create<objItemTools>(900, 500)); }},
        {"a cell", [&] { touch(instance_create<objItemCell>(900, 500)); }},
        {"a thing", [&] { add_item(person, ItemId::grenade, 1); }},
        {"a thing less", [&] { spend_item(person, 0); }},
        {"a hit", [&] { person.hurt(instance_create<GameObject>(480, 500)); }},
        {"a weapon less", [&] { hwep_unequip(person); }},
    };
    const auto painted = [] { return hud().next_to_paint() < 0; };
    for (const auto& [what, change] : changes) {
        // The call in the condition does the work: each one moves the painting on, until a
        // negative number says that nothing waits.
        while (!painted()) {
        }
        // A step without any change must leave the panel painted, or the check after the change
        // would prove nothing.
        steps(1);
        EXPECT_TRUE(painted()) << "before " << what;
        change();
        EXPECT_FALSE(painted()) << what;
    }
}

TEST_F(EconomyTest, OfSeveralPlayersTheRightOneIsMeant) {
    for (const int slot : {0, 1, 2}) {
        SCOPED_TRACE(slot);
        // Enters the field afresh for each slot. Profiles, wanted levels and panels are not part
        // of SetUp, so they are reset here by hand, and the count of players is set after SetUp
        // has cleared it.
        SetUp();
        prof_init();
        wanted() = {};
        hud() = {};
        players().count = 3;
        profile_of(slot).skills[0][static_cast<std::size_t>(Skill::toughSkin)] = SkillState::learned;
        objHumanPlayer* all[] = {&player(0, 400), &player(1, 800), &player(2, 1200)};
        objHumanPlayer& one = *all[slot];
        // The enemy stands straight below the player, while the shot comes from the left. An angle
        // of 270 is down, so the mark must follow the shooter and not the shot.
        auto& enemy = instance_create<objCivilian>(one.x, 900);
        human_extract(enemy, new_human(human_civi_farm));
        auto& shot = instance_create<GameObject>(one.x - 20, one.y);
        shot.dmg = 1;
        shot.shooter = enemy;
        strike(shot, one);
        ASSERT_EQ(instance_number<objHurtEf>(), 1);
        EXPECT_NEAR((*instances<objHurtEf>().begin()).image_angle, 270, 1) << "it points to the enemy";
        // The same shot now goes the other way, with enough damage to kill the civilian. The
        // shooter and the player number are both changed, so that the deed is booked to this slot.
        shot.shooter = one;
        shot.player = one.player;
        shot.dmg = 100;
        strike(shot, enemy);
        // Hurt panel, skill, wanted level and statistic must each belong to the one slot and leave
        // the other two untouched. The statistic is compared with a bool, so it has to be exactly
        // 1 or 0.
        for (const int other : {0, 1, 2}) {
            SCOPED_TRACE(other);
            const bool meant = other == slot;
            EXPECT_EQ(hud()[other].hudShake > 0, meant);
            EXPECT_EQ(all[other]->maxHp, meant ? 30 : 15);
            EXPECT_EQ(get_wanted(all[other]) >= 0, meant);
            EXPECT_EQ(wanted().of_player(other) != nullptr, meant);
            EXPECT_EQ(profile_of(other).profStat[Stat::civiliansWasted], meant);
        }
    }
    // Clears the wanted levels and the learned skill of the last round, which SetUp would carry
    // into later tests.
    wanted() = {};
    prof_init();
}

TEST_F(EconomyTest, EachOfTheLivingGetsTheWholeReward) {
    players().count = 3;
    player(0, 400);
    objHumanPlayer& walker = player(1, 800);
    // The count stays at 3 although the third player is gone, so the reward must look at who is
    // alive: two sprays, not three.
    instance_destroy(player(2, 1200));
    EXPECT_EQ(cash_reward(5, 1.5), 10);
    walker.y += 300;  // it goes after him
    ASSERT_EQ(instance_number<objSprayCash>(), 2);
    for (const objSprayCash& spray : instances<objSprayCash>()) EXPECT_EQ(spray.am, 10);
    // Allows 20 steps for each of the 10 in a spray, and 40 more for the way. Each player starts
    // with 20 cash and ends with 30, so the sum is not shared out.
    steps(10 * 20 + 40);
    EXPECT_EQ(instance_number<objSprayCash>(), 0);
    EXPECT_EQ(resources()[0][Resource::itmCash], 30);
    EXPECT_EQ(resources()[1][Resource::itmCash], 30);

    objCarPlain& car = instance_create<objCarPlain>(600, 500);
    // Both sit in the same car, slot 0 first. Each must still get the full 5, which takes them
    // from 30 to 35.
    for (const int slot : {0, 1}) take_seat(static_cast<objHuman&>(*get(players()[slot].obj)), car);
    EXPECT_EQ(cash_reward(5, 0), 5);
    steps(5 * 20 + 40);
    EXPECT_EQ(resources()[0][Resource::itmCash], 35);
    EXPECT_EQ(resources()[1][Resource::itmCash], 35) << "who rides along, too";
}

TEST_F(EconomyTest, KeysMakeOwnersAndNobodyHoldsTwo) {
    objHumanPlayer& person = player();
    auto &first = instance_create<objCarPlain>(1000, 1000),
         &second = instance_create<objCarPlain>(1000, 1400);
    // The key is put straight into his pocket, so that picking up the second one has to be an
    // exchange.
    person.carKey = first;
    drop_car_key(person.position(), second);
    steps(2);
    EXPECT_EQ(person.carKey, Ref<GameObject>(first)) << "only with the action key";
    act_around(person);
    // The swap has three results: he holds the second key, he owns the second car, and the first
    // key lies on the ground, still tied to its own car.
    steps(3);
    EXPECT_EQ(person.carKey, Ref<GameObject>(second));
    EXPECT_EQ(second.carOwner, Ref<objHuman>(person));
    ASSERT_EQ(instance_number<objItemCarKey>(), 1);
    EXPECT_EQ((*instances<objItemCarKey>().begin()).car, Ref<GameObject>(first));

    // With its car gone, the key on the ground is worth nothing: it vanishes, and he keeps the one
    // he has.
    instance_destroy(first);
    act_around(person);
    steps(2);
    EXPECT_EQ(person.carKey, Ref<GameObject>(second));
    EXPECT_EQ(instance_number<objItemCarKey>(), 0);
}

TEST_F(EconomyTest, AShovelBringsUpWhatIsBuried) {
    Objectives& found = objectives();
    // Two dig areas are listed and the spot has clearId 1, so the test can tell that entry 1 is
    // marked and entry 0 is not. The lists are set before count() runs.
    found = {};
    found.totDig = {{}, {}};
    found.count();
    objHumanPlayer& person = player();
    auto& spot = instance_create<objDigSpot>(500, 460);
    spot.digGet = objDigSpot::Buried::treasure;
    spot.clearId = 1;
    // One press of the action key, then time for the work; 70 steps are enough for one blow.
    const auto dig = [&](int length) {
        act_around(person);
        steps(length);
    };
    fill(person, {});
    dig(70);
    EXPECT_EQ(spot.image_index, 0) << "without a shovel";
    fill(person, {{ItemId::grenade, 1}, {ItemId::shovel, 1}});
    dig(20);
    // He is hit 20 steps in, before the first blow lands. The dig must break off and must not
    // leave him frozen.
    person.reeling = 2;
    steps(60);
    EXPECT_EQ(spot.image_index, 0) << "a hit ends it";
    EXPECT_FALSE(person.frozen());
    person.canAim = person.canMove = false;
    // The key is held through the whole dig, so he stops after the first blow and image_index goes
    // from 0 to 1. It is let go again before the dig that is meant to finish.
    input_key('D', true);
    dig(70);
    EXPECT_EQ(spot.image_index, 1) << "who wants to walk on stops after one blow";
    EXPECT_FALSE(person.frozen());
    input_key('D', false);
    EXPECT_EQ(found.totOb[Objectives::dig_areas].done, 0);
    dig(150);
    EXPECT_EQ(found.totOb[Objectives::dig_areas].done, 1);
    EXPECT_TRUE(found.totDig[1].done);
    EXPECT_FALSE(found.totDig[0].done);
    ASSERT_EQ(instance_number<objItemBox>(), 1);
    // Nobody presses the action key for this box, unlike the crates in the later tests.
    steps(80);
    EXPECT_TRUE((*instances<objItemBox>().begin()).item.empty()) << "it springs open by itself";
}

TEST_F(EconomyTest, AShovelBringsUpWhateverItsKeyNames) {
    objHumanPlayer& person = player();
    fill(person, {{ItemId::shovel, 1}});
    // The reach lies between 60 and 74 px. He faces left while the earth is on his right, so only
    // the distance may decide. What the key names and what the shovel does must agree on both
    // sides of that limit.
    for (const int way : {20, 60, 74}) {
        person.aimDir = 180;
        // Held as a Ref, because a finished dig destroys the spot and the test still has to ask
        // whether it lives.
        const Ref<objDigSpot> earth = instance_create<objDigSpot>(person.x + way, person.y);
        const bool is_named = answer_around(person).deed == "Dig";
        EXPECT_EQ(is_named, way < 70);
        use_item(person, ItemId::shovel, ItemUse::pressed);
        steps(220);
        EXPECT_EQ(instance_alive(earth), !is_named) << way << " px away, behind him";
        // Removes earth that was out of reach.
        instance_destroy(get(earth));
    }
}

TEST_F(EconomyTest, WhatWasBuriedComesUp) {
    using Buried = objDigSpot::Buried;
    // The boxes of earlier rounds stay in the room, but every round counts a different type, so 1
    // is right each time.
    for (const auto& [buried, box] : {std::pair{Buried::ammo, type_of<objAmmoBox>()},
                                      {Buried::weapon, type_of<objWepBox>()},
                                      {Buried::treasure, type_of<objItemBox>()}}) {
        auto& spot = instance_create<objDigSpot>(500, 460);
        spot.digGet = buried;
        // The plain reference is no good after the last blow, so the loop asks the Ref before each
        // call of dig().
        const Ref<objDigSpot> earth = spot;
        while (instance_alive(earth)) spot.dig();
        EXPECT_EQ(instance_number(box), 1) << object_get_name(box);
    }
}

TEST_F(EconomyTest, ACageLeavesTheMapOnceItsCrateIsEmpty) {
    Objectives& found = objectives();
    found = {};
    found.totPrison = {{}, {}};
    auto& box = instance_create<objItemBox>(500, 460);
    box.clearId = 1;
    box.item = {ItemId::grenade, ItemId::vest};
    objHumanPlayer& person = player();
    // With no pockets he can pick nothing up, so both things stay on the ground to be counted.
    person.maxItems = 0;
    steps(60);
    // Sixty steps beside the closed crate must not mark the cage; only opening it does.
    EXPECT_FALSE(found.totPrison[1].done);
    act_around(person);
    steps(100);
    EXPECT_EQ(instance_number<objItemItem>(), 2);
    for (const objItemItem& thing : instances<objItemItem>())
        EXPECT_EQ(thing.getam, thing.getitem == ItemId::grenade ? 3 : 1);
    EXPECT_TRUE(found.totPrison[1].done);
    EXPECT_FALSE(found.totPrison[0].done);
    EXPECT_EQ(found.cages().tally(), "1 of 2");
    EXPECT_TRUE(box.item.empty()) << "or its lock would stay on the small map";
}

TEST_F(EconomyTest, ACrateThrowsItsThingsToWhoOpensIt) {
    // The player always stands below the crate, so at every angle the vest has to fly towards him
    // and not towards the crate's own front.
    for (const double turned : {0, 90, 180, 270}) {
        auto& box = instance_create<objItemBox>(500, 460);
        box.image_angle = turned;
        box.item = {ItemId::vest};
        objHumanPlayer& person = player();
        fill(person, {});
        act_around(person);
        steps(100);
        EXPECT_TRUE(box.is_empty());
        EXPECT_GE(find_item(person, ItemId::vest), 0) << turned;
        // Crate and player both go, so that the next round's action key finds only its own crate.
        instance_destroy(box);
        instance_destroy(person);
    }
}

TEST_F(EconomyTest, HiddenPackagesMakeRoomForCarsAndCountWhenFound) {
    Objectives& found = objectives();
    found = {};
    found.totHiddenPack = {{}, {}};
    found.count();
    auto& car = instance_create<objCarPlain>(1000, 1000);
    auto& pack = instance_create<objHiddenPack>(1000, 1000);
    pack.clearId = 0;
    // Car and pack start on the same spot. After five steps they must be apart, and a car without
    // a player must not count as a find.
    steps(5);
    EXPECT_FALSE(pack.place_meeting(pack.x, pack.y, car));
    EXPECT_EQ(found.totOb[Objectives::hidden_packages].done, 0);
    // Uses the pack's present position, since it may have moved away from the first car.
    instance_create<objCarPlain>(pack.x, pack.y).player = 1;
    steps(1);
    EXPECT_FALSE(instance_alive(pack)) << "players take it while they drive";
    EXPECT_TRUE(found.totHiddenPack[0].done);

    // The pack is laid first; the three steps inside player() are enough for him to take it on
    // foot.
    instance_create<objHiddenPack>(500, 500).clearId = 1;
    player();
    EXPECT_EQ(instance_number<objHiddenPack>(), 0);
    EXPECT_EQ(found.totOb[Objectives::hidden_packages].done, 2);
}
