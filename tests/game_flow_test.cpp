// From the first picture to the last life: what a player goes through, played with the real game.
#include <gtest/gtest.h>

#include <optional>
#include <set>
#include <span>
#include <tuple>

#include "economy/dig_spot.h"
#include "economy/event_trigger.h"
#include "effects/camera.h"
#include "effects/text_boxes.h"
#include "effects/world_view.h"
#include "enemies/crystal.h"
#include "enemies/egg.h"
#include "enemies/slime.h"
#include "enemies/worm.h"
#include "engine/input.h"
#include "engine/room.h"
#include "engine/speaker.h"
#include "engine/view.h"
#include "game/soundtrack.h"
#include "making/biomes/biomes.h"
#include "people/items.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "picture/world_map.h"
#include "players/hud.h"
#include "players/resources.h"
#include "quests/quests.h"
#include "readable.h"
#include "sounds/economy.h"
#include "sounds/environment.h"
#include "sounds/ui.h"
#include "ui/life_over.h"
#include "vehicles/car.h"
#include "vehicles/kinds.h"
#include "whole_game.h"
#include "world/day_clock.h"
#include "world/game_flow.h"
#include "world/game_speed.h"
#include "world/generation.h"
#include "world/grid.h"
#include "world/objectives.h"
#include "world/rooms.h"
#include "world/sfx.h"
#include "world/weather.h"

namespace {

// What a player controls, and anything else in the world.
struct Body : objAllPar {
    // Counts its own steps, which shows whether it was awake or asleep.
    int steps = 0;
    // With no health it would count as dead at once.
    void create() override { hp = 1; }
    void step() override { ++steps; }
};

class GameFlowTest : public WholeGame {
protected:
    static void SetUpTestSuite() {
        load_whole_game();
        add_type<Body, objAllPar>("PlayersBody");
    }
    void SetUp() override { input_reset(); }

    // Gives up at 2000 and returns that, so a check on the count fails instead of hanging.
    static int steps_until(const std::function<bool()>& done) {
        int count = 0;
        while (!done() && count < 2000) game_step(), ++count;
        return count;
    }
    // Down for one step and up for another, so that the same key can be pressed again right after
    // and count as new.
    static void press(int key) {
        input_key(key, true);
        game_step();
        input_key(key, false);
        game_step();
    }
    // Waits until the players are on their way and then swaps their figures for plain bodies near
    // the camera. Tests can so begin at once, with players that nothing moves but the test.
    static void begin(const char* place, int count = 1) {
        random_fix(4);
        // All slots get the keyboard, so one key press reaches every player.
        choose_players(std::vector<int>(count, keyboard_and_mouse));
        start_game(place);
        game_step();
        steps_until([] { return game_flow().spawned; });
        for (Player& player : players()) {
            instance_destroy(player.obj);  // on the way down
            player.obj = body_near_camera();
        }
    }
    static Body& body_near_camera(double right = 0) {
        return instance_create<Body>(camera()->x + right, camera()->y);
    }
};

}  // namespace

TEST_F(GameFlowTest, SplashEndsByItselfOrByAnyKey) {
    const auto over = [] { return room_current() != rooms.splash; };
    const auto begins = [] { return room_current() == rooms.splash; };
    start_game("splash");
    // The room changes only with a step, so the count starts once the splash is really there.
    steps_until(begins);
    EXPECT_EQ(steps_until(over), 341);

    start_game("splash");
    steps_until(begins);
    // Held and not released; input_reset lets go of it before the next test.
    input_key('X', true);
    EXPECT_LE(steps_until(over), 2);
}

TEST_F(GameFlowTest, TourIsAsLongAtEveryFrameRateAndInSlowMotion) {
    for (const double hz : {60, 30, 144}) {
        game_speed().set_hz(hz);
        start_game("world");
        game_step();
        steps_until([] { return game_flow().ready; });
        // The world nearly stands still from here on, but the tour is measured in real time and
        // mustn't be drawn out by it.
        game_speed().hold(0.02, 100000);
        // Steps divided by their rate: 7.7 seconds are 231 steps at 30, 462 at 60 and 1109 at 144,
        // all below the limit of steps_until.
        const double seconds = steps_until([] { return game_flow().spawned; }) / hz;
        EXPECT_NEAR(seconds, 7.7, 0.2) << "at " << hz;
    }
    // Back to usual speed, or the players would hardly get down before the limit.
    game_speed() = {};
    steps_until([] { return players()[0].lives(); });
    EXPECT_NEAR(players_on_screen()[0].y, gui_height / 2, 100) << "nobody gets out below a panel";
}

