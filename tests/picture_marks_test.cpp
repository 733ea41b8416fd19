// What the picture of the world shows players beside the world itself: marks, signs and words.
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <functional>
#include <set>
#include <vector>

#include "economy/construction/delivery.h"
#include "economy/construction/placement.h"
#include "economy/dig_spot.h"
#include "effects/draw_lists.h"
#include "effects/text_boxes.h"
#include "enemies/syndi.h"
#include "engine/input.h"
#include "environment/building.h"
#include "environment/plants.h"
#include "environment/tree.h"
#include "environment/wheat.h"
#include "people/corpse.h"
#include "people/items.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "picture/words.h"
#include "players/drops.h"
#include "quests/marks.h"
#include "quests/quests.h"
#include "readable.h"
#include "sprites/effects.h"
#include "sprites/environment.h"
#include "vehicles/kinds.h"
#include "vehicles/vehicle.h"
#include "world/day_clock.h"
#include "world/game_flow.h"
#include "world_picture.h"

using PictureMarks = WorldPicture;

// Counts bytes, not pixels: the four bytes of a pixel are compared one by one, so a pixel whose
// red, green and blue go from 100 to 140 adds three at a limit of 30. A difference equal to the
// limit doesn't count. The loop runs over the first picture, so the other must be at least as
// long; callers take both from the same area.
static int differing(const std::vector<unsigned char>& one, const std::vector<unsigned char>& other, int by) {
    int count = 0;
    for (std::size_t i = 0; i < one.size(); ++i) count += std::abs(one[i] - other[i]) > by;
    return count;
}

// A picture with them differs from one without, where they stand: by day and at midnight.
TEST_F(PictureMarks, WhatPlayersLookForStandsOut) {
    // Both are lengths on the screen, so the place in the world is away times the zoom. Neighbours
    // among the four things stand 250 * 1.41, about 353, apart, more than the 120 of a compared
    // part, so no part takes in the middle of the next one.
    constexpr int away = 250, half = 60;  // from the middle of the screen; of the parts that are compared
    const auto seen = [] {
        game_draw();
        return pixels_of(application_surface(), 0, 0, gui_width, gui_height);
    };
    const auto person = [](objHuman& one, const HumanRecord& record) -> Instance& {
        human_extract(one, record);
        return one;
    };
    const std::pair<const char*, std::function<Instance&(Vec2)>> things[] = {
        {"a player",
         [&](Vec2 at) -> Instance& {
             return person(instance_create<objHumanPlayer>(at.x, at.y), human_load(0));
         }},
        {"a police officer",
         [&](Vec2 at) -> Instance& {
             return person(instance_create<objGov>(at.x, at.y), new_human(human_popo));
         }},
        {"a car", [](Vec2 at) -> Instance& { return put_vehicle(car_popo, at, 0); }},
        {"cash", [](Vec2 at) -> Instance& { return instance_create<objItemCash>(at.x, at.y); }},
    };
    for (const int hour : {12, 0}) {
        // The hour is set before the picture without them is taken, and no step runs between the
        // two pictures. So both have the same light, and what differs comes from the things that
        // were put there.
        tod_set(hour);
        const auto without = seen();
        std::vector<Ref<Instance>> put;
        // The size is read before the new thing is added, so the four stand at 0, 90, 180 and 270
        // degrees. The loop below works out the same angles from the index and relies on this
        // order.
        for (const auto& [what, put_one] : things)
            put.push_back(put_one(camera()->position() +
                                  polar(away * camera()->zoom, 90.0 * static_cast<double>(put.size()))));
        const auto with = seen();
        for (int i = 0; i < static_cast<int>(put.size()); ++i) {
            const Vec2 middle = Vec2{gui_width / 2.0, gui_height / 2.0} + polar(away, 90 * i);
            int changed = 0;
            for (int y = static_cast<int>(middle.y) - half; y < middle.y + half; ++y)
                for (int x = static_cast<int>(middle.x) - half; x < middle.x + half; ++x) {
                    const auto at = static_cast<std::size_t>((y * gui_width + x) * 4);
                    // The sum is taken before the comparison, so a pixel adds one or nothing: one
                    // if its three colours together moved by more than 60. A part has 120 * 120 =
                    // 14400 pixels, of which more than 200 must change.
                    changed += std::abs(with[at] - without[at]) + std::abs(with[at + 1] - without[at + 1]) +
                                   std::abs(with[at + 2] - without[at + 2]) >
                               60;
                }
            EXPECT_GT(changed, 200) << things[i].first << " at " << hour;
            // Has to go before the next hour begins, or it would stand in that hour's picture
            // without them.
            instance_destroy(put[static_cast<std::size_t>(i)]);
        }
    }
}

