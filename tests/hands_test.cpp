// What players hold: weapons, what is in their pockets, and the keys for them.
#include "combat/bullets.h"
#include "combat/grenade.h"
#include "combat/item_weapon.h"
#include "economy/event_trigger.h"
#include "economy/item_pickup.h"
#include "effects/camera.h"
#include "effects/text_boxes.h"
#include "enemies/spare/basic.h"
#include "engine/input.h"
#include "environment/building.h"
#include "people/human_weapons.h"
#include "people/items.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "people_in_the_yard.h"
#include "sprites/effects.h"
#include "sprites/environment.h"
#include "vehicles/vehicle.h"

using HandsTest = PeopleInTheYard;

// In a second, at a run, with what he has in his hands.
TEST_F(HandsTest, WeaponsSlowDownWhoUsesThem) {
    // "way" is the distance in x covered during one measured second, and "sees_ahead" is what the
    // camera's lookAhead should then be.
    struct {
        Weapon weapon;
        bool fires, reloads;
        double way, sees_ahead;
    } const cases[] = {{Weapon::none, false, false, 330, 0},   {Weapon::pistol, false, false, 270, 16},
                       {Weapon::pistol, true, false, 265, 16}, {Weapon::repeater, true, false, 180, 32},
                       {Weapon::pistol, false, true, 177, 16}, {Weapon::sniper, false, false, 270, 96}};
    for (const auto& one : cases) {
        begin(60);
        me->wep = one.weapon;
        me->wepEquip = true;
        // A reload needs both room in the gun and rounds in reserve. A later test fills the pistol
        // to 12, so 5 loaded and 90 spare give R something to do.
        me->ammo = 5, me->backup = 90;
        // This second is a run-up. The start is read only after it, so the distance below is that
        // of the second run alone, with the button or R added.
        hold(1, 'D', vk::shift);
        const double from = me->x;
        input_mouse_button(mb_left, one.fires);
        if (one.reloads)
            hold(1, 'D', vk::shift, 'R');
        else
            hold(1, 'D', vk::shift);
        // Three rows use the pistol, so the name alone would not tell which one failed; the two
        // flags are printed behind it.
        EXPECT_NEAR(me->x - from, one.way, 10) << hwep(one.weapon).name << one.fires << one.reloads;
        EXPECT_NEAR(me->cam.lookAhead, one.sees_ahead, 1) << hwep(one.weapon).name;
        // Let go here, so that a row that fires does not leave the button down for the rows after
        // it.
        input_mouse_button(mb_left, false);
    }
}

// Twice as dear as a pistol, an uzi was swapped for one by who wanted into the car.
TEST_F(HandsTest, ACheaperGunOnTheGroundComesAfterACar) {
    // The same scene both ways round: with an uzi in hand and a pistol on the ground the car
    // answers, with a pistol in hand and an uzi on the ground the gun does.
    for (const bool cheaper : {true, false}) {
        begin(60);
        me->wep = cheaper ? Weapon::uzi : Weapon::pistol;
        me->wep2 = Weapon::revolver;  // else he takes it at once
        objItemWep& gun = place_weapon(cheaper ? Weapon::pistol : Weapon::uzi, me->position());
        steps(30);  // it lies still
        // The gun may have slid while it came to rest, so he is put on the spot where it ended,
        // and the car is then placed from there.
        me->x = gun.x, me->y = gun.y;
        const objVehiclePar& car = put_vehicle(car_adel, me->position() + Vec2{0, 60}, 0);
        steps(1);
        me->aimDir = 90;  // away from the car
        // The two branches are pointers to different classes, so one is cast to the shared base to
        // give the expression a single type.
        EXPECT_EQ(answer_around(*me).by, cheaper ? static_cast<const GameObject*>(&car) : &gun) << cheaper;
    }
}