TEST_F(GameFlowTest, AKeySkipsTheTourAndTheFirstQuestWaitsAtItsEnd) {
    random_fix(4);
    start_game("world");
    game_step();
    steps_until([] { return game_flow().setShows; });
    steps(30);
    // Shows that the tour was still running, so that it is the key that ends it.
    EXPECT_FALSE(game_flow().spawned);
    press('X');
    EXPECT_LE(steps_until([] { return game_flow().spawned; }), 2);
    for (const objCarParent& car : instances_all<objCarParent>()) {
        // Only a car that is being driven to the start is the players' own; others may be
        // anywhere.
        if (car.aiDriveState != Drive::start) continue;
        EXPECT_LT(point_distance(camera()->position(), car.position()), 500) << "he sees his car at once";
    }
    EXPECT_LT(steps_until([] { return game_flow().startReady != 0; }), 150);
    EXPECT_GT(game_flow().blackBar, 0.5);
    steps(30);
    EXPECT_LE(game_flow().blackBar, 0) << "the whole picture is seen";
    // Counts those who have a quest to give within 500 of the start, as players should not have to
    // search for the first one.
    int asking = 0;
    for (const objHuman& person : instances_all<objHuman>())
        asking += person.quest != QuestKind::none && point_distance(person.position(), start_point()) < 500;
    EXPECT_GT(asking, 0);
}

TEST_F(GameFlowTest, PlayersCanBeKeptWaitingForAKey) {
    session().fastStart = true;
    start_game("world");
    game_step();
    // Switched off before the world is ready, since players would come by themselves afterwards.
    game_flow().autoSpawn = false;
    steps_until([] { return game_flow().ready; });
    steps(60);
    EXPECT_FALSE(game_flow().spawned);
    EXPECT_GT(game_flow().introA, 0.99);
    press('X');
    // The two steps of a press are enough: nothing of the wait is left over.
    EXPECT_TRUE(game_flow().spawned);
    steps(5);
    EXPECT_EQ(game_flow().introA, 0);
    // The session lasts longer than a test, so what was set in it is put back by hand.
    session().fastStart = false;
}

TEST_F(GameFlowTest, LifeIsOverWithTheLastPlayer) {
    begin("world", 2);
    game_flow().startReady = 1;  // nobody else is on the way in
    // The seed tells the two choices apart: Retry keeps it, Restart (New Map) draws another.
    const int world = session().lvSeed;
    // One player is destroyed and the other loses his health below: both ways of dying must count.
    instance_destroy(players()[0].obj);
    steps(5);
    EXPECT_FALSE(game_flow().allDead) << "one is left";

    wanted().notorAm[1] = 3;
    // The camera is first taken 3000 away, so the last steps aren't spent around where he stood.
    camera()->show_place(camera()->position() + Vec2{3000, 0});
    get(players()[1].obj)->hp = 0;
    const double zoom = camera()->zoomG;
    steps(2);
    EXPECT_TRUE(game_flow().allDead);
    EXPECT_NEAR(camera()->zoomG, zoom - 0.2, 0.01) << "the picture closes in on him";
    EXPECT_DOUBLE_EQ(game_speed().gs, 0.02);
    // Someone who still hits keys in the fight must not choose by accident; the screen has to be
    // there afterwards.
    press(vk::enter);
    EXPECT_EQ(instance_number<objExpdFail>(), 1) << "nothing to choose from yet";

    const auto choices_shown = [] { steps(320); };
    choices_shown();
    EXPECT_LE(hud().hudA, 0);
    EXPECT_GT(game_speed().gs, 0.9) << "the world goes on";
    press('W');  // from the first choice to the last, and back
    // From the last choice, down leads round to the first again, which is Retry.
    press('S');
    press(vk::enter);
    steps(60);
    EXPECT_FALSE(game_flow().allDead) << "Retry";
    EXPECT_EQ(wanted().notorAm[1], 0) << "nobody shoots at who has just come back";
    EXPECT_EQ(session().lvSeed, world);
    EXPECT_TRUE(game_flow().ready);
    for (const Player& player : players())
        EXPECT_TRUE(world_view().rect().contains(get(player.obj)->position())) << "it sees them come down";
    steps(200);
    EXPECT_EQ(hud().hudA, 1);
    Vec2 middle;
    for (const Player& player : players()) {
        get(player.obj)->x += 200;
        // Half of each of two positions added up is the point between them.
        middle = middle + get(player.obj)->position() * 0.5;
    }
    steps(200);
    EXPECT_LT(point_distance(camera()->position(), middle), 60) << "it goes with them again";

    // Set so that the end of the test can see it cleared: a place in this world means nothing in a
    // new one.
    session().respawn_point = {9000, 9000};
    for (const Player& player : players()) instance_destroy(player.obj);
    steps(5);
    choices_shown();
    press('S');
    // A first press on Restart only asks; a second one right after it would do it.
    press(vk::enter);
    steps(200);
    EXPECT_EQ(session().lvSeed, world) << "no slip ends a world";
    // Moving away and back takes the question back, so the next press counts as a first one again.
    for (const char key : {'S', 'W'}) press(key);
    press(vk::enter);
    steps(200);
    EXPECT_EQ(session().lvSeed, world) << "nor a slip before";
    press(vk::enter);
    // ready without spawned is a world that has just been made. ready alone is true in the old one
    // as well.
    steps_until([] { return game_flow().ready && !game_flow().spawned; });
    EXPECT_NE(session().lvSeed, world) << "Restart (New Map)";
    EXPECT_EQ(session().respawn_point, Vec2{}) << "their house stands in the other one";
}