// High up and small in its place, and its shadow where it will come down.
TEST_F(PictureMarks, WhatWasOrderedIsSeenOnItsWay) {
    begin_squares();
    // Two squares far enough apart to be judged alone: the thing in flight is looked for on square
    // 8, its shadow on square 15.
    const Vec2 seen = square(8), goal = square(15);
    // The empty argument carries the type, so that the lambda can be called for both kinds of
    // order without spelling out its template parameter.
    const auto show = [&]<class Order>(std::type_identity<Order>) {
        auto& order = instance_create<Order>(goal.x, goal.y);
        while (!order.in_flight() || order.image_alpha < 0.9) game_step();
        // The place where the order is shown and its goal are set independently of each other. In
        // this way one picture can hold the flying thing without the shadow, and another the
        // shadow without the thing.
        const auto picture = [&](Vec2 to, Vec2 at) {
            order.goal = to;
            order.show = at;
            return picture_of_squares();
        };
        // 9000 to the right of the goal lies far out of the picture. With both places there, the
        // first picture shows neither thing nor shadow and serves as the measure for the other
        // two.
        const Vec2 away = goal + Vec2{9000, 0};
        const auto none = picture(away, away), flies = picture(away, seen), falls = picture(goal, away);
        instance_destroy(order);
        EXPECT_GT(change(none, flies, 8).parts, 500) << object_get_name(type_of<Order>());
        // A shadow takes light away, so the change has to be negative; a bright mark of the same
        // strength on the goal would fail here.
        EXPECT_LT(change(none, falls, 15).light, -5000) << object_get_name(type_of<Order>());
    };
    show(std::type_identity<objOrderShipment>());
    show(std::type_identity<objOrderAirStrike>());
}

TEST_F(PictureMarks, CropsHideNoPlan) {
    GameObject& builder = *get(players()[0].obj);
    // Nine plants stand in a grid of three by three, 128 apart, around a place 300 below the
    // builder. The plan is then moved onto the middle one, so that there are crops on it and
    // around it.
    const Vec2 field = builder.position() + Vec2{0, 300};
    for (const int x : {-128, 0, 128})
        for (const int y : {-128, 0, 128}) instance_create<objWheat>(field.x + x, field.y + y);
    for (int i = 0; i < 3; ++i) game_step();  // they have grown
    // This fills the builder's constructing, which the next line reads. The plan is moved
    // afterwards by hand, and no step runs from then on that could move it back or choose its
    // colour anew.
    place_construction(builder, con_entry(0, 1));
    Instance& plan = *get(builder.acting().constructing);
    plan.x = field.x;
    plan.y = field.y;
    const auto picture = [&plan](Color colour) {
        plan.image_blend = colour;
        game_draw();
        return pixels_of(application_surface(), 0, 0, gui_width, gui_height);
    };
    const auto free = picture(c_aqua), taken = picture(c_red);
    int changed = 0;
    // Looks at the first byte of each pixel alone, its red: aqua has none and red has it in full,
    // so the plan's colour shows there most. Where crops covered the plan, both pictures would be
    // alike and nothing would be counted.
    for (std::size_t i = 0; i < free.size(); i += 4) changed += std::abs(free[i] - taken[i]) > 40;
    EXPECT_GT(changed, 5000) << "its colour tells whether it may stand there";
}

TEST_F(PictureMarks, NoCrownHidesWhoFightsAPlayer) {
    constexpr int away = 300, half = 40;  // in the picture
    const Vec2 there = camera()->position() + Vec2{away * camera()->zoom, 0};
    instance_create<objTreeTop>(there.x, there.y);
    auto& soldier = instance_create<objSyndi>(there.x, there.y);
    // The target is set after the twenty steps and just before drawing, so nothing the soldier
    // decides during the steps can replace it in the picture.
    const auto picture = [&](Ref<GameObject> target) {
        for (int i = 0; i < 20; ++i) game_step();
        soldier.target = target;
        game_draw();
        return pixels_of(application_surface(), gui_width / 2 + away - half, gui_height / 2 - half, 2 * half,
                         2 * half);
    };
    // All three are twenty steps apart. The first two differ merely by what moves of itself, such
    // as the crown, and this gives the measure of chance change that the third has to exceed.
    const auto at_peace = picture({}), sways = picture({}), fights = picture(players()[0].obj);
    // Three times the chance change plus 3000 bytes, of the 80 * 80 * 4 = 25600 in the part. If
    // 500 bytes change by themselves, more than 4500 have to change once he has a target.
    EXPECT_GT(differing(sways, fights, 30), 3 * differing(at_peace, sways, 30) + 3000);
}

