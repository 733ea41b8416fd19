// What lies over the world: panels, maps and all that players read there.
#include <gtest/gtest.h>

#include <array>
#include <functional>
#include <set>

#include "economy/construction/structures.h"
#include "economy/dig_spot.h"
#include "economy/item_box.h"
#include "economy/menus/store.h"
#include "enemies/crystal.h"
#include "enemies/pearl.h"
#include "enemies/syndi.h"
#include "environment/building.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "picture/words.h"
#include "picture/world_map.h"
#include "players/hud_effects.h"
#include "players/profiles.h"
#include "players/resources.h"
#include "quests/marks.h"
#include "quests/parts.h"
#include "quests/quests.h"
#include "ui/gui_layer.h"
#include "ui/minimap.h"
#include "ui/pause.h"
#include "vehicles/car.h"
#include "vehicles/kinds.h"
#include "whole_game.h"
#include "world/day_clock.h"
#include "world/debug_switches.h"
#include "world/objectives.h"
#include "world_picture.h"

namespace {

// Draws panels, maps and signs onto an empty surface and judges them by their pixels. A test sets
// fields of the state that the game keeps behind calls such as hud(), players(), quests() and
// objectives(), draws, then counts pixels that are bright, opaque or of some colour, or compares
// two pictures. The fixture gives two ways to draw: one takes the panels as last painted, the
// other refreshes and paints them first, which a changed figure may need before it can be seen.
// Since the state is shared, the order of the steps within a test matters, and some tests put back
// by hand what they changed.
class ScreenPicture : public WorldPicture {
protected:
    // What is drawn on an empty screen.
    template <class Draw>
    static Surface drawn(Draw draw) {
        Surface screen(gui_width, gui_height);
        surface_set_target(screen);
        // Alpha 0 everywhere is what lets tests read an opacity above zero as "something was drawn
        // here".
        draw_clear_alpha(c_black, 0);
        draw();
        surface_reset_target();
        return screen;
    }
    // The same with the panels as they are now.
    template <class Draw>
    static Surface drawn_anew(Draw draw) {
        // The figures are refreshed before the painting, so that the panels are painted from new
        // values. One call is made for each possible player, so that every slot gets its turn and
        // not just the first.
        hud().refresh();
        for (int i = 0; i < maxPlayers; ++i) paint_next_panel();
        return drawn(draw);
    }
};

// Each figure of a panel has its place there, and the more there is the more it shows.
TEST_F(ScreenPicture, PanelsTellEachFigureAtItsPlace) {
    // Counts the bright pixels in a rectangle given from the middle of the first panel. For
    // example, {-90, -110, 150, -60} is 240 wide and 50 high, so at most 12000 pixels can count.
    const auto shown = [](Rect place) {
        PlayerHud& panel = hud()[0];
        const Surface screen = drawn_anew(draw_hud);
        const Vec2 middle = panel.middle();
        const int left = static_cast<int>(middle.x + place.left),
                  top = static_cast<int>(middle.y + place.top),
                  width = static_cast<int>(place.right - place.left),
                  height = static_cast<int>(place.bottom - place.top);
        const auto pixels = pixels_of(screen, left, top, width, height);
        int bright = 0;
        // A pixel takes four bytes, hence the step of 4. The strongest of red, green and blue
        // decides, so a bar counts whatever its colour; alpha is not looked at.
        for (std::size_t i = 0; i < pixels.size(); i += 4)
            bright += std::max({pixels[i], pixels[i + 1], pixels[i + 2]}) > 120;
        return bright;
    };
    using Field = double PlayerHud::*;
    const struct {
        const char* what;
        HudType type;
        Field figure;
        Rect place;  // from the middle of the panel
        // A row that leaves this out plays alone. The last two rows set 4, because their figures
        // are looked for at another place when there are friends.
        int players = 1;
    } cases[] = {
        {"a person's life", HudType::human, &PlayerHud::hudHpP, {-90, -110, 150, -60}},
        {"a car's life", HudType::car, &PlayerHud::hudHpP, {-100, -100, 100, 100}},
        {"a car's speed", HudType::car, &PlayerHud::hudSpdP, {-50, -34, 50, 66}},
        {"a mech's life", HudType::mech, &PlayerHud::hudHpP, {-120, 6, 120, 26}},
        {"a mech's strength", HudType::mech, &PlayerHud::hudEnergyP, {-120, -34, 120, -14}},
        {"the ship's life", HudType::ship, &PlayerHud::hudHpP, {-120, 12, 120, 36}},
        {"the ship's strength", HudType::ship, &PlayerHud::hudEnergyP, {-120, -36, 120, -12}},
        {"a car's speed among friends", HudType::car, &PlayerHud::hudSpdP, {-20, -50, 90, -28}, 4},
        {"a mech's strength among friends", HudType::mech, &PlayerHud::hudEnergyP, {-20, -50, 90, -28}, 4},
    };
    hud().hudA = 1;
    for (const auto& [what, type, figure, place, friends] : cases) {
        players().count = friends;
        PlayerHud& panel = hud()[0];
        panel.hudType = panel.hudTypeG = type;
        // All three figures start from the middle in every case, and then only the tested one
        // moves. A difference between the two counts thus comes from that figure alone.
        panel.hudHpP = panel.hudEnergyP = panel.hudSpdP = 0.5;
        panel.hudEnergyC = c_white;
        panel.*figure = 0.1;
        const int little = shown(place);
        panel.*figure = 0.9;
        // With 1000 bright pixels at 0.1 there must be more than 1400 at 0.9. The fixed 100
        // matters when the first count is near zero, where a factor alone would be met by a few
        // stray pixels.
        EXPECT_GT(shown(place), little * 1.3 + 100) << what;
    }
    players().count = 1;
}

// Whatever changes there for a player, the screen tells it at its place.
TEST_F(ScreenPicture, TheScreenTellsWhatChanges) {
    PlayerHud& panel = hud()[0];
    // Takes the whole screen, not one rectangle, so that one picture can serve as "after" for one
    // case and as "before" for the next, whose place may be elsewhere.
    const auto shown = [] {
        const Surface screen = drawn_anew(draw_gui_layer);
        return pixels_of(screen, 0, 0, gui_width, gui_height);
    };
    game_draw();  // now it is known where things of the world stand on the screen
    hud().hudA = hud().mapSolid = 1;
    panel.hudType = panel.hudTypeG = HudType::human;
    panel.hudWep1 = static_cast<int>(Weapon::pistol);
    panel.hudWep2 = static_cast<int>(Weapon::uzi);
    panel.hudItm = {{ItemId::grenade, 5}, {ItemId::sonido, 2}};
    panel.hudItms = 2;
    const Ref<GameObject> me = players()[0].obj;
    const Vec2 middle = panel.middle();
    const auto on_panel = [middle](double left, double top, double right, double bottom) {
        return Rect{middle.x + left, middle.y + top, middle.x + right, middle.y + bottom};
    };
    const Rect items = on_panel(-160, -12, 30, 32), weapons = on_panel(-165, -66, -45, -12),
               menu{middle.x - 180, 500, middle.x + 180, 1070}, stars{150, 50, 430, 110};
    // Builds the change for a row that opens a menu. Setting hudMenuY to 0 puts the menu at its
    // open position at once, so no steps of the game are needed before the picture. The weapon
    // store also needs its goods, or there would be nothing to choose from in the row after it.
    const auto open = [&panel](HudMenu one) {
        return [&panel, one] {
            panel.hudMenu = panel.hudMenuG = one;
            panel.hudMenuY = 0;
            if (one == HudMenu::weaponStore) panel.hudWepStore = weapon_store();
        };
    };
    // The rows build on each other and must keep their order: nothing is undone between them.
    // "Another building" moves the choice in the menu that the row before opened, and "the police
    // forgets him" needs the wanted level from the row above it. A new row has to change something
    // that the earlier ones have not already set to the same value.
    const struct {
        const char* what;
        Rect place;
        std::function<void()> change;
    } cases[] = {
        {"life", on_panel(-90, -110, 150, -60), [&] { panel.hudHpP = 0.3; }},
        {"what a hit has taken of it", on_panel(-90, -110, 150, -60),
         [&] {
             // Life stands at 0.3 since the row before, so a loss counted from 0.9 spans 0.6 of
             // the bar.
             panel.lostFrom = 0.9;
             panel.lostTmr = 50;
         }},
        {"armour", on_panel(-90, -110, 150, -60), [&] { panel.hudArmorP = 0.9; }},
        {"the chosen thing", items, [&] { panel.hudItmCur = 1; }},
        {"how many", items, [&] { panel.hudItm[0].count = 9; }},
        {"another weapon", weapons, [&] { panel.hudWep2 = static_cast<int>(Weapon::sniper); }},
        {"a drawn weapon", weapons, [&] { panel.hudWepEquip = true; }},
        {"rounds", on_panel(0, -56, 130, -24), [&] { panel.hudAmmo1 = 7; }},
        {"wood", on_panel(-180, 20, 180, 90), [&] { resources()[0][Resource::itmWood] = 77; }},
        {"the level", on_panel(-180, 80, -100, 120), [&] { profile_of(0).profLv = 9; }},
        {"experience", on_panel(-100, 86, 160, 112), [&] { profile_of(0).profXp = 1000; }},
        {"wanted", stars, [&] { wanted_add(get(me), 4, 4), wanted_step(); }},
        {"the police forgets him", stars, [] { wanted().wanted[0].timer = 20; }},
        {"a find", {1420, 0, gui_width, 420}, [&] { ++objectives().totOb[Objectives::bases].done; }},
        {"the hour", {1420, 10, 1640, 60}, [&] { day_clock()._hour = 8; }},
        {"a quest", Quests::Card::place,
         [&] {
             quests().card.black = 1;
             quests().card.kind = QuestKind::lostItem;
         }},
        {"what it asks for", Quests::Card::place, [&] { quests().card.next = "Bring it back"; }},
        {"speech",
         {700, 300, 1200, 700},
         [&] { show_text({.text = "Hello there", .x = camera()->x, .y = camera()->y}); }},
        {"what to build", menu, open(HudMenu::build)},
        {"another building", menu, [&] { ++panel.hudMenuSelW; }},
        {"a shop", menu, open(HudMenu::weaponStore)},
        {"other goods", menu, [&] { ++panel.hudWepStoreSel; }},
        {"skills", menu, open(HudMenu::skills)},
        {"another skill", menu, [&] { ++panel.hudMenuSkSelW; }},
        {"home", menu, open(HudMenu::home)},
        {"the end", on_panel(-130, -40, 130, 40),
         [&] {
             // This takes away the player's body, so it has to stay the last row; those before it
             // still need him.
             panel.hudMenu = HudMenu::none;
             players()[0].obj = nullptr;
         }},
    };
    auto before = shown();
    for (const auto& [what, place, change] : cases) {
        change();
        const auto after = shown();
        int changed = 0;
        for (int y = static_cast<int>(place.top); y < place.bottom; ++y)
            for (int x = static_cast<int>(place.left); x < place.right; ++x) {
                // Only the green byte is compared: the pixel at x 1420, y 0 has it at 1420 * 4 + 1
                // = 5681. A difference of up to 30 is ignored, and more than 20 pixels must differ
                // by more, so faint changes do not pass.
                const auto green = static_cast<std::size_t>((y * gui_width + x) * 4 + 1);
                changed += std::abs(before[green] - after[green]) > 30;
            }
        EXPECT_GT(changed, 20) << what;
        before = after;
    }
    // The rows for level and experience wrote into a profile, so the profiles are set up anew at
    // the end.
    prof_init();
}

// Little health is red, and the clock keeps its width. Only friends have numbers.
TEST_F(ScreenPicture, PanelsWarnByColourAndNumberFriends) {
    // Counts the pixels of a rectangle, here in coordinates of the screen, that fulfil a
    // condition. The condition gets a pointer to the four bytes of a pixel, so p[3] is its alpha.
    const auto count = [](Rect place, auto is_it) {
        const Surface screen = drawn_anew(draw_gui_layer);
        const auto pixels =
            pixels_of(screen, static_cast<int>(place.left), static_cast<int>(place.top),
                      static_cast<int>(place.right - place.left), static_cast<int>(place.bottom - place.top));
        int found = 0;
        for (std::size_t i = 0; i < pixels.size(); i += 4) found += is_it(&pixels[i]);
        return found;
    };
    hud().hudA = 1;
    PlayerHud& panel = hud()[0];
    panel.hudType = panel.hudTypeG = HudType::human;
    const Vec2 middle = panel.middle();
    const Rect health{middle.x - 60, middle.y - 110, middle.x + 150, middle.y - 60},
        number{middle.x - 36, middle.y - 150, middle.x + 36, middle.y - 125}, clock{1400, 0, 1660, 70};
    const auto red = [](const unsigned char* p) { return p[0] > 180 && p[1] < 100; };
    const auto green = [](const unsigned char* p) { return p[0] < 120 && p[1] > 160; };
    // The two colour conditions exclude each other, so no pixel counts twice. At 0.9 green must
    // outnumber red, at 0.2 it must not. The loop ends with 0.2, and the next check relies on that
    // low value.
    for (const double left : {0.9, 0.2}) {
        panel.hudHpP = left;
        EXPECT_EQ(count(health, green) > count(health, red), left > 0.5) << left;
    }
    const auto solid = [](const unsigned char* p) { return p[3] > 240; };
    // Both counts are taken at the same faint setting of 0.35, first with life at 0.2, then at
    // 0.9. The rectangle holds 210 * 50 = 10500 pixels, of which at least 2001 more must be nearly
    // opaque when life is low.
    panel.hudSolid = 0.35;
    const int badly_hurt = count(health, solid);
    panel.hudHpP = 0.9;
    EXPECT_GT(badly_hurt, count(health, solid) + 2000) << "who needs it reads it over a fight, too";
    panel.hudSolid = 1;

    const auto bright = [](const unsigned char* p) { return std::max({p[0], p[1], p[2]}) > 150; };
    const int alone = count(number, bright);
    players().count = 2;
    EXPECT_GT(count(number, bright), alone + 50);
    players().count = 1;

    const auto covered = [](const unsigned char* p) { return p[3] > 100; };
    // The hours have two digits and one, which is where a clock would change its width. The
    // covered area may differ by 5 percent: with 4000 pixels at 12:24, anything from 3800 to 4200
    // passes at 2:04.
    day_clock()._hour = 12, day_clock()._min = 24;
    const int usual = count(clock, covered);
    day_clock()._hour = 2, day_clock()._min = 4;
    EXPECT_NEAR(count(clock, covered), usual, usual * 0.05);

    // Reaching 50 to each side gives 100 by 100 pixels, and every one of them must be covered, so
    // a single gap fails.
    const Rect map = square_around(minimap_middle, 50);
    EXPECT_EQ(count(map, covered), 100 * 100) << "the minimap is there all the time";
}

// Also when its menu was open a moment ago, and lifted the light.
TEST_F(ScreenPicture, RedLightShinesFromBehindThePanelThatWasHit) {
    hud().hudA = 1;
    PlayerHud& panel = hud()[0];
    panel.hudType = panel.hudTypeG = HudType::human;
    // Looks at one point, 120 to the right of the panel's middle and the given distance above it.
    // Staying off the middle line lets one point tell whether something shows there.
    const auto lit = [&](double above) {
        const Surface screen = drawn_anew(draw_hud);
        return opacity(screen, panel.middle().x + 120, panel.middle().y - above) > 100;
    };
    constexpr double edge = 130, menu = 260;
    EXPECT_FALSE(lit(edge));
    // The open menu must cover the higher point. This proves that the point can be covered at all,
    // so that finding it empty after the hit means something.
    panel.hudMenu = HudMenu::skills;
    panel.hudMenuY = 0;
    EXPECT_TRUE(lit(menu));
    panel.hudMenu = HudMenu::none;
    // Closing the menu takes both steps: the kind is set to none and the height to its hidden
    // value, as if the sliding had ended. The light must then show at 130 above the middle, but
    // not at 260, where the menu was.
    panel.hudMenuY = PlayerHud::hudMenuHidden;
    ef_fade<objFadeEfHudBar>(panel.middle(), panel.hudSpr(), c_red, {.start = 6});
    EXPECT_FALSE(lit(menu));
    EXPECT_TRUE(lit(edge));
}

// A key is drawn as one, and not told a second time.
TEST_F(ScreenPicture, WordsAreAsWideAsTheyRead) {
    game_draw();
    // Measures a text by the number of columns that have ink in them. The set counts a column once
    // however many rows are filled, and gaps between letters do not count. Older texts are cleared
    // first, or their columns would be added.
    const auto width = [](const char* text) {
        text_boxes().stext.clear();
        show_text({.text = text, .x = camera()->x, .y = camera()->y - 200});
        const Surface screen = drawn(draw_words);
        const auto pixels = pixels_of(screen, 0, 0, gui_width, gui_height);
        std::set<std::size_t> columns;
        for (std::size_t i = 3; i < pixels.size(); i += 4)
            if (pixels[i] > 100) columns.insert(i / 4 % gui_width);
        return static_cast<double>(columns.size());
    };
    EXPECT_NEAR(width("SPACE - Go") / width("SPACE Go"), 1.1, 0.2);
}

// Changes one thing at a time for the second player and checks that his panel differs while the
// first one stays the same to the byte. Both slots share one body, but the second has profile 1,
// so level and experience are his own.
TEST_F(ScreenPicture, EachPlayerHasHisOwnPanel) {
    prof_init();
    players().count = 2;
    players()[1] = {.obj = players()[0].obj, .device = Device::keyboard, .prof = 1};
    hud().hudA = 1;
    const auto shown = [](int slot) {
        const Surface screen = drawn_anew(draw_hud);
        const Vec2 middle = hud()[slot].middle();
        // The cut is 368 by 256 pixels with the panel's middle at its centre, as 184 and 128 are
        // the halves.
        return pixels_of(screen, static_cast<int>(middle.x) - 184, static_cast<int>(middle.y) - 128, 368,
                         256);
    };
    for (const int slot : {0, 1}) hud()[slot].hudType = hud()[slot].hudTypeG = HudType::human;
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"his level", [] { profile_of(1).profLv = 7; }},
        {"his experience", [] { profile_of(1).profXp = 300; }},
        {"his wood", [] { resources()[1][Resource::itmWood] = 77; }},
        {"his life", [] { hud()[1].hudHpP = 0.3; }},
    };
    for (const auto& [what, change] : cases) {
        // Both pictures are taken again in each round, since the changes of earlier rounds remain.
        const auto mine = shown(0), his = shown(1);
        change();
        EXPECT_EQ(shown(0), mine) << what;
        EXPECT_NE(shown(1), his) << what;
    }
    prof_init();
}