// Though his house stands far from where he died, between a nest and a worm.
TEST_F(GameFlowTest, WhoComesBackHasTimeToLeave) {
    random_fix(4);
    session().emptyStreets = true;
    choose_players({keyboard_and_mouse});
    // Far enough from the yard that what is set up around it sleeps until the view comes there.
    const Vec2 home = start_in_yard().position() + Vec2{2400, -600};
    session().respawn_point = home;
    instance_create<objVisSlime>(home.x + 300, home.y);
    instance_create<objEgg>(home.x + 400, home.y);
    instance_create<objGigaWorm>(home.x, home.y - 400);
    steps(30);
    // Only what is awake is counted, so none means asleep here and not destroyed.
    EXPECT_EQ(instance_number<objVisPar>(), 0) << "it is asleep";
    players_fall_in();
    camera()->show_place(home);
    // The worm is awake with the view, while the slime and the egg still have to leave him in
    // peace.
    steps(500);
    EXPECT_EQ(instance_number<objGigaWorm>(), 1);
    EXPECT_EQ(instance_number<objVisPar>(), 0);
    const GameObject& me = *get(players()[0].obj);
    EXPECT_EQ(me.hp, me.maxHp);
    steps(500);
    // The other half of the rule: the respite ends somewhere between 500 and 1000 steps.
    EXPECT_GT(instance_number<objVisPar>(), 0) << "but no longer";
    session().respawn_point = {};
    session().emptyStreets = false;
}

TEST_F(GameFlowTest, OnlyWhatIsNearTheViewLivesAndRacersEverywhere) {
    begin("world");
    const double edge = camera_get_view_width() / 2;
    // 700 and 900 beyond the edge lie on either side of the border between awake and asleep. The
    // racer stands exactly as far off as the one that sleeps, so only the race can keep him awake.
    Body& near = body_near_camera(edge + 700);
    Body& far = body_near_camera(edge + 900);
    Body& racer = body_near_camera(edge + 900);
    quests().race.stage = Race::Stage::running;
    quests().race.racer = {racer};
    steps(10);
    // The steps before let the game decide who sleeps; what was counted in them is dropped.
    near.steps = far.steps = racer.steps = 0;
    steps(20);
    EXPECT_EQ(near.steps, 20);
    EXPECT_EQ(far.steps, 0);
    EXPECT_EQ(racer.steps, 20);
}

TEST_F(GameFlowTest, PauseKeepsTheGameAndDoesWhatWasChosen) {
    begin("world");
    Body& body = body_near_camera();
    const int world = session().lvSeed;
    const auto pause_and_return = [](PauseReturn choice) {
        // Must be set before the room is left, or the world would be thrown away with it.
        room_persistent = true;
        room_goto(rooms.pause);
        game_step();
        // Chosen while paused and carried out once the game's room is back.
        session().pauseRet = choice;
        room_goto(rooms.game);
        steps(5);
    };
    const auto things_around = [] {
        // Asks by touch and not by a list of instances, as things that are back but can't be hit
        // would otherwise pass unnoticed.
        return collision_circle_list<objAllPar>(camera()->x, camera()->y, 1500).size();
    };
    const std::size_t around = things_around();
    EXPECT_GT(around, 0U);
    pause_and_return(PauseReturn::none);
    EXPECT_TRUE(instance_exists(body));
    // Half is enough: people and cars move, and some come or go in these steps.
    EXPECT_GT(things_around(), around / 2) << "they can be touched again";
    EXPECT_FALSE(room_persistent);
    pause_and_return(PauseReturn::restart);
    steps_until([] { return game_flow().ready; });
    EXPECT_NE(session().lvSeed, world);
    // Used up once it is done, or the next pause would start the world anew as well.
    EXPECT_EQ(session().pauseRet, PauseReturn::none);
}