// Around a person, one after the other.
TEST_F(PictureMarks, MarksTellPlayersWhereToLook) {
    constexpr int width = 640, height = 360, right = 80, half = 32;
    window_area_update(width, height, true);
    // The picture is 640 wide here, while zoom relates the world to the gui's width. So 80 pixels
    // are first turned into the gui's measure and then into the world's, and the person stands in
    // the middle of the compared part.
    const Vec2 there = camera()->position() + Vec2{right * gui_width / width * camera()->zoom, 0};
    const auto part = [] {
        game_draw();
        return pixels_of(application_surface(), width / 2 + right - half, height / 2 - half, 2 * half,
                         2 * half);
    };
    auto& one = instance_create<objCivilian>(there.x, there.y);
    human_extract(one, human_load(0));
    hold_player(0);
    game_step(), game_step();
    const Ref<GameObject> left = put_vehicle(car_adel, there + Vec2{0, 54}, 0);  // a sign stands above it
    // A copy, not a reference: the cases change players at will, and the loop puts this one back
    // after each of them.
    const Players usual = players();
    GameObject& me = *get(players()[0].obj);
    // Both goals are set to the same place, so that a case needn't know which of them its kind of
    // quest reads.
    const auto quest = [](QuestKind kind, Vec2 goal) {
        quests().curQuest = kind;
        quests().goal = quests().escortGoal = goal;
    };
    // The two race cases differ in the stage alone. Their checkpoints are the same, the person's
    // place and one 2000 to the right, and yet the pictures must not be the same.
    const auto race = [&](Race::Stage stage) {
        quests().curQuest = QuestKind::race;
        quests().race.stage = stage;
        quests().race.check = {there, there + Vec2{2000, 0}};
    };
    const auto friends = [&](int slot) {
        players().count = slot + 1;
        players()[slot].obj = one;
    };
    // A case merely sets state, and no step follows before the picture is taken. So a mark must be
    // drawn from that state at once. What a new case changes has to be undone at the end of the
    // loop below, unless it may stay in the pictures of the cases that follow.
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"a player is nearly dead", [&] { players()[0].obj = one, one.hp = one.maxHp * 0.3; }},
        {"a player aims at it", [&] { me.acting().lockOn = one; }},
        {"a passer-by whom a player has provoked", [&] { one.wepEquip = true, one.target = me; }},
        {"a friend", [&] { friends(1); }},
        {"another friend", [&] { friends(2); }},
        {"a friend who holds a player back",
         [&] {
             friends(1), players()[0].waits = {one, 30, false};
         }},
        {"who hides",
         [&] {
             draw_lists().hidden.push_back({there.x, there.y, c_lime});
         }},
        {"who asks for something",
         [&] {
             one.quest = QuestKind::lostItem;
             // Has to come first, since it fills myQuest, which the next line makes fully visible
             // by hand, as no step runs here.
             put_quest_icon(one);
             get(one.myQuest)->image_alpha = 1;
         }},
        {"whose wish is told just now",
         [&] {
             one.quest = QuestKind::lostItem;
             // The same sign as in the case before, so that the person who is named as giver of
             // the quest must make the difference between the two pictures.
             put_quest_icon(one);
             get(one.myQuest)->image_alpha = 1;
             quests().questGiver = one;
         }},
        {"who swims", [&] { draw_lists().swimmer.emplace_back(one); }},
        {"a car that he has left", [&] { players()[0].car = left; }},
        {"a car that stays shut", [&] { get(left)->crew()->doorsLocked = true; }},
        {"a taxi's goal", [&] { quest(QuestKind::taxi, there); }},
        {"an escort's goal", [&] { quest(QuestKind::escort, there); }},
        {"a race begins there", [&] { race(Race::Stage::gathering); }},
        {"a race leads past it", [&] { race(Race::Stage::running); }},
        {"somebody has lost something",
         [&] {
             quests().curQuest = QuestKind::lostItem;
             quests().questGiver = one;
         }},
        {"an arrow leads to a goal", [] { quests().arrow.alpha = 1; }},
        {"a player who stands beside it aims there",
         [&] {
             // Steps out of the way, so that the mark is seen where the aim goes and not on the
             // person. Neither this move nor aimA is undone by the loop, so this case has to stay
             // the last one; in a later one nobody would stand in the middle of the part.
             one.x -= 130;
             players()[0].obj = one;
             input_mouse_move(gui_width - 10, gui_height / 2);
             one.acting().aimA = 1;
         }},
    };
    part();
    std::set<std::vector<unsigned char>> all;
    for (const auto& [what, happens] : cases) {
        // Taken anew for each case and not once for all, because some changes stay, such as the
        // drawn weapon of the provoked passer-by. In this way a case answers just for what it
        // changed itself.
        const auto before = part();
        happens();
        const auto after = part();
        int changed = 0;
        for (std::size_t i = 0; i < after.size(); i += 4)
            changed += std::abs(after[i] - before[i]) + std::abs(after[i + 1] - before[i + 1]) +
                           std::abs(after[i + 2] - before[i + 2]) >
                       15;
        EXPECT_GT(changed, 20) << what;
        // The set compares whole pictures byte by byte, and inserting one that is already there
        // gives false. That would mean that players can't tell these two marks from each other.
        EXPECT_TRUE(all.insert(after).second) << what << " looks like another mark";
        // From here to the end of the loop the marks are taken away again. One that stayed would
        // be in the next picture before and after alike, and could hide that the next mark is
        // missing.
        players() = usual;
        one.hp = one.maxHp;
        me.acting().lockOn = one.target = nullptr;
        get(left)->crew()->doorsLocked = false;
        instance_destroy(one.myQuest);
        draw_lists() = {};
        quests() = {};
    }
}