// Puts twelve kinds of things in four directions, 48 placements in all, and compares the map
// before and after each. The mean place of the changed pixels must lie in the direction where the
// thing was put.
TEST_F(ScreenPicture, TheMinimapShowsWhatIsNear) {
    hud().hudA = hud().mapSolid = 1;
    const auto painted = [] {
        draw_minimap();
        // Reads the map's own surface and not the screen, so nothing drawn around or over the map
        // can count as a change.
        const Surface& map = hud().mmapSurf;
        return pixels_of(map, 0, 0, map.width(), map.height());
    };
    for (const TypeId type :
         {type_of<objWepStore>(), type_of<objRestau>(), type_of<objGov>(), type_of<objSyndi>(),
          type_of<objCarPlain>(), type_of<objCarPopo>(), type_of<objDigSpot>(), type_of<objItemBox>(),
          type_of<objAmmoBox>(), type_of<objVisPearl>(), type_of<objVisCrystal>(), type_of<objQuestIcon>()}) {
        for (const double way : {0, 90, 180, 270}) {
            const auto without = painted();
            const Vec2 at = camera()->position() + polar(900, way);
            Instance& thing = instance_create(type, at.x, at.y);
            thing.image_alpha = 1;
            // Some kinds need more than to exist before they are expected on the map: the quest
            // icon has a switch for it, the box gets a treasure, and a building is entered in the
            // list of shops.
            if (auto* icon = as<objQuestIcon>(&thing)) icon->showMMap = true;
            if (auto* box = as<objItemBox>(&thing)) box->add_treasure();
            if (is<objBuild>(thing)) world_map().shops.push_back({thing, at, 1});
            const auto with = painted();
            Vec2 middle;
            int changed = 0;
            for (std::size_t i = 0; i < with.size(); i += 4) {
                if (with[i] == without[i] && with[i + 1] == without[i + 1] && with[i + 2] == without[i + 2])
                    continue;
                const auto wide = static_cast<std::size_t>(2 * minimap_radius);
                // Turns the byte index into column and row and sums them up. This holds as long as
                // the surface is exactly 2 * minimap_radius wide; with another width the rows
                // would be cut wrongly and the direction would be nonsense.
                middle = middle + Vec2{double(i / 4 % wide), double(i / 4 / wide)};
                ++changed;
            }
            // It has to be an ASSERT, because the sum is divided by this count next.
            ASSERT_GT(changed, 0) << object_get_name(type);
            const Vec2 off = middle * (1.0 / changed) - Vec2{minimap_radius, minimap_radius};
            // angle_difference goes the short way round, so 359 against 0 is off by 1 and not by
            // 359. Up to 20 degrees are allowed.
            EXPECT_NEAR(angle_difference(point_direction({}, off), way), 0, 20) << object_get_name(type);
            instance_destroy(thing);
        }
    }
}