TEST_F(GameFlowTest, AQuestCanBeGivenUpWhileTheGameIsPaused) {
    begin("world");
    quests().inQuest = true;
    quests().curQuest = QuestKind::lostItem;
    quests().questTimer = 100;
    press(vk::escape);
    ASSERT_EQ(room_current(), rooms.pause);
    steps(60);
    press('S');
    // The second entry gives the quest up, and this first press only asks whether that is meant.
    press(vk::enter);
    steps(5);
    EXPECT_EQ(room_current(), rooms.pause) << "one press ends nobody's quest";
    press(vk::enter);
    steps(5);
    EXPECT_EQ(room_current(), rooms.game);
    EXPECT_FALSE(quests().inQuest);
    EXPECT_EQ(quests().card.col, c_red) << "it has failed in the same world";
}

TEST_F(GameFlowTest, SettingsChangeAndComeBack) {
    random_fix(4);
    start_game("menu");
    steps(60);
    press(vk::down);
    press(vk::down);
    press(vk::enter);  // SETTINGS
    steps(60);
    // All settings at once, so that a change to the wrong one shows as well.
    const auto now = [] {
        return std::tuple(settings().music, settings().sfx, game_speed().hz, room_speed,
                          settings().normalMap);
    };
    const auto before = now();
    for (int item = 0; item < 4; ++item) {
        const int ways = item == 2 ? 3 : 2;  // 60, 144, 30
        // Begins with the present state. Going once round brings that back, so there are as many
        // different states as ways, not one more.
        std::set values{now()};
        for (int change = 0; change < ways; ++change) {
            press(vk::enter);
            values.insert(now());
            // The rate that the room runs at has to follow the setting at once, not with the next
            // room.
            EXPECT_EQ(room_speed, game_speed().hz);
        }
        EXPECT_EQ(values.size(), static_cast<std::size_t>(ways)) << item;
        EXPECT_EQ(now(), before) << item;
        press(vk::down);
    }
    press(vk::enter);  // BACK
    steps(60);
    press(vk::enter);  // SETTINGS again: each page remembers its place
    steps(60);
    EXPECT_EQ(now(), before);
}

TEST_F(GameFlowTest, TheMenuTakesAsManyAsCanPlayAndTheirControls) {
    random_fix(4);
    choose_players({keyboard_and_mouse});
    // With the keyboard there are three devices, so the number goes from 1 to 2 and 3 and then
    // round to 1.
    for (int i = 0; i < 2; ++i) input_gamepad_connect();
    start_game("menu");
    steps(60);
    for (int page = 0; page < 2; ++page) press(vk::enter), steps(60);  // STORY, NEW
    press(vk::down);
    for (const int count : {2, 3, 1}) {
        press(vk::enter);
        EXPECT_EQ(players().count, count);
    }
    press(vk::down);
    for (const Device device : {Device::gamepad, Device::keyboard, Device::gamepad}) {
        press(vk::enter);
        // These come from the keyboard while a gamepad is chosen. Elsewhere the last device
        // touched may take over, but here it would undo the choice.
        press(vk::up), press(vk::down);
        EXPECT_EQ(players()[0].device, device) << "whatever is touched since";
    }
    choose_players({keyboard_and_mouse});
}

TEST_F(GameFlowTest, MusicPlaysWhileAQuestRunsAndEndsWithIt) {
    begin("yard");
    // The same quest comes twice with nothing in between, as a piece that has faded out must be
    // able to come back at full volume.
    for (const auto& [quest, piece] : {std::pair{QuestKind::lostItem, snd::music_lost_item},
                                       {QuestKind::none, SoundId{}},
                                       {QuestKind::lostItem, snd::music_lost_item}}) {
        quests().curQuest = quest;
        // Only the soundtrack moves on, not the world, so no quest can end by itself meanwhile.
        for (int i = 0; i < 250; ++i) soundtrack().step(1);
        EXPECT_EQ(soundtrack().musicCur, piece);
        EXPECT_NEAR(soundtrack().musicVol, 1, 0.02) << "faded in";
    }
    quests().curQuest = QuestKind::none;
    game_flow().allDead = true;
    for (int i = 0; i < 250; ++i) soundtrack().step(1);
    // The music of a death comes without any quest.
    EXPECT_EQ(soundtrack().musicCur, snd::music_death_sting);
    game_flow().allDead = false;
    for (int i = 0; i < 250; ++i) soundtrack().step(1);
    EXPECT_EQ(soundtrack().musicCur, SoundId{}) << "the next life begins in silence";
}

TEST_F(GameFlowTest, BehindTheMainMenuPlayersHearWhatTheySee) {
    begin("yard");
    start_game("menu");
    steps(60);
    // Played where the camera behind the menu is, so it should be heard from straight ahead.
    sfx_play(camera()->x, camera()->y, snd::quest_accept);
    std::optional<Vec2> from;
    audio_listen([&](std::span<const HeardSound> sounds, double) {
        for (const HeardSound& sound : sounds)
            if (sound.sound == snd::quest_accept) from = {sound.right, sound.down};
    });
    steps(1);
    // The listener writes into a local variable, so it must be taken away before this test ends.
    audio_listen(nullptr);
    ASSERT_TRUE(from);
    EXPECT_LT(point_distance({}, *from), 10);
}