TEST_F(PictureMarks, AFightCanBeReadAtAGlance) {
    objHuman& me = *as<objHuman>(get(players()[0].obj));
    objSyndi& soldier = place_syndi_guard(me.x + 200, me.y, 180);
    for (int i = 0; i < 20; ++i) game_step();
    const auto part = [&soldier] {
        game_draw();
        // From the world to the screen: the distance from the corner of the view, divided by the
        // zoom. The soldier is looked up at each picture, so the part follows him if he has moved.
        const Vec2 view{world_view().c_vx, world_view().c_vy},
            at = (soldier.position() - view) * (1 / camera()->zoom);
        // Reaches 120 to the left of him but 80 to the right, as the player stands on his left and
        // what passes between them is drawn on that side.
        return pixels_of(application_surface(), static_cast<int>(at.x) - 120, static_cast<int>(at.y) - 60,
                         200, 120);
    };
    // These add up: nothing is undone between them, so he is still about to fire when he is hit.
    // The picture before is taken anew each time, which leaves the newest change alone to be
    // counted.
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"he is about to fire", [&] { soldier.target = me, soldier.soldier.aiming = 10; }},
        {"he has been hit", [&] { soldier.shooter = me, soldier.hp = soldier.maxHp / 2; }},
        {"a shot would hit him",
         [&] {
             // The soldier stands 200 to the right at the same height, so an aim of 0 degrees goes
             // straight through him.
             me.wep = Weapon::pistol, me.wepEquip = true;
             me.aimDir = 0, me.aimA = 0;
             me.syndiEnemy = 100;
         }},
    };
    for (const auto& [what, happens] : cases) {
        const auto before = part();
        happens();
        const auto after = part();
        EXPECT_GT(differing(after, before, 40), 150) << what;
    }
}