// Whatever the hands are busy with, the first shot leaves when they are done.
TEST_F(HandsTest, NoPullOfTheTriggerIsLost) {
    enum class First : unsigned char { nothing, draws, changes, reloads };
    // Starts one action, waits "later" steps, holds the trigger for "held" steps and counts the
    // rounds gone. The trigger time and the rest add up to 120 steps, so "held" must not exceed
    // 120.
    const auto shots_after = [this](First first, int later, int held) {
        begin(60);
        me->wep = Weapon::pistol, me->wep2 = Weapon::revolver;
        me->equip();
        // For a change or a reload the gun is already out; in the other two cases it begins put
        // away, so the shot has to wait for the drawing.
        me->wepEquip = first == First::changes || first == First::reloads;
        // For a reload the gun starts empty, so a shot can only come from the 12 rounds that the
        // reload brings in.
        me->ammo = first == First::reloads ? 0 : 6, me->ammo2 = 6;
        me->backup = 12;
        // With nothing first this also yields R, but the key is then not pressed.
        const int key = first == First::draws ? 'Q' : first == First::changes ? '1' : 'R';
        if (first != First::nothing) hold(1.0 / 60, key);
        steps(later);
        input_mouse_button(mb_left, true);
        steps(held);
        input_mouse_button(mb_left, false);
        steps(120 - held);
        // After a reload the count starts from 12, else from 6, which both weapons hold, so it
        // works after a change too. A reload that had not ended would show as 12 - 0 = 12, so a
        // result of 0 also proves that it did.
        return (first == First::reloads ? 12 : 6) - me->ammo;
    };
    EXPECT_EQ(shots_after(First::nothing, 0, 4), 1) << "a click draws it and shoots";
    EXPECT_EQ(shots_after(First::nothing, 0, 100), 1) << "a pistol shoots once for each click";
    // The pull is moved through the drawing of the gun, from straight after the key to 15 steps
    // later, and must give one shot each time.
    for (const int later : {0, 5, 10, 15}) EXPECT_EQ(shots_after(First::draws, later, 30), 1) << later;
    EXPECT_EQ(shots_after(First::changes, 3, 30), 1);
    EXPECT_EQ(shots_after(First::reloads, 10, 80), 1);
    EXPECT_EQ(shots_after(First::reloads, 0, 4), 0) << "he has thought better of it";
}

TEST_F(HandsTest, WhoIsShotHasAMomentAndLeavesHisWeaponsWhereHeFalls) {
    add_item(*me, ItemId::syndicard, 1);
    me->wep2 = Weapon::uzi;
    me->ammo2 = 7;
    // The bullet is handed to hurt directly and removed again, with no step between, so repeated
    // calls strike him at the same moment and do not depend on flight or collision.
    const auto get_shot = [this] {
        auto& shot = instance_create<objBullet>(me->x - 10, me->y);
        shot.dmg = 2;
        me->hurt(shot);
        instance_destroy(shot);
    };
    me->hp = 9;
    hit(*me, 10);
    EXPECT_EQ(me->hp, 1) << "the next blow is the last";
    // Enough steps for the moment of grace after a blow to run out, so that the next round of
    // shots starts afresh.
    steps(70);
    me->hp = me->maxHp;
    // Twenty bullets of 2 carry 40 damage, yet within one moment they may not bring him below 5.
    for (int i = 0; i < 20; ++i) get_shot();
    EXPECT_EQ(me->hp, 5) << "time to get away";
    steps(70);
    // After the pause three bullets of 2 make 6, more than the 5 he had left, so this time he
    // falls.
    for (int i = 0; i < 3; ++i) get_shot();
    steps(2);
    int lost = 0;
    for (const objItemWep& one : instances<objItemWep>()) {
        if (one.lostBy < 0) continue;  // a pistol, as he gets anew
        ++lost;
        EXPECT_EQ(one.wep, Weapon::uzi);
        EXPECT_EQ(one.ammo, 7);
        EXPECT_LT(point_distance(one.position(), me->position()), 60);
    }
    EXPECT_EQ(lost, 1);
    // An ASSERT, because the next line reads the first item and must not run when there is none.
    ASSERT_EQ(instance_number<objItemItem>(), 1);
    EXPECT_EQ((*instances<objItemItem>().begin()).getitem, ItemId::syndicard);
}