// How loud something beside the player is, and music.
TEST_F(GameFlowTest, TheWorldIsFainterBehindMenusAndMusicHasItsSetting) {
    begin("yard");
    quests().curQuest = QuestKind::lostItem;
    // Listens during a single audio step and returns how loud the sought sound was, or 0 if it
    // wasn't playing.
    const auto heard = [](SoundId sought) {
        double gain = 0;
        audio_listen([&](std::span<const HeardSound> sounds, double) {
            for (const HeardSound& sound : sounds)
                if (sound.sound == sought) gain = sound.gain;
        });
        audio_step(1 / 60.0);
        audio_listen(nullptr);
        return gain;
    };
    const auto beside_him = [&] {
        soundtrack().step(1);
        // Stops the sound of the last call, so that only the new one is measured.
        audio_stop_all();
        sfx_play(camera()->x, camera()->y, snd::quest_accept);
        return heard(snd::quest_accept);
    };
    const double usual = beside_him();
    // It is divided by below, so it has to be more than nothing.
    ASSERT_GT(usual, 0);
    game_flow().watched = true;
    // Compared as a share of the usual, so how loud the sound itself is doesn't matter.
    EXPECT_NEAR(beside_him() / usual, 0.3, 0.01);
    game_flow().watched = false;
    game_flow().allDead = true;
    EXPECT_NEAR(beside_him() / usual, 0.08, 0.01);
    game_flow().allDead = false;

    soundtrack() = {};
    for (const double volume : {0.2, 0.1}) {
        settings().music = volume;
        // The audio has to take its steps as well for the volume to arrive; heard with no sound
        // sought does just that.
        for (int i = 0; i < 250; ++i) soundtrack().step(1), heard({});
        EXPECT_NEAR(heard(snd::music_lost_item), volume, 0.01);
    }
    settings() = {};
    quests() = {};
}

TEST_F(GameFlowTest, EachPlaceHasItsSoundByDayAndByNight) {
    begin("yard");
    WorldGrid& grid = world_grid();
    // Gives the whole grid one pair of sounds, so it doesn't matter where the camera is.
    const auto sounds = [&](SoundId day, SoundId night) {
        for (int i = 0; i < grid.gridSz; ++i)
            for (int j = 0; j < grid.gridSz; ++j) grid.at(i, j).amb = day, grid.at(i, j).ambN = night;
    };
    tod_set(12);
    sounds(snd::amb_town, snd::amb_default);
    steps(150);
    EXPECT_EQ(soundtrack().place, snd::amb_town);
    sounds(snd::amb_forest_day, snd::amb_forest_night);
    // 100 steps are too few for the new place and 150 are enough, so going to and fro over a
    // border doesn't switch the sound each time.
    steps(100);
    EXPECT_EQ(soundtrack().place, snd::amb_town) << "who only crosses a border hears nothing of it";
    steps(50);
    EXPECT_EQ(soundtrack().place, snd::amb_forest_day);
    tod_set(23);
    steps(150);
    EXPECT_EQ(soundtrack().place, snd::amb_forest_night);
    tod_set(12);
    for (const Biome* biome : {&bio_city, &bio_syndi}) {
        for (int i = 0; i < grid.gridSz; ++i)
            for (int j = 0; j < grid.gridSz; ++j) grid.at(i, j).biome = biome;
        // The alarm is on in both biomes, but is heard only in that of bio_syndi. It is set anew
        // for each, as it may run down.
        wanted().syndiAlert = 100;
        steps(2);
        EXPECT_EQ(soundtrack().place == snd::amb_syndi_alarm, biome == &bio_syndi);
    }
}