// By colours, and for those who see none by one dot more for each.
TEST_F(PictureMarks, RingsTellFriendsApart) {
    GameObject& one = *get(players()[0].obj);
    camera()->show_place(one.position());
    hold_player(0);
    std::set<std::array<int, 3>> colours;
    // Plays the same person in the given slot. The slots below are emptied, so no other player's
    // ring gets into the picture, while count still says how many play. Gives the number of nearly
    // white pixels around him and notes the colour of his ring.
    const auto white_on_ring = [&](int slot) {
        players().count = slot + 1;
        for (int i = 0; i < slot; ++i) players()[i].obj = nullptr;
        players()[slot].obj = one;
        one.player = static_cast<signed char>(slot);
        game_draw();
        const auto pixels =
            pixels_of(application_surface(), gui_width / 2 - 80, gui_height / 2 - 80, 160, 160);
        std::array<int, 3> brightest{};  // below the player, where no dots are
        // Begins at row 120 and column 80 of a picture of 160 by 160, which is 40 below the
        // middle, and goes straight down one row at a time to the lower edge.
        for (std::size_t i = (120 * 160 + 80) * 4; i < pixels.size(); i += 160 * 4) {
            // Thirds of a shade don't matter: divided by 32, a byte has eight levels left. A pixel
            // of 200, 40, 40 becomes 6, 1, 1.
            const std::array<int, 3> here{pixels[i] / 32, pixels[i + 1] / 32, pixels[i + 2] / 32};
            const auto vivid = [](const std::array<int, 3>& one) {
                return std::ranges::max(one) - std::ranges::min(one);
            };
            // In spite of its name this keeps the most colourful pixel, not the lightest: 6, 1, 1
            // has a spread of 5 and beats a grey of 3, 3, 3 with none. So the ground doesn't count
            // as the ring.
            if (vivid(here) > vivid(brightest)) brightest = here;
        }
        colours.insert(brightest);
        int white = 0;
        for (std::size_t i = 0; i < pixels.size(); i += 4)
            white += std::min({pixels[i], pixels[i + 1], pixels[i + 2]}) > 200;
        return white;
    };
    int before = white_on_ring(0);
    // Compared with the slot before and not with the first, so that each further friend must have
    // more than 80 white pixels on top of the last one's, which is what one more dot has to bring.
    for (const int slot : {1, 2, 3}) {
        const int now = white_on_ring(slot);
        EXPECT_GT(now, before + 80) << slot;
        before = now;
    }
    EXPECT_EQ(colours.size(), 4U) << "one without a ring";
}

TEST_F(PictureMarks, WhoHasFallenIsSeenUnderRoofsWhenLifeIsOver) {
    const Vec2 at = camera()->position();
    put_building<objBuildTall>(at, {.sprite = spr::build_apartment_1});  // too wide to come to rest beside it
    for (int i = 0; i < 2; ++i) game_step();
    const auto seen = [] {
        game_draw();
        return pixels_of(application_surface(), gui_width / 2 - 30, gui_height / 2 - 30, 60, 60);
    };
    // Set before the first picture, so that whatever else changes when life is over is in both,
    // and the corpse makes the difference.
    game_flow().allDead = true;
    const auto without = seen();
    auto& player = instance_create<objHumanPlayer>(at.x, at.y);
    human_extract(player, human_load(0));
    // The corpse is made from the player, so he is destroyed only afterwards. He has to go, or he
    // himself might be what is seen under the roof.
    leave_corpse(player);
    instance_destroy(player);
    const auto with = seen();
    EXPECT_GT(differing(with, without, 30), 500);
}

TEST_F(PictureMarks, WhoDrivesShowsThroughATower) {
    const Vec2 at = camera()->position();
    put_building<objBuildTall>(at, {.sprite = spr::build_apartment_1});
    for (int i = 0; i < 2; ++i) game_step();
    const auto seen = [] {
        game_draw();
        return pixels_of(application_surface(), gui_width / 2 - 20, gui_height / 2 - 20, 40, 40);
    };
    const auto without = seen();
    for (const VehicleKind* kind : {&car_taxi, &mc_moto}) {
        objVehiclePar& car = put_manned_vehicle(*kind, at, 0, nullptr);
        const auto with = seen();
        EXPECT_GT(differing(with, without, 20), 1000) << kind->carName;
        // The car stays where it is and just loses who sits in it. That the picture then equals
        // the one without a car, byte for byte, shows that it is the driver who makes a vehicle
        // visible through the tower.
        car.human.clear();
        EXPECT_EQ(seen(), without) << "an empty one";
        instance_destroy(car);
    }
}

TEST_F(PictureMarks, CarsDriveOverWhoHasFallenWhenLifeIsOver) {
    const Vec2 at = camera()->position();
    game_flow().allDead = true;
    auto& player = instance_create<objHumanPlayer>(at.x, at.y);
    human_extract(player, human_load(0));
    leave_corpse(player);
    instance_destroy(player);
    put_vehicle(car_lorry, at, 0);
    const auto seen = [] {
        game_draw();
        return pixels_of(application_surface(), gui_width / 2 - 10, gui_height / 2 - 10, 20, 20);
    };
    const auto with = seen();
    // Turns it into an ordinary corpse instead of removing it, so that nothing else differs. Under
    // roofs a player's corpse shows through; under the lorry the mark must make no difference to a
    // single byte.
    for (objHCorpse& fallen : instances<objHCorpse>()) fallen.of_player = false;
    EXPECT_EQ(with, seen());
}