// And so it does with the car that a player has left.
TEST_F(ScreenPicture, TheMinimapShowsAGoalInItsPlaceOrAtItsRim) {
    hud().hudA = hud().mapSolid = 1;
    quests().curQuest = QuestKind::taxi;
    const auto painted = [] {
        draw_minimap();
        const Surface& map = hud().mmapSurf;
        return pixels_of(map, 0, 0, map.width(), map.height());
    };
    const auto without = painted();
    // Gives the mean distance of the changed pixels from the middle, judged by the blue byte. If
    // nothing changed, 0 / 0 is not a number, and the comparison in the caller fails as well.
    const auto sign_at = [&] {  // so far to the right of the middle
        const auto with = painted();
        double right = 0;
        int changed = 0;
        for (std::size_t i = 0; i < with.size(); i += 4) {
            if (std::abs(with[i + 2] - without[i + 2]) < 30) continue;
            right += double(i / 4 % static_cast<std::size_t>(2 * minimap_radius)) - minimap_radius;
            ++changed;
        }
        EXPECT_GT(changed, 20);
        return right / changed;
    };
    quests().arrow.alpha = 1;
    // At 600 away the sign is 59 pixels from the middle, about 0.1 pixel per unit. At that scale
    // 9000 would be 885 pixels out, so a sign near 134 has been held at the rim.
    for (const auto& [away, on_map] : {std::pair{600, 59}, {9000, 134}}) {
        quests().goal = camera()->position() + Vec2{double(away), 0};
        EXPECT_NEAR(sign_at(), on_map, 6) << away;
    }
    // The arrow is hidden before the car is tried; otherwise its sign would be mixed into the
    // mean.
    quests().arrow.alpha = 0;
    objVehiclePar& car = put_vehicle(car_adel, camera()->position(), 0);
    players()[0].car = car;
    for (const auto& [away, on_map] : {std::pair{600, 59}, {9000, 136}}) {
        car.x = camera()->x + away;
        EXPECT_NEAR(sign_at(), on_map, 6) << away;
    }
}