// Hurt, hidden behind it, crowded by friends: and when it is over, the panel is as before.
TEST_F(GameFlowTest, APanelShowsWhatHappensAndRests) {
    session().emptyStreets = true;
    begin("world", 3);
    PlayerHud& panel = hud()[0];
    // Value and goal are set together, so the panel doesn't slide away to change first.
    panel.hudType = panel.hudTypeG = HudType::human;
    steps(100);
    // Twice, as the panel must come up again for a second find after it has gone to rest. It still
    // stands up after 170 steps and has sunk by 0.126 after 300.
    for (int i = 0; i < 2; ++i) {
        ++resources()[0][Resource::itmCash];
        steps(170);
        EXPECT_NEAR(panel.hudY, Hud::hudYDef, 0.001) << "there is something new";
        steps(130);
        EXPECT_NEAR(panel.hudY, Hud::hudYDef + 0.126, 0.001);
    }

    GameObject& body = *get(players()[0].obj);
    const Vec2 before = body.position();
    const Rect view = world_view().rect();
    // hudX is a share of the screen's width and is turned into a place in the world here, just
    // above the lower edge.
    body.x = view.left + (view.right - view.left) * panel.hudX();
    body.y = view.bottom - 30;
    steps(1);
    EXPECT_LT(panel.hudSolid, 1);
    EXPECT_EQ(hud().newsSolid, 1);
    body.x = view.left + (view.right - view.left) * 0.9;
    body.y = view.top + (view.bottom - view.top) * 0.45;
    steps(1);
    EXPECT_LT(hud().newsSolid, 1) << "the name of a find makes way, too";
    body.x = before.x;
    body.y = before.y;
    steps(100);
    EXPECT_GT(panel.hudSolid, 0.95);

    // Anyone left who walked below a sign would make it fade and spoil the checks below.
    for (objAllPar& other : instances_all<objAllPar>())
        if (other.player < 0) instance_destroy(other);
    const ObjectiveSign sign = objective_signs().front();
    // below turns a place on the screen into the one in the world that is seen there.
    const Vec2 under_map = world_view().below(minimap_middle);
    auto& target = instance_create<objCivilian>(under_map.x, under_map.y);
    target.hp = target.maxHp = 10;
    steps(30);
    EXPECT_GT(hud().mapSolid, 0.95) << "passers-by don't matter there";
    // The aim is set before each step, as the player's own step may choose another.
    for (int i = 0; i < 30; ++i) {
        get(players()[0].obj)->acting().lockOn = target;
        steps(1);
    }
    EXPECT_LT(hud().mapSolid, 0.9) << "one sees whom one aims at";
    instance_destroy(target);
    steps(60);
    EXPECT_GT(hud().mapSolid, 0.95);
    objectives().totCrystal = {{under_map.x, under_map.y}};
    steps(30);
    EXPECT_LT(hud().mapSolid, 0.9) << "and what one has come to break";
    objectives().totCrystal.clear();
    // The stars are only on the screen for someone who is wanted.
    wanted().notorAm[0] = 3;
    for (const auto& [solid, sign_at] :
         {std::pair{&sign.of->solid, sign.at}, std::pair{&panel.starsSolid, panel.stars},
          std::pair{&panel.hudSolid, Vec2{panel.middle().x, gui_height - 60}}}) {
        // Only the panel has a plate behind its text. It stays solid over passers-by and shops,
        // where the two signs without one fade, but all three give way to an enemy.
        const bool has_plate = solid == &panel.hudSolid;
        const Vec2 at = world_view().below(sign_at);
        auto& passer_by = instance_create<objCivilian>(at.x, at.y);
        steps(3);
        EXPECT_EQ(*solid > 0.95, has_plate) << "one sees who comes below signs, and reads what has a plate";
        instance_destroy(passer_by);
        // Time to become solid again, so that the next thing below it starts from the same state.
        steps(60);
        EXPECT_GT(*solid, 0.95);
        auto& door = instance_create<objEventTrigger>(at.x, at.y);
        steps(3);
        EXPECT_EQ(*solid > 0.95, has_plate) << "likewise over a shop";
        instance_destroy(door);
        steps(60);
        // 70 screen units to the left: he stands beside the sign, and only what he holds reaches
        // below it.
        auto& enemy = instance_create<objCivilian>(at.x - 70 * world_view().scale(), at.y);
        enemy.hp = enemy.maxHp = 10;
        for (int i = 0; i < 5; ++i) {
            get(players()[0].obj)->acting().lockOn = enemy;
            steps(1);
        }
        EXPECT_LT(*solid, 0.9) << "and an enemy's gun";
        instance_destroy(enemy);
        steps(60);
    }
    GameObject& below = *get(players()[1].obj);
    panel.hudMenu = panel.hudMenuG = HudMenu::build;
    for (const bool fights : {false, true}) {
        // The friend is placed anew for each step, as the camera goes with the players and the
        // menu with the picture. The fight is renewed as well, as it runs down.
        for (int i = 0; i < 60; ++i) {
            const Vec2 under_menu = world_view().below({panel.middle().x, gui_height - 60});
            wanted().fight = fights ? 100 : 0;
            below.x = under_menu.x, below.y = under_menu.y;
            steps(1);
        }
        EXPECT_EQ(panel.hudSolid > 0.75, !fights) << "a menu is read over a friend, but for fights";
    }
    panel.hudMenu = panel.hudMenuG = HudMenu::none;

    for (Player& player : players()) player.idle = 0;
    // Counted in steps, 60 to the second: 20 seconds make him away, and a whole minute makes him
    // gone.
    players()[0].idle = 20 * 60;
    EXPECT_TRUE(is_away(0));
    EXPECT_FALSE(is_away(1));
    EXPECT_FALSE(has_left(0));
    players()[0].idle = 60 * 60;
    EXPECT_TRUE(has_left(0));
    press('W');
    EXPECT_FALSE(is_away(0)) << "he is back";
    session().emptyStreets = false;
}