TEST_F(PictureMarks, SignsOverTheWorldAreNoLight) {
    game_draw();
    // The sign is placed 150 to the right in the world; this is the column where that place is on
    // the screen. At a zoom of 1 it is 1110, at a zoom of 2 it is 1035.
    const int beside = 960 + static_cast<int>(150 / camera()->zoom);  // the player, whom no sign hides
    const int without = brightness(beside, 540);
    auto& sign = instance_create<objQuestIcon>(camera()->x + 150, camera()->y);
    sign.sprite_index = spr::px_centre;
    sign.image_xscale = sign.image_yscale = 50;
    sign.image_blend = c_black;
    sign.image_alpha = 1;
    game_draw();
    // Black that is added as light changes nothing. So a fall to less than half shows that the
    // sign was painted over the world and not among its lamps.
    EXPECT_LT(brightness(beside, 540), without / 2);
}

// However much is said at once in one place. All find room soon.
TEST_F(PictureMarks, NoTwoWordsTouch) {
    constexpr int speakers = 6;
    for (int picture = 0; picture < 4 * speakers; ++picture) {
        // One speaker joins in each of the first six pictures, at offsets of 0, 70 or 140 across
        // and 0 or 20 up, which gives six different places. The other eighteen pictures give the
        // plates 54 steps to find room, and a time of 1000 outlasts them all.
        if (picture < speakers)
            show_text({.text = "Everybody speaks " + std::to_string(picture),
                       .x = camera()->x + 70 * (picture % 3),
                       .y = camera()->y - 20 * (picture % 2),
                       .time = 1000});
        for (int i = 0; i < 3; ++i) game_step();
        game_draw();
        const std::vector<Rect>& plates = words_on_screen();
        // Two plates are apart if one ends where or before the other begins, across or down.
        // Sharing an edge is allowed, and a plate isn't compared with itself.
        for (const Rect& one : plates)
            for (const Rect& other : plates)
                EXPECT_TRUE(&one == &other || one.right <= other.left || other.right <= one.left ||
                            one.bottom <= other.top || other.bottom <= one.top)
                    << "in picture " << picture;
    }
    // Checked at the end and not in each picture: for a while words may wait for room, but by now
    // every text has a plate.
    EXPECT_EQ(words_on_screen().size(), text_boxes().stext.size());
}

TEST_F(PictureMarks, FriendsReadTheSameWordsOnceAndAWarningEndsAllChat) {
    const auto words_after = [](const TextBox& text) {
        show_text(text);
        game_step();
        game_draw();
        return words_on_screen().size();
    };
    const Vec2 at = camera()->position();
    TextBox name{.text = "Uzi", .x = at.x, .y = at.y, .chat = true};
    EXPECT_EQ(words_after(name), 1U);
    name.x += 100;
    EXPECT_EQ(words_after(name), 1U) << "he stands beside the first one";
    // Multiplied by the zoom, so that 600 is a distance on the screen, which is what decides
    // whether friends can read the first one as well.
    name.x = at.x + 600 * camera()->zoom;
    EXPECT_EQ(words_after(name), 2U) << "he is too far away to read it there";
    EXPECT_EQ(words_after({.text = "Get away!", .x = at.x, .y = at.y, .time = 20, .warns = true}), 1U);
    // The warning lasts 20 steps, so 35 are enough for it to be gone and for the chat to show
    // itself if it had merely been held back.
    for (int i = 0; i < 35; ++i) game_step();
    game_draw();
    EXPECT_EQ(words_on_screen().size(), 0U) << "what was said before comes too late";
}

TEST_F(PictureMarks, ASuccessIsToldAboveAFight) {
    // Starts from the same state both times, with no other text and the same level, so that the
    // two plates differ just by the danger set in between.
    const auto succeed = [] {
        text_boxes() = {};
        quests().curQuest = QuestKind::lostItem;
        quests().inQuest = true;
        quests().level[QuestKind::lostItem] = 0;
        quest_complete();
        game_step();
        game_draw();
        return words_on_screen().at(0);
    };
    const Rect in_peace = succeed();
    wanted().notorAm[0] = 1;
    const Rect in_danger = succeed();
    EXPECT_GT(in_peace.bottom, 300);
    EXPECT_LT(in_danger.bottom, 200);
    EXPECT_LT(in_danger.right - in_danger.left, 0.7 * (in_peace.right - in_peace.left));
}