TEST_F(HandsTest, KeysChangePutAwayAndDropWeapons) {
    me->wep = Weapon::pistol;
    me->wep2 = Weapon::uzi;
    me->wepEquip = true;
    // Holds a key, gives the action 0.8 seconds to end, and returns the weapon in his hands and
    // whether it is out. The length matters for Q: 0.1 puts the gun away, 0.5 drops it.
    const auto after = [this](int key, double held) {
        hold(held, key);
        seconds(0.8);
        return std::pair{me->wep, me->wepEquip};
    };
    me->ammo = 1;
    // With one round left this starts a reload, which the change of weapon right after it has to
    // break off.
    hold(0.05, 'R');
    EXPECT_EQ(after('1', 0.05), (std::pair{Weapon::uzi, true})) << "who is in a hurry gives up a reload";
    EXPECT_EQ(after('1', 0.05), (std::pair{Weapon::pistol, true}));
    me->ammo = 1, me->backup = 30;
    after('R', 0.05);
    seconds(1);
    EXPECT_EQ(me->ammo, 12);
    EXPECT_EQ(after('Q', 0.1), (std::pair{Weapon::pistol, false}));
    EXPECT_EQ(after('R', 0.05), (std::pair{Weapon::pistol, false})) << "it is full";
    me->ammo = 0;
    // The same key did nothing while the gun was full. Now it is empty, so R takes it out first;
    // the rounds are checked a second later, when the reload has had time to follow.
    EXPECT_EQ(after('R', 0.05), (std::pair{Weapon::pistol, true}));
    seconds(1);
    EXPECT_EQ(me->ammo, 12) << "he draws it and reloads";
    after('Q', 0.1);
    EXPECT_EQ(after('1', 0.05), (std::pair{Weapon::uzi, true})) << "the other one, as the words for it tell";
    EXPECT_EQ(after('1', 0.05), (std::pair{Weapon::pistol, true}));
    // The pistol is gone from his hands but wepEquip stays true: empty hands count as being out.
    // The uzi is still in the second slot, so just one weapon lies on the ground.
    EXPECT_EQ(after('Q', 0.5), (std::pair{Weapon::none, true})) << "held, it lets go";
    EXPECT_EQ(instance_number<objItemWep>(), 1);
}

TEST_F(HandsTest, WhoseGunIsSilentReadsHowToGoOn) {
    // Pulls the trigger once and returns the first text shown, or an empty string if there is
    // none. No steps run between calls, so wepCool is cleared by hand to keep an earlier pull from
    // blocking this one.
    const auto told = [this] {
        text_boxes().stext.clear();
        me->wepCool = 0;
        hum_shoot(*me);
        return text_boxes().stext.empty() ? std::string() : text_boxes().stext[0].text;
    };
    me->wepEquip = true;
    me->ammo = me->backup = 0;
    EXPECT_EQ(told(), "Out of ammunition: buy more");
    // The store is put 500 to his left, which is where the word at the end of the expected text
    // comes from.
    auto& door = instance_create<objEventTrigger>(me->x - 500, me->y);
    door.trigger = Opens::weaponStore;
    EXPECT_EQ(told(), "Out of ammunition: weapon store left");
    instance_destroy(door);
    place_weapon(Weapon::uzi, me->position() + Vec2{200, 0});
    EXPECT_EQ(told(), "Out of ammunition: fetch a gun");
    me->wep2 = Weapon::uzi;
    me->ammo2 = 5;
    // The uzi on the ground is still there, so a loaded second weapon is advised before one that
    // he would have to fetch.
    EXPECT_EQ(told(), "1 - Other weapon");
    me->ammo2 = 0;
    add_item(*me, ItemId::ammunition, 1);
    text_boxes().stext.clear();
    // Here the text comes from the change itself, without a pull of the trigger: the uzi he takes
    // out is empty, but he carries ammunition for it.
    hum_swap_start(*me, 1);
    steps(60);
    ASSERT_FALSE(text_boxes().stext.empty());
    EXPECT_EQ(text_boxes().stext[0].text, "R - Load Uzi");
    hum_swap_start(*me, 0);
    steps(60);
    // With rounds in the gun, the silence after the first shot can only come from the trigger
    // being held.
    me->ammo = 5;
    text_boxes().stext.clear();
    input_mouse_button(mb_left, true);
    steps(70);
    input_mouse_button(mb_left, false);
    ASSERT_FALSE(text_boxes().stext.empty());
    EXPECT_EQ(text_boxes().stext[0].text, "Press again for each shot") << "he only holds the trigger";
}