// Checks three things on one map, each against a picture taken just before it: a locked box, a
// building before and after it is finished, and a car of the kind that a quest asks for.
TEST_F(ScreenPicture, TheMinimapMarksWhatAQuestWantsAndWhatIsLocked) {
    hud().hudA = hud().mapSolid = 1;
    const auto bright = [](int part) {  // 0: red, 1: green
        draw_minimap();
        const Surface& map = hud().mmapSurf;
        const auto pixels = pixels_of(map, 0, 0, map.width(), map.height());
        int count = 0;
        // The colour asked for must be strong and the other one weak: with part 0, red is above
        // 180 and green below 100. White or yellow pixels therefore do not count.
        for (std::size_t i = 0; i < pixels.size(); i += 4)
            count += pixels[i + part] > 180 && pixels[i + 1 - part] < 100;
        return count;
    };
    auto& box = instance_create<objItemBox>(camera()->x, camera()->y - 500);
    box.add_treasure();
    const int open = bright(0);
    box.clearId = 1;
    EXPECT_GT(bright(0), open + 30) << "a red lock";

    const auto painted = [] {
        draw_minimap();
        const Surface& map = hud().mmapSurf;
        return pixels_of(map, 0, 0, map.width(), map.height());
    };
    const auto empty = painted();
    auto& garage = instance_create<objConGarage>(camera()->x - 500, camera()->y);
    garage.start_construction();
    // The picture must be the same to the byte while the building is under construction, so
    // nothing else on the map may move between the two.
    EXPECT_EQ(painted(), empty);
    garage.finish_construction();
    EXPECT_NE(painted(), empty) << "players find back to what they have built";

    put_vehicle(car_taxi, camera()->position() + Vec2{600, 0}, 0);
    const auto before = painted();
    quests().inQuest = true;
    quests().curQuest = QuestKind::vehicleDelivery;
    // The quest names the same kind as the car placed above. The picture before was taken with
    // that car already on the map, so only the change in its mark is counted.
    quests().vehBring = &car_taxi;
    const auto wanted = painted();
    int changed = 0;
    for (std::size_t i = 0; i < before.size(); i += 4) changed += std::abs(before[i] - wanted[i]) > 40;
    EXPECT_GT(changed, 50) << "a car that would do is larger";
}