TEST_F(PictureMarks, WordsHideNobodyWhileThereIsRoomBesideThem) {
    const Vec2 at = camera()->position();
    auto& speaker = instance_create<objCivilian>(at.x, at.y);
    std::vector<const objHuman*> people;
    for (const double right : {-70.0, 0.0, 70.0})
        people.push_back(&instance_create<objCivilian>(at.x + right, at.y - 70));
    // Without evasion the words would lie 64 above the speaker, right on the person who stands 70
    // above him.
    show_text({.text = "Who comes there?", .follow = speaker, .yOffset = -64});
    game_step();
    game_draw();
    ASSERT_EQ(words_on_screen().size(), 1U);
    for (const objHuman* one : people) {
        const Vec2 seen = (one->position() - at) * (1 / camera()->zoom) + Vec2{gui_width, gui_height} * 0.5;
        EXPECT_FALSE(words_on_screen()[0].contains(seen)) << "at " << one->x - at.x;
    }
}

TEST_F(PictureMarks, TheWordsOfAKeyStandBesideWhatItTakesAndHideNothingOfIt) {
    for (const double side : {-1.0, 1.0}) {
        objVehiclePar& lorry = put_vehicle(car_lorry, camera()->position() + Vec2{0, 40 * side}, 90);
        show_text({.text = "E - Enter", .follow = lorry, .yOffset = side, .marks = true});
        game_step();
        game_draw();
        ASSERT_EQ(words_on_screen().size(), 1U);
        const Rect words = words_on_screen()[0], thing = lorry.bbox();
        // From a height in the world to one on the screen, since the words are measured there and
        // the lorry's box in the world.
        const auto down = [](double y) { return (y - camera()->y) / camera()->zoom + gui_height / 2.0; };
        // The side tells where the words belong: above the lorry for -1, below it for 1. In both
        // cases a positive gap means that they don't overlap, and one under 50 that they still
        // stand close by.
        const double gap = side < 0 ? down(thing.top) - words.bottom : words.top - down(thing.bottom);
        EXPECT_GT(gap, 0);
        EXPECT_LT(gap, 50);
        instance_destroy(lorry);
        text_boxes() = {};
    }
}

TEST_F(PictureMarks, TheLineToAFriendIsExplainedOnlyToWhomItHolds) {
    session().emptyStreets = true;
    objHuman& player = start_in_yard();
    objVehiclePar& car = put_vehicle(car_adel, player.position(), 0);
    take_seat(player, car);
    const auto reads = [](const char* beginning = "A friend is too far away") {
        return std::ranges::any_of(text_boxes().stext, [beginning](const TextBox& box) {
            return box.panel == 0 && box.text.starts_with(beginning);
        });
    };
    for (int time = 0; time < 2; ++time) {
        for (int i = 0; i < 50; ++i) {
            // Renewed before each step, as if he were held back all the time. Once this ends, the
            // 30 run out within the 35 steps below and the explanation has to go; the second round
            // shows that it comes back.
            players()[0].waits.shown = 30;
            game_step();
        }
        EXPECT_TRUE(reads());
        for (int i = 0; i < 35; ++i) game_step();
        EXPECT_FALSE(reads());
    }
    players().count = 2;  // each waits for the other
    players()[1].obj = put_vehicle(car_taxi, car.position() + Vec2{0, 200}, 0);
    for (int i = 0; i < 100; ++i) {
        // With two players, 1 - slot is the other one: 0 waits for 1 and 1 for 0. Neither is to
        // blame alone, so other words are expected than for one who is held.
        for (const int slot : {0, 1}) players()[slot].waits = {players()[1 - slot].obj, 30};
        game_step();
    }
    EXPECT_TRUE(reads("You hold each other back"));
    players().count = 1;
}