TEST_F(HandsTest, TheAimLocksOnWhoFightsPlayersBeforeAnybodyElse) {
    objCivilian &near = civilian(me->position() + Vec2{200, 0}),
                &behind = civilian(me->position() - Vec2{50, 0});
    objCivilian& enemy = civilian(me->position() + Vec2{400, 50});
    // One fresh press of the aim button with the pointer far to the right. It checks that he aims
    // at whatever was found, or at the pointer if nothing was, then lets go. Presses soon after
    // each other count as moving on to the next target, so the order of the calls matters.
    const auto lock = [this] {
        input_mouse_move(1900, 540);
        steps(2);
        input_mouse_button(mb_right, true);
        steps(2);
        const GameObject* found = get(me->lockOn);
        const Vec2 goal = found ? found->position() : Vec2{mouse_x(), mouse_y()};
        EXPECT_NEAR(angle_difference(me->aimDir, point_direction(me->position(), goal)), 0, 1);
        input_mouse_button(mb_right, false);
        steps(2);
        return found;
    };
    me->wepEquip = true;
    objCivilian& mate = civilian(me->position() + Vec2{120, 0});
    // This makes him count as a player. He stands at 120, nearer than the passer-by at 200, and is
    // still passed over.
    mate.player = 1;
    EXPECT_EQ(lock(), &near);
    for (objHuman* attacked : {static_cast<objHuman*>(me), static_cast<objHuman*>(&mate)}) {
        enemy.target = *attacked;
        EXPECT_EQ(lock(), &enemy);
    }
    objBuild& house =
        put_building<objBuildPlain>(me->position() + Vec2{700, 0}, {.sprite = spr::build_syndi});
    house.syndi = true;
    me->syndiEnemy = 100;
    EXPECT_EQ(lock(), &enemy) << "not the house before him";
    // The house now stands at 250, between him and the enemy at 400. The passer-by at 200 is in
    // front of it, but is not taken either.
    house.x = me->x + 250;
    steps(1);
    EXPECT_EQ(lock(), nullptr) << "he stands behind it, and a passer-by is no enemy";
    instance_destroy(house);
    me->syndiEnemy = 0;
    objVehiclePar& left =
        put_vehicle(car_popo, me->position() + Vec2{300, 0}, 90);  // its crew stands beside it
    left.target = *me;
    EXPECT_EQ(lock(), &enemy);
    // Now about 32 degrees off the line to the pointer (250 down on 400 across), while the car is
    // straight ahead; a person who attacks still comes before it.
    enemy.y = me->y + 250;
    EXPECT_EQ(lock(), &enemy) << "he is in the picture, and shoots";
    // Pressed by hand and kept down, since lock() lets go: the next checks are about a lock that
    // changes while the button is held.
    input_mouse_button(mb_right, true);
    steps(2);
    enemy.hp = 0;  // he still tumbles
    steps(2);
    EXPECT_EQ(get(me->lockOn), nullptr) << "it moves on to nobody who does no harm";
    instance_destroy(enemy);
    objCivilian& next = civilian(me->position() + Vec2{400, 50});
    next.target = *me;
    steps(2);
    EXPECT_EQ(get(me->lockOn), &next) << "he holds the key, and somebody comes";
    instance_destroy(next);
    input_mouse_button(mb_right, false);
    steps(2);
    EXPECT_EQ(lock(), nullptr) << "he has pressed once more than there were enemies";
    // Just before this nobody was found, though the passer-by stood there. After the wait the
    // fight is forgotten and he can be locked on again.
    seconds(4.5);
    EXPECT_EQ(lock(), &near);
    EXPECT_NE(lock(), &behind);
    behind.target = *me;
    EXPECT_EQ(lock(), &behind) << "rather than a passer-by before him";
    behind.target = nullptr;
    seconds(4.5);
    input_mouse_button(mb_right, true);
    steps(2);
    EXPECT_EQ(get(me->lockOn), &near);
    // The button is still down and the lock is on the passer-by, so this shows that a new attacker
    // takes it over without another press.
    behind.target = *me;
    steps(2);
    EXPECT_EQ(get(me->lockOn), &behind) << "also when he turns on him later";
    behind.target = nullptr;
    input_mouse_button(mb_right, false);
    steps(2);
    seconds(4.5);
    // The passer-by is now some 11 degrees off the line and the car some 28. That is too far for
    // both, though an attacker was taken at 32.
    near.y += 40;
    left.y += 160;
    EXPECT_EQ(lock(), nullptr) << "they are only near the line";
    left.y = me->y;
    input_mouse_button(mb_right, true);
    steps(2);
    EXPECT_EQ(get(me->lockOn), &left);
    // He gets out while the lock is on the car, and it has to pass to him with the button still
    // held.
    objCivilian& driver = civilian(left.position() + Vec2{0, 100});
    driver.target = *me;
    steps(2);
    EXPECT_EQ(get(me->lockOn), &driver) << "he has got out of it, and shoots";
}