// Signs that count what is found have their discs while they are news. Then the world shows between their
// lines.
TEST_F(ScreenPicture, CountersStandOutWhileTheyAreNews) {
    objectives().totDig = {{}, {}};
    objectives().totPearl = {{}, {}};
    objectives().count();
    hud().hudA = hud().newsSolid = 1;
    const std::vector<ObjectiveSign> signs = objective_signs();
    // With a single sign, "all have a disc" and "one has a disc" would be the same, and the check
    // on the latest find would prove nothing.
    ASSERT_GE(signs.size(), 2U);
    const auto with_discs = [&signs] {
        const Surface screen = drawn(draw_hud);
        return std::ranges::count_if(signs, [&screen](const ObjectiveSign& sign) {
            return opacity(screen, sign.at.x, sign.at.y - 40) > 150;
        });
    };
    EXPECT_EQ(with_discs(), std::ssize(signs));
    objectives().news = 0;
    EXPECT_EQ(with_discs(), 0);
    objectives().find(Objectives::dig_areas);
    EXPECT_EQ(with_discs(), 1) << "the latest find";
    hud().newsSolid = 0;
    EXPECT_EQ(with_discs(), 0) << "in danger";

    static constexpr Vec2 below_name{1430, 333};
    // Takes a point of the screen into the world, passes it through in_sight and brings it back.
    // The result is true when that place keeps 30 pixels away from every name last drawn.
    const auto beside_name = [] {
        const Vec2 at = world_view().on_screen(in_sight(world_view().below(below_name)));
        return std::ranges::none_of(Hud::names_on_screen,
                                    [at](const Rect& names) { return names.grown(30).contains(at); });
    };
    game_draw();
    EXPECT_FALSE(beside_name()) << "nothing is written there";
    // Nothing is drawn between the two checks, so the rectangles of the names are the same. The
    // different answer must come from where the point is put.
    hud().newsSolid = 1;
    EXPECT_TRUE(beside_name()) << "who has work is seen beside it";
}