// Lessons wait until nothing else is said. Over the world they are cut short by other words, and come again.
TEST_F(PictureMarks, WhoHidesReadsSoOnceWhenNothingElseIsSaid) {
    session().emptyStreets = true;  // passers-by have their own words
    objHuman& player = start_in_yard();
    // Lets somebody speak for 60 steps and counts those in which the lesson can be read as well.
    // One step after the speech is over the lesson has to be there. Gives true if both could be
    // read at once.
    const auto reads_while_somebody_speaks = [&](std::string_view beginning) {
        const int other = show_text({.text = "Mind the step", .x = player.x, .y = player.y, .time = 60});
        int steps = 0;
        for (game_step(); is_shown(other); game_step()) steps += can_read(beginning);
        game_step();
        EXPECT_TRUE(can_read(beginning));
        return steps > 0;
    };
    auto& spot = instance_create<objDigSpot>(player.x + 100, player.y);
    // Twice, because a lesson that stands over the world has to give way again when the second
    // speech begins, even though it was already being read.
    for (int time = 0; time < 2; ++time) EXPECT_FALSE(reads_while_somebody_speaks("Dig here"));
    instance_destroy(spot);
    game_step();
    auto& bush = instance_create<objBush>(player.x, player.y);
    for (int i = 0; i < 120; ++i) game_step();
    EXPECT_FALSE(can_read("Hidden")) << "nobody looks for him";
    wanted().fight = 2000;
    // The first time it has to wait for the end of the speech. The second time it is already there
    // when the speech begins, and stays.
    EXPECT_FALSE(reads_while_somebody_speaks("Hidden"));
    EXPECT_TRUE(reads_while_somebody_speaks("Hidden")) << "it stands over his panel";
    while (can_read("Hidden")) game_step();
    for (int i = 0; i < 120; ++i) game_step();
    EXPECT_FALSE(can_read("Hidden")) << "he knows";
    wanted().fight = 0;

    instance_destroy(bush);
    add_item(player, ItemId::sonido, 1);
    // Ends as soon as it is there; 300 steps are merely the limit after which the next line fails.
    for (int i = 0; i < 300 && !can_read("3 - Sonido"); ++i) game_step();
    EXPECT_TRUE(can_read("3 - Sonido"));
    session().emptyStreets = false;
}

// One of several always does.
TEST_F(PictureMarks, FriendsLearnWhatTheyMeetAlsoWhileOneReadsWhatHisKeyDoes) {
    session().emptyStreets = true;
    input_gamepad_connect();
    for (const bool with_friend : {false, true}) {
        choose_players(with_friend ? std::vector{keyboard_and_mouse, 0} : std::vector{keyboard_and_mouse});
        objHuman& player = start_in_yard();
        put_vehicle(car_taxi, player.position() + Vec2{0, 70}, 0);
        for (int i = 0; i < 30; ++i) game_step();
        // The rest means something only if the key's words are really shown to him, as these are
        // what hold the lesson back when he plays alone.
        ASSERT_EQ(player.prompt.says(), "Drive");
        instance_create<objDigSpot>(player.x + 110, player.y - 60);
        for (int i = 0; i < 30; ++i) game_step();
        // Whether he has a friend decides it: alone he sees no lesson beside the key's words,
        // while with a friend it has to stand in a panel, which is what a number of 0 or more
        // means here.
        EXPECT_EQ(std::ranges::any_of(
                      text_boxes().stext,
                      [](const TextBox& box) { return box.panel >= 0 && box.text.starts_with("Dig here"); }),
                  with_friend);
    }
    choose_players({keyboard_and_mouse});
    session().emptyStreets = false;
}

TEST_F(PictureMarks, WhomOfficersAreAfterReadsItAndNotWhoStandsNearer) {
    session().emptyStreets = true;
    input_gamepad_connect();
    choose_players({keyboard_and_mouse, 0});
    objHuman& player = start_in_yard();
    GameObject& mate = *get(players()[1].obj);
    // He is 100 from the officer and the player 300, so words given to whoever is nearest would go
    // to the wrong panel.
    mate.x = player.x + 200, mate.y = player.y;
    auto& officer = instance_create<objGov>(player.x + 300, player.y);
    human_extract(officer, new_human(human_popo));
    officer.aimDir = 180;
    wanted_add(&player, 1, 1);
    fight(officer, player);
    // Looks anew each time and keeps no iterator, since the boxes may change with every step.
    const auto told = [] {
        return std::ranges::find_if(text_boxes().stext,
                                    [](const TextBox& box) { return box.text.starts_with("Officers"); });
    };
    for (int i = 0; i < 300 && told() == text_boxes().stext.end(); ++i) game_step();
    ASSERT_NE(told(), text_boxes().stext.end());
    EXPECT_EQ(told()->panel, 0);
}