// Before him stands the empty car of the officers, who are after his friend.
TEST_F(HandsTest, WhoDoesNotAimLocksOnTheNearestAttackerAllRoundAndOnNoCar) {
    objHuman& mate = bring_friend(me->position() + Vec2{0, 60});
    const int pad = players()[1].pad = input_gamepad_connect();
    put_vehicle(car_popo, mate.position() + Vec2{200, 0}, 90);
    const auto lock = [&] {
        // A lock turns him towards its target, so he is made to face the car again before each
        // press.
        mate.aimDir = 0;
        input_gamepad_button(pad, gp::shoulderl, true);
        steps(2);
        const GameObject* found = get(mate.lockOn);
        input_gamepad_button(pad, gp::shoulderl, false);
        steps(2);
        return found;
    };
    EXPECT_EQ(lock(), nullptr);
    auto& creature = instance_create<objVisBasic>(mate.x - 150, mate.y);
    EXPECT_EQ(lock(), &creature) << "though it hunts nobody yet";
    instance_destroy(creature);
    auto& officer = instance_create<objGov>(mate.x - 250, mate.y);
    human_extract(officer, new_human(human_popo));
    // It is the other player who is wanted, yet the friend's lock now finds the officer, who has
    // been given no target himself.
    wanted_add(me, 1, 1);
    EXPECT_EQ(lock(), &officer);
    // About 209 away, against 250 for the first officer, so distance alone would choose this one.
    // The van is then put at 100, 30, exactly halfway along the line to him.
    auto& covered = instance_create<objGov>(mate.x + 200, mate.y + 60);
    human_extract(covered, new_human(human_popo));
    covered.target = mate;
    put_vehicle(car_vann, mate.position() + Vec2{100, 30}, 90);
    EXPECT_EQ(lock(), &officer) << "the nearer one stands behind a van";
    // The players' settings are shared beyond this test, so they are put back to their defaults.
    players() = {};
}