TEST_F(GameFlowTest, FriendsAreForgivenAndMeetAsMuchAsOne) {
    begin("world", 3);
    for (const int slot : {0, 1, 2}) wanted().notorAm[slot] = 3;
    WorldGrid& grid = world_grid();
    // The same number everywhere, so what is read doesn't depend on where the three stand.
    for (int i = 0; i < grid.gridSz; ++i)
        for (int j = 0; j < grid.gridSz; ++j) grid.at(i, j).no = 40;
    steps(400);
    // From 3 down to 1 for all three: being more doesn't make forgetting slower for the last one.
    for (const int slot : {0, 1, 2}) EXPECT_EQ(wanted().notorAm[slot], 1) << slot;
    // Added up over three players it would be 120.
    EXPECT_EQ(game_flow().gridNoOn, 40) << "three get no farther than one";
}

TEST_F(GameFlowTest, TheWorldGoesOnByItself) {
    begin("world");
    WorldGrid& grid = world_grid();
    for (int i = 0; i < grid.gridSz; ++i)
        for (int j = 0; j < grid.gridSz; ++j) {
            Cell& cell = grid.at(i, j);
            cell.no = 40;
            cell.myArea = 1;
            // Marked as not yet on the map, so that there is something left to explore around him.
            cell.map = cell.block = false;
        }
    Weather& sky = weather();
    sky.wind = sky.rain = true;
    sky.cloud = 9999;
    // Wind and rain are on but start from nothing, so anything above 0 has grown in these steps.
    sky.windA = sky.rainA = 0;
    const int explored = world_map().exploredSpots;
    steps(150);
    EXPECT_GT(sky.windA, 0);
    EXPECT_GT(sky.rainA, 0);
    EXPECT_GT(world_map().exploredSpots, explored);
    EXPECT_EQ(game_flow().curArea, 1) << "the area that he is in";
}

TEST_F(GameFlowTest, PanelSlidesAwayToChange) {
    begin("world");
    PlayerHud& panel = hud()[0];
    panel.hudType = panel.hudTypeG = HudType::car;
    steps(60);
    EXPECT_NEAR(panel.hudY, Hud::hudYDef, 0.001);
    panel.hudTypeG = HudType::human;
    steps(3);
    // The old panel is kept until it is out of the picture, which is below 1; only then does the
    // new one take its place.
    EXPECT_EQ(panel.hudType, HudType::car);
    EXPECT_GT(panel.hudY, 1);
    steps(60);
    EXPECT_EQ(panel.hudType, HudType::human);
    EXPECT_NEAR(panel.hudY, Hud::hudYDef, 0.001);

    panel.hudMenuG = HudMenu::build;
    steps(6);
    EXPECT_EQ(panel.hudMenuY, 0);
    panel.hudMenuG = HudMenu::skills;
    // Three steps in, the old menu is still there; after twelve the new one has replaced it.
    steps(3);
    EXPECT_EQ(panel.hudMenu, HudMenu::build) << "still sliding out";
    steps(9);
    EXPECT_EQ(panel.hudMenu, HudMenu::skills);
}

TEST_F(GameFlowTest, WhoHasDiedComesBackBesideAFriendWhoGotAway) {
    begin("yard", 2);
    steps(30);
    const GameObject& lives = *get(players()[1].obj);
    instance_destroy(players()[0].obj);
    for (int i = 0; i < 1000; ++i) {
        // Renewed before each step, so the fight never runs out and the wait for his return
        // doesn't get on.
        wanted().fight = 20;
        steps(1);
    }
    EXPECT_FALSE(players()[0].lives()) << "the other one fights for both";
    // Once the fight is over he still needs more than 850 steps, and is back after 950 at the
    // latest.
    steps(850);
    EXPECT_FALSE(players()[0].lives());
    steps(100);
    ASSERT_TRUE(players()[0].lives());
    EXPECT_LT(point_distance(get(players()[0].obj)->position(), lives.position()), 100);
    EXPECT_FALSE(game_flow().allDead);
}

TEST_F(GameFlowTest, PanelsOfFriendsStandInTheirOrder) {
    for (const int friends : {3, 4}) {
        begin("yard", friends);
        steps(60);
        // Each panel begins where the one before ends or farther right, so neither order nor width
        // lets them overlap.
        for (int slot = 1; slot < friends; ++slot)
            EXPECT_GE(hud().panel_on_screen(slot).left, hud().panel_on_screen(slot - 1).right) << slot;
    }
}