// With no body in the first slot and startReady at 0, the help must be drawn without anybody
// asking for it. One point inside the page is enough to tell.
TEST_F(ScreenPicture, WhoLooksAtHisNewWorldReadsHowHeWillWalk) {
    const auto is_shown = [] { return opacity(drawn(draw_controls_help), 40, 300) > 0; };
    players()[0].obj = {};
    game_flow().startReady = 0;
    EXPECT_TRUE(is_shown());
}

// Finds the highest alpha in a window of 40 by 60 pixels at the middle of the screen. The card is
// set to a faint 0.35 both times, so only the time left can make the difference between below 170
// and above 190.
TEST_F(ScreenPicture, TheTimeLeftHidesNothingThatOneLooksForUntilItIsShort) {
    const auto densest = [](double minutes) {
        quests().card.solid = 0.35;
        quests().questTimer = minutes;
        const Surface screen = drawn([] { draw_time_left(c_aqua); });
        const auto pixels = pixels_of(screen, gui_width / 2 - 20, 130, 40, 60);
        int most = 0;
        for (std::size_t i = 3; i < pixels.size(); i += 4) most = std::max<int>(most, pixels[i]);
        return most;
    };
    EXPECT_LT(densest(88), 170);
    EXPECT_GT(densest(18), 190);
}