// With his thumb off the stick that aims, he runs down.
TEST_F(HandsTest, TheGunOfAGamepadGoesAlongWithWhoRunsButStaysInAFight) {
    for (const bool fights : {false, true}) {
        begin(60);
        players()[0].device = Device::gamepad;
        const int pad = players()[0].pad = input_gamepad_connect();
        me->wepEquip = true;
        me->wep = Weapon::pistol;
        objCivilian& other = civilian(me->position() + Vec2{600, 40});
        if (fights) other.target = *me;
        // Two steps of the right stick set the aim to 0. After that only the left stick is pushed,
        // downwards.
        input_gamepad_axis(pad, gp::axisrh, 1);
        steps(2);
        input_gamepad_axis(pad, gp::axisrh, 0);
        input_gamepad_axis(pad, gp::axislv, 1);
        steps(30);
        EXPECT_EQ(me->aimDir, 0) << "he reaches for another button";
        // He has run down meanwhile, so the other is brought level with him again; otherwise an
        // aim kept on the enemy would no longer be 0.
        other.x = me->x + 600, other.y = me->y;
        steps(30);
        // 270 is down, the way he runs. Without a fight the aim has followed him by now, with an
        // enemy there it remains on him.
        EXPECT_NEAR(me->aimDir, fights ? 0 : 270, 1);
        input_gamepad_disconnect(pad);
    }
    players() = {};
}

// He aims roughly, as people do who look at everything at once.
TEST_F(HandsTest, ShotsMeetWhomTheyAreMeantFor) {
    const struct {
        double beside;  // the pointer
        bool fights_him, hit;
        const char* why;
    } cases[] = {{0, false, true, "whom he points at"},
                 {45, true, true, "an enemy close to the pointer"},
                 {45, false, false, "but no passer-by"},
                 {110, true, false, "he aims at something else"}};
    for (const auto& one : cases) {
        begin(60);
        me->wepEquip = true;
        input_mouse_move(1400, 540);
        // The camera follows the pointer, so it is given time to settle before mouse_x and mouse_y
        // are used to place the target in the world.
        steps(60);
        objCivilian& other = civilian(Vec2{mouse_x(), mouse_y() + one.beside});
        if (one.fights_him) other.target = *me;
        const double whole = other.hp;
        hum_shoot(*me);
        steps(20);
        EXPECT_EQ(other.hp < whole, one.hit) << one.why;
    }
}

// At an enemy 400 px away.
TEST_F(HandsTest, ShotsForgiveAThumbMoreThanAMouse) {
    // Degrees between the stick and the enemy. At 400 px a straight shot would pass about 78 px
    // beside him at 11 degrees and about 115 px at 16.
    for (const auto& [off, hit] : {std::pair{11.0, true}, {16.0, false}}) {
        begin(60);
        players()[0].device = Device::gamepad;
        const int pad = players()[0].pad = input_gamepad_connect();
        me->wepEquip = true;
        // Cosine and sine together make a push of length 1, so both cases have the stick fully out
        // and differ only in direction.
        input_gamepad_axis(pad, gp::axisrh, dcos(off));
        input_gamepad_axis(pad, gp::axisrv, dsin(off));
        steps(30);
        objCivilian& other = civilian(me->position() + Vec2{400, 0});
        other.target = *me;
        const double whole = other.hp;
        hum_shoot(*me);
        steps(20);
        EXPECT_EQ(other.hp < whole, hit) << off;
        input_gamepad_disconnect(pad);
    }
    players() = {};
}

TEST_F(HandsTest, ShotsFlyPastFriendsWhomNobodyPointsAt) {
    // How far to his right the pointer is, in the world: 200 is on the friend, 400 is beyond him
    // on the same line.
    for (const double pointer : {200, 400}) {
        begin(60);
        const objHuman& friendly = bring_friend(me->position() + Vec2{200, 0});
        me->wepEquip = true;
        input_mouse_move(1900, 540);
        steps(60);
        // Turns a place in the world into one on the screen, whose middle is at 960. With the
        // camera 100 to his right and a zoom of 0.5, a pointer of 200 gives 960 + 100 / 0.5 =
        // 1160. The camera has to have settled first, and only a few steps follow, so that it
        // hardly moves on.
        input_mouse_move(960 + (me->x + pointer - camera()->x) / camera()->zoom, 540);
        steps(3);
        const double whole = friendly.hp;
        hum_shoot(*me);
        steps(20);
        EXPECT_EQ(friendly.hp < whole, pointer == 200);
    }
}