TEST_F(GameFlowTest, WhatPlayersMeetIsExplainedOnce) {
    begin("yard");
    steps(30);
    // What was said at the start is dropped, so that a text below comes from what is met here.
    text_boxes().stext.clear();
    Body& me = body_near_camera();
    players()[0].obj = me;
    auto& spot = instance_create<objDigSpot>(me.x + 300, me.y);
    steps(10);
    EXPECT_TRUE(text_boxes().stext.empty()) << "those lie everywhere: only of who stands beside one";
    // Now near enough, but he is made a vehicle first, to see that distance alone doesn't do it.
    spot.x = me.x + 100;
    me.typeObj = TypeObj::vehicle;
    steps(10);
    EXPECT_TRUE(text_boxes().stext.empty()) << "nobody digs from a car";
    me.typeObj = TypeObj::human;
    steps(10);
    ASSERT_EQ(text_boxes().stext.size(), 1u);
    // He still stands beside it, so a hint that came again would be there now.
    steps(400);
    EXPECT_TRUE(text_boxes().stext.empty());

    auto& customer = instance_create<objCivilian>(me.x + 100, me.y);
    customer.quest = QuestKind::taxi;
    for (const bool busy : {true, false}) {
        // The same customer at the same place: only the running quest decides whether he is
        // explained.
        quests().inQuest = busy;
        steps(2);
        EXPECT_EQ(text_boxes().stext.empty(), busy) << "who drives for another one can't take him";
    }
    quests() = {};
}

TEST_F(GameFlowTest, WhatPlayersComeToIsToldBeforeWhatTheyCarry) {
    objHuman& person = start_in_yard();
    person.item[0] = {ItemId::ammunition, 1};
    steps(5);
    EXPECT_TRUE(can_read("F - Ammunition"));
    person.wepEquip = true;
    // A weapon that was just fired marks a fight, in which hints about the bag would be in the
    // way.
    person.wepCool = 5;
    steps(5);
    EXPECT_FALSE(can_read("F - Ammunition")) << "he fights";
    // Nearer than that, the crystal belongs to the fight, so its text comes although the other is
    // held back.
    auto& crystal = instance_create<objVisCrystal>(person.x + 300, person.y);
    steps(5);
    EXPECT_TRUE(can_read("A crystal")) << "of that fight";
    EXPECT_FALSE(can_read("F - Ammunition"));
    instance_destroy(crystal);
}

TEST_F(GameFlowTest, WhoComesToACrystalReadsOfItsGuardsBeforeTheyMindHim) {
    const objHuman& person = start_in_yard();
    steps(30);
    text_boxes().stext.clear();
    quests().inQuest = true;  // nobody waits for the car by the clock
    quests().curQuest = QuestKind::vehicleDelivery;
    quests().vehBring = &car_taxi;
    // 550 above him is outside the picture but close enough to be told of.
    instance_create<objVisCrystal>(person.x, person.y - 550);
    steps(5);
    ASSERT_EQ(text_boxes().stext.size(), 1U);
    // The text is tied to the reader, as one beside the crystal could not be seen.
    EXPECT_EQ(get(text_boxes().stext[0].follow), &person) << "it is not in the picture yet";
    quests() = {};
}

TEST_F(GameFlowTest, TextsFollowFadeAndGiveWay) {
    begin("world");
    Body& speaker = body_near_camera();
    const int first = show_text({.text = "Hey", .time = 20, .follow = speaker});
    speaker.x += 50;
    speaker.y += 30;
    steps(10);
    ASSERT_EQ(text_boxes().stext.size(), 1u);
    EXPECT_DOUBLE_EQ(text_boxes().stext[0].x, speaker.x);
    EXPECT_DOUBLE_EQ(text_boxes().stext[0].y, speaker.y);
    EXPECT_EQ(text_boxes().stext[0].alpha, 1) << "it can be read";
    // Given the number of the first text, the new one takes its place instead of standing over it.
    const int second = show_text({.text = "Watch out", .time = 20}, first);
    game_step();
    ASSERT_EQ(text_boxes().stext.size(), 1u);
    EXPECT_EQ(text_boxes().stext[0].text, "Watch out");
    // More than its time of 20, with the fading after it.
    steps(31);
    EXPECT_FALSE(is_shown(second));

    game_speed().hold(0.1, 200);
    steps(30);
    const int stays = show_text({.text = "It stays", .time = 20, .driftSpeedY = -1}),
              goes = show_text({.text = "It goes", .time = 20, .slowed = false});
    // At a tenth of the speed 40 steps are 4 of the text's own time. It has drifted by 4 and has
    // 16 left, while the one that isn't slowed has used up its 20 and faded.
    steps(40);
    EXPECT_TRUE(is_shown(stays)) << "as long as all else in slow motion";
    EXPECT_NEAR(text_boxes().stext[0].driftY, -4, 1);
    EXPECT_FALSE(is_shown(goes));
    game_speed() = {};
}