// As many rows as he has keys or buttons for what he is in.
TEST_F(ScreenPicture, TheHelpIsForWhoAskedAndWhatHeIsIn) {
    players().count = 2;
    // Finds the lowest row with anything in it at column 40, going up from the bottom edge. More
    // rows of help give a larger number, so the length of the page is measured without reading it.
    const auto foot_of_page = [](int slot, GameObject& body, Device device) {
        players()[slot].obj = body;
        players()[slot].device = device;
        players()[slot].pad = device == Device::gamepad ? input_gamepad_connect() : -1;
        debug_switches().controlsOf = slot;
        hud().helpSolid = 1;
        const Surface screen = drawn(draw_controls_help);
        int foot = gui_height - 1;
        while (foot > 0 && opacity(screen, 40, foot) == 0) --foot;
        return foot;
    };
    GameObject& person = *get(players()[0].obj);
    GameObject& heli = put_vehicle(heli_normo, person.position(), 0);
    std::array<std::array<int, 4>, 2> feet;
    for (int slot = 0; slot < 2; ++slot)
        feet[static_cast<std::size_t>(slot)] = {
            foot_of_page(slot, person, Device::keyboard), foot_of_page(slot, person, Device::gamepad),
            foot_of_page(slot, heli, Device::keyboard), foot_of_page(slot, heli, Device::gamepad)};
    EXPECT_EQ(feet[0], feet[1]);
    EXPECT_NE(feet[0][0], feet[0][1]);
    EXPECT_GT(feet[0][0], feet[0][2] + 200) << "in a helicopter there are fewer";
    // Four gamepads were connected on the way, two for each slot.
    input_reset();
}

// Green are the rounds in the weapon, white those in the pockets.
TEST_F(ScreenPicture, ThePanelTellsWhichRoundsAreLoaded) {
    const auto green = [](int loaded, int spare) {
        PlayerHud& panel = hud()[0];
        hud().hudA = 1;
        panel.hudType = HudType::human;
        panel.hudWep1 = static_cast<int>(Weapon::pistol);
        panel.hudAmmo1 = loaded;
        panel.hudBackup1 = spare;
        const Surface screen = drawn(draw_hud);
        const auto pixels = pixels_of(screen, 0, 0, gui_width, gui_height);
        int count = 0;
        for (std::size_t i = 0; i < pixels.size(); i += 4)
            count += pixels[i] < 60 && pixels[i + 1] > 180 && pixels[i + 2] < 60;
        return count;
    };
    // The same digits are shown both times, only swapped between weapon and pockets. The amount of
    // ink is therefore alike, and the difference of 50 must come from its colour.
    EXPECT_GT(green(888, 8), green(8, 888) + 50);
}

// The minimap must change when the legs turn by 90 degrees and stay the same when only the head
// does. On the main map a pearl that is done must look exactly like no pearl at all, not just
// different from an open one.
TEST_F(ScreenPicture, MapsShowWhereAPlayerLooksAndWhichPearlsAreLeft) {
    const auto painted = [](auto draw) { return pixels_of(drawn(draw), 0, 0, gui_width, gui_height); };
    hud().hudA = hud().mapSolid = 1;
    paint_world_map();
    GameObject& body = *get(players()[0].obj);
    const auto looks = [&](double legs, double head) {
        body.chassiDir = legs;
        body.image_angle = head;
        return painted(draw_minimap);
    };
    EXPECT_NE(looks(0, 0), looks(90, 0));
    EXPECT_EQ(looks(0, 0), looks(0, 90));

    objectives().totPearl = {{camera()->x + 500, camera()->y}};
    const auto open = painted(draw_main_map);
    objectives().totPearl[0].done = true;
    const auto done = painted(draw_main_map);
    objectives().totPearl.clear();
    EXPECT_NE(open, done);
    EXPECT_EQ(done, painted(draw_main_map)) << "nothing is left to find there";
}