TEST_F(HandsTest, KeysChooseTheNextThingAndTheOneBefore) {
    me->item = {{{ItemId::grenade, 1}, {ItemId::sonido, 1}, {ItemId::vest, 1}}};
    me->itemCur = 0;
    // Key 3 goes 0, 1, 2 and round to 0; key 2 goes from 0 back to 2 and then to 1.
    for (const auto& [key, chosen] : {std::pair{'3', 1}, {'3', 2}, {'3', 0}, {'2', 2}, {'2', 1}}) {
        hold(0.05, key);
        seconds(0.2);
        EXPECT_EQ(me->itemCur, chosen);
    }
}

// Also with his gun put away, while he looks where he goes.
TEST_F(HandsTest, WhoWalksThrowsToWhereHeAims) {
    // Presses and lets go the given key, checks that he is still walking, and returns the
    // direction in which the grenade flies. It takes the first grenade there is, so each call
    // needs a yard without older ones.
    const auto thrown = [this](const std::function<void(bool down)>& key) {
        for (const bool down : {true, false}) {
            key(down);
            steps(3);
        }
        EXPECT_GT(me->hs, 1);
        const objGrenade& grenade = *instances<objGrenade>().begin();
        return point_direction(0, 0, grenade.hs, grenade.vs);
    };
    input_key('D', true);
    input_mouse_move(960, 100);
    seconds(0.5);
    // The pointer's direction depends on where he is in the picture as he walks, hence the 20
    // degrees of play; the stick below gives the direction itself and is held to 1.
    EXPECT_NEAR(thrown([](bool down) { input_key('F', down); }), 90, 20);
    input_key('D', false);

    begin(60);
    players()[0].device = Device::gamepad;
    const int pad = players()[0].pad = input_gamepad_connect();
    input_gamepad_axis(pad, gp::axislh, 1);
    input_gamepad_axis(pad, gp::axisrv, -1);
    seconds(0.5);
    EXPECT_NEAR(thrown([pad](bool down) { input_gamepad_button(pad, gp::triggerr, down); }), 90, 1);
    input_gamepad_disconnect(pad);
    players() = {};
}

TEST_F(HandsTest, OnePressUsesOneThing) {
    me->wep = Weapon::pistol;
    const struct {
        std::array<ItemId, 2> carried;
        int chosen;
        char key;  // chooses the other one
    } cases[] = {{{ItemId::grenade, ItemId::ammunition}, 1, '3'},
                 {{ItemId::ammunition, ItemId::sonido}, 0, '2'},
                 {{ItemId::vest, ItemId::grenade}, 0, '3'}};
    for (const auto& [carried, chosen, key] : cases) {
        // Without reserve rounds and armor, the ammunition and the vest have something to fill
        // when they are used.
        me->backup = 0;
        me->armor = 0;
        me->item = {{{carried[0], 1}, {carried[1], 1}}};
        me->itemCur = chosen;
        for (int press = 0; press < 2; ++press) {
            hold(0.3, 'F');
            seconds(0.3);
            // What is used up leaves the list and the rest moves to the front. With 0 chosen, the
            // second thing slides to slot 0; with 1 chosen, the first stays there. Either way 1 -
            // chosen was left, and the second press must not use it.
            EXPECT_EQ(me->item[0].id, carried[static_cast<std::size_t>(1 - chosen)]) << "not chosen";
        }
        hold(0.1, key);
        hold(0.3, 'F');
        seconds(0.3);
        EXPECT_EQ(me->item[0].id, ItemId::none);
        seconds(1);
    }
    me->item = {{{ItemId::shovel, 1}, {ItemId::grenade, 1}}};
    me->itemCur = 0;
    input_key('F', true);
    seconds(0.2);
    // The key that uses things is still down from the shovel while the grenade is chosen. The hold
    // that follows is therefore no new press, and the grenade has to remain.
    hold(0.1, '3');
    hold(0.3, 'F');
    EXPECT_EQ(me->item[1].id, ItemId::grenade) << "chosen while the key was down";
}