// The friend's body is put into the world under a chosen point of the screen. The map must leave
// that point open, yet cover one 120 pixels further down, which shows that the map is there and
// only has a gap.
TEST_F(ScreenPicture, WhoWalksUnderTheMapOfAFriendSeesHimself) {
    constexpr Vec2 place{300, 400};  // on the screen
    const Vec2 at = world_view().below(place);
    auto& mate = instance_create<objHumanPlayer>(at.x, at.y);
    players()[1].obj = mate;
    players().count = 2;
    const Surface screen = drawn(draw_main_map);
    const auto covers = [&screen](Vec2 spot) {
        return pixels_of(screen, static_cast<int>(spot.x), static_cast<int>(spot.y), 1, 1)[3] > 200;
    };
    EXPECT_FALSE(covers(place));
    EXPECT_TRUE(covers(place + Vec2{0, 120}));
    players().count = 1;
}

// The aqua arrow stands where he does, under the sign of a shop at the same place.
TEST_F(ScreenPicture, ThePauseShowsWhereHeWas) {
    GameObject& body = *get(players()[0].obj);
    world_map().shops = {{body, camera()->position(), 1}};
    objectives().totBase.clear();  // orange, too
    // The key is held for one step and then let go, so that it counts as one press. The 60 steps
    // after it give the pause time to appear before its first instance is drawn.
    input_key(vk::escape, true);
    game_step();
    input_key(vk::escape, false);
    for (int i = 0; i < 60; ++i) game_step();
    const Surface screen = drawn([] { (*instances<objPause>().begin()).draw(); });
    const auto pixels = pixels_of(screen, 0, 0, gui_width, gui_height);
    // Gives the mean column of all pixels of one colour. The division uses at least 1, so a colour
    // that is missing fails the count above without dividing by zero.
    const auto middle_of = [&pixels](auto is_it) {
        double right = 0;
        int count = 0;
        for (std::size_t i = 0; i < pixels.size(); i += 4)
            if (i / 4 % gui_width > 540 && is_it(pixels[i], pixels[i + 1], pixels[i + 2]))  // not the menu
                right += double(i / 4 % gui_width), ++count;
        EXPECT_GT(count, 10);
        return right / std::max(count, 1);
    };
    const double shop = middle_of(
        [](int r, int g, int b) { return r > 240 && std::abs(g - 160) < 15 && std::abs(b - 64) < 15; });
    const double arrow = middle_of([](int r, int g, int b) { return r < 60 && g > 200 && b > 200; });
    // Only the columns are compared, as the two signs stand one under the other.
    EXPECT_NEAR(arrow, shop, 6);
}

// First looks at the world as it is, then replaces it with a grid of 20 by 20 cells, where the
// number of a cell and its block flag are set by hand, and explores from cell (9, 8).
TEST_F(ScreenPicture, ExploredIsWhatLiesOnTheSamePath) {
    EXPECT_GT(world_map().exploredSpots, 0);
    EXPECT_GT(world_map().exploreSpots, 5 * world_map().exploredSpots);
    WorldGrid& grid = world_grid();
    grid.resize(20);
    for (int i = 0; i < 20; ++i)
        for (int j = 0; j < 20; ++j) {
            grid.at(i, j).no = static_cast<short>(j < 10 ? 5 : 15);  // another stretch below
            grid.at(i, j).block = i == 10;
        }
    world_map().exploredSpots = 0;
    explore(cell_pos(9), cell_pos(8));
    EXPECT_TRUE(grid.at(9, 8).map);
    EXPECT_TRUE(grid.at(10, 8).map) << "closed cells are seen, too";
    // This cell is only two away and not blocked itself, but its number is 15 while the start has
    // 5.
    EXPECT_FALSE(grid.at(9, 10).map) << "near, but over a wall";
    EXPECT_FALSE(grid.at(13, 8).map) << "too far";
    const int seen = world_map().exploredSpots;
    explore(cell_pos(9), cell_pos(8));
    EXPECT_EQ(world_map().exploredSpots, seen) << "a cell counts once";
    explore(cell_pos(0), cell_pos(0));
    EXPECT_FALSE(grid.at(0, 0).map) << "the border never counts";

    // The cover over the map is read from its surface, so it has to be brought up to date first.
    // Explored cells have no cover there, the others still do.
    minimap_update();
    const auto covered = [](int i, int j) {
        constexpr double cell = 256 * WorldMap::mapPercent;
        // Adding 0.5 samples the middle of a cell, away from its edges, where a neighbour's cover
        // could be hit.
        return opacity(world_map().mmapOSurf, (i + 0.5) * cell, (j + 0.5) * cell) > 0;
    };
    EXPECT_FALSE(covered(9, 8));
    EXPECT_TRUE(covered(9, 11));
}

}  // namespace
