// Everybody: the players' people and all others. They walk, run, swim, leap over fences, carry weapons, get
// in and out, get hurt and fall. Who does all this differs only by `player`: a slot, or -1 for those who act
// by themselves.
//
//     human.cpp           set-up, the order of a step, and what goes on in every step
//     human_input.cpp     what players do with their controls on foot
//     human_motion.cpp    walking, running, swimming, and how legs and body follow
//     human_leap.cpp      over fences, and from the bank into the sea
//     human_way_out.cpp   out of gaps between houses that nothing leads out of
//     human_pose.cpp      where torso, head, arms and weapon are
//     human_hands.cpp     reloading, drawing and putting away weapons
//     human_contact.cpp   touches: solids, other people, vehicles
//     human_hits.cpp      hits, death, words
//     human_fall.cpp      off their feet: flying, bouncing, lying, getting up again
//     human_boarding.cpp  into vehicles and houses, and out of them
#pragma once

#include "effects/text_boxes.h"
#include "engine/audio.h"
#include "people/human_figure.h"
#include "people/human_mind.h"
#include "players/prompt.h"
#include "world/countdown.h"
#include "world/grid.h"
#include "world/sfx.h"

struct Crew;  // vehicles/crew.h
struct Seat;

class objHuman : public objAllPar, public Acting, public HumanFigure, public HumanMind {
public:
    Acting& acting() override { return *this; }
    bool by_ai() const { return player < 0; }

    // ---- Events
    void create() override;
    void begin_step() override { torsoIndAdd = legOut = 0, lies = false; }
    void on_alarm(int number) override;
    void key_press(int key) override;  // of developers: everybody sits down, players start afresh
    void step() override;
    void body_picture() override { draw_human_dra(*this); }
    void clean_up() override;
    void touch(objAllPar& other);
    void touch_interactive(GameObject& other);

    void contact(GameObject& by) override;
    bool is_spared_by(const GameObject& shooter) const override;
    void hurt(GameObject& by) override;
    void death(GameObject& by) override;
    void use(GameObject& by, objPlayerAction& probe) override;  // spoken to
    double reached_from() const override;
    void drag(GameObject& by, objPlayerAction& probe) override;  // pulled away
    void feed_hud(PlayerHud& panel) override;

    enum Alarm : int { set_up, forget_horn, talk_again };

    // ---- What others may make a person do
    void equip();                                                // after any change of its weapons
    void take_max_hp();                                          // by what the player has learned
    void knock_down(double dir, double strength, double steps);  // thrown off its feet. It gets up again
    void cripple();
    void show_text_talk(TextBox text);   // says it, in place of what it said last
    void listen() { talkCool = false; }  // an answer counts at once
    void step_aside();                   // to the nearest open place, over whatever is in the way
    void come_off_roof();                // likewise, if it has come down on something
    void hum_run();
    void hum_action();  // uses what it stands at, or lets go of whom it pulls

    // ---- Walking
    double maxSpd = 3, runSpd = 4.5, acc = 1, accSwim = 0.4;
    static constexpr double fricWalk = 0.4, fricSwim = 0.06;
    double fric = fricWalk;  // share of the speed that a step takes
    bool run = false, runToggle = false;
    static constexpr double camZoomDef = 0.65;
    bool canMove = true, canSwim = true;
    bool onWater = false;
    int onW = 0, onH = 0;  // its cell

    // ---- Bearing
    Vec2 headAdd;           // where the head is going, from the middle of the body
    double headDirAdd = 0;  // it looks past the aim
    struct Wobb {           // the shoulders swing with the steps
        double am = 4;
        int spd = 15;  // their wave
    } walkWobb;

    // ---- Leaping over fences, or into the sea: over nothing, which is itself
    bool leaps() const { return !jump.over.empty(); }
    bool drawn_above() const { return !swim && (leaps() || jump.cool.running() || outOfWindow); }
    double leapt_high() const { return jump.high; }  // 0 on the ground, 1 over a car
    bool clears_low_things() const { return leaps() || (run && !jump.cool.running()); }
    bool jumpOverReady = false;  // goes over what it runs into

    // ---- Weapons. `wep` is in the hands, or on the back while wepEquip is off
    bool wepEquip = false;
    int curWep = 0;  // place of the one in the hands
    Countdown wepCool, reload;
    enum class Swap : unsigned char { none, lowering, raising } wepSwap = Swap::none;
    void lower_weapon(std::optional<int> then);  // the place of the one that comes up then, or nothing
    void put_weapon_away();
    void draw_weapon();
    void tell_of_other_weapon();  // which key draws the one on his back
    Countdown justSwapped;        // steps until it may fire
    Countdown pulled;             // the trigger, by a player whose shot has yet to leave
    Countdown wantsRounds;        // asked for a reload: begins it once the weapon is drawn
    static constexpr double pressesOnce = 45;
    Countdown keepsPressing = pressesOnce;  // the trigger of a gun that fires once a press: until he reads so
    Countdown wantsWeapon;                  // asked for it on the ground: draws it on his feet
    Vec2 wepAt;                             // in the world; the muzzle is shoot1
    Voice rldSnd;
    void stop_reload();

    // ---- Throwing
    struct Throw {
        Countdown swing;      // the arm swings, and the hands do nothing else
        Countdown cool;       // until the next throw
        double strength = 0;  // how far it will go, up to 1: grows while the key is held
    } gren;

    // ---- Actions
    Countdown actionHoldTmr;
    Prompt prompt;               // what the action key would do
    Ref<GameObject> pressedFor;  // what that was about as the key went down
    bool actsOnLanding = false;  // he has pressed it in the air
    int hint = 0;                // the text below him: what to do now, or why nothing comes of it
    int toldToRun = 0;           // the text above him while a slime sits on him
    void show_hint(std::string words, double time, Color bottom = c_white);
    Ref<objHuman> dragging, dragged;  // whom it pulls, and who pulls it
    bool dragThisPress = false;
    enum class Gesture : unsigned char { none, shovel, construct, skillmenu } customA = Gesture::none;
    struct Dig {  // with the shovel
        enum class Phase : unsigned char { lift, strike, recover } phase = Phase::lift;
        Countdown left = 16;  // steps of the phase
        bool struck = false;  // the blade is in the earth
    } dig;

    // In the middle of something that its player can't break off.
    bool frozen() const { return leaps() || customA == Gesture::shovel || visit.leaving; }

    // ---- Vehicles
    struct Boarding {
        Ref<GameObject> enterVeh;  // on the way into it
        Vec2 door{-1, -1};         // through this one
        bool enterDone = false;    // which let it in
        bool exitVeh = false;      // on the way out
        Vec2 out;                  // to here
        double tmr = 0;            // steps on the way in or out
        double reach = 0;          // a vehicle that is further away has driven off
        Vec2 pushes;               // so a player still steers, as when he pressed the key
    };
    const Boarding& boarding() const { return boarding_; }
    bool boards() const { return !boarding_.enterVeh.empty(); }
    void board(GameObject& vehicle, Vec2 door);
    void walk_off(const GameObject& vehicle, Vec2 out);  // goes there, or is thrown towards it at speed
    void stay_here() { boarding_ = {}; }                 // gives up the way in or out
    bool aiLockVehDoorOnEnter = false;
    Countdown justOut;  // a player has just got out: his key means all else before any car

    bool is_friend(const GameObject& other) const;  // players both

    // ---- On a seat, where everybody can see it. Only vehicles/crew.cpp puts people there and takes them off
    bool seated() const { return !inSeat.empty(); }
    GameObject* seated_on() const { return get_alive(inSeat); }
    void sit_down(GameObject& vehicle);
    bool outOfWindow = false;  // leans out, its legs inside
    void ride(const GameObject& vehicle, const Seat& seat, double turnspd, bool steers);  // in a step
    void stand_up();

    // ---- A visit to a house of the home base
    struct Visit {
        enum class Service : unsigned char { none, home, weapons, restaurant, hospital } service{};
        Ref<GameObject> spot;  // before the house. It goes with it, and ends the visit
        Vec2 inside, door;
        bool leaving = false;
        Countdown patience = 150;  // steps for which he tries to get there
    } visit;
    bool indoors() const {
        return visit.service != Visit::Service::none && point_distance(position(), visit.inside) < 56;
    }
    bool collide = true, collidesWithSolids = true;

    // ---- Health
    bool canDie = true;
    static constexpr double armorMax = 5;
    bool wantedKill = true;  // killing it raises the killer's wanted level
    Countdown inFight;       // until a player's aim takes somebody harmless again
    Countdown lockStays;     // on whom has got behind a wall
    Countdown respite;       // of a player who has just come close to death: no shot hurts him so long
    Countdown stunned;       // steps left without control
    double cola = 0;         // red flash after a hit
    Countdown dripTmr;
    Countdown reeling;    // steps for which a hit keeps it from acting
    Countdown justShged;  // steps until a vehicle can hurt it again
    Countdown sitTmr;     // on the ground for so many steps
    bool sits() const { return sitTmr.running(); }
    bool off_its_feet() const { return tumble.die; }  // whether it gets up again or not

private:
    void hold_action();
    void act_on_landing();
    bool reaches_for(const GameObject& thing) const;  // his key is down for it
    void sway();
    void hang_weapons();
    void upkeep();
    void listen_to_floor(FloorEf floor);

    void follow_controls();
    void choose_item();
    void show_prompt();
    void use_hands();
    void holster_or_drop();
    void lock_on();

    void player_human_step();
    void notice_dead_end();
    void slide();
    void move_body();
    void walk_on();
    void lean_into_run();
    void swim_on();
    void meet_water();
    void climb_out();

    void leap_over(GameObject& obstacle);
    void tell_how_to_leap(const GameObject& obstacle);
    bool pushes_at_fence(const GameObject& one) const;
    void leap_at_vehicle();
    void climb_quay(GameObject& obstacle);
    void begin_leap(GameObject& over, double dir);
    void vault_fence();
    void say_too_high();
    void keep_from_throwing();
    void leap();
    void fly_over();
    struct Span {
        double from, to;
    };
    Span way_over(const GameObject& obstacle) const;
    void pose_leap();
    void move_arms(const Arm& right, const Arm& left);
    void lower_arms();
    Arm arm_at_rest() const;
    void end_leap(double cool, bool heard);

    void pose();
    void place_weapon();
    void blink();
    void pull_body();
    void turn_body();
    SpriteId lying_legs() const;

    void handle_weapon();
    void reload_on();
    void swap_on();

    bool lies_below(const GameObject& other) const;
    bool walks_through(const GameObject& other) const;
    bool is_passed_by(const objHuman& other) const;
    void hit_wall();
    void get_run_over(GameObject& by, double speed);
    void fight_back();
    bool lose_health(double damage, bool stays = false);
    bool is_crime_of(const GameObject* attacker) const;
    void show_death_marker();
    static void flash_red(Vec2 at);
    void show_hit(Vec2 at, double way) const;
    void drip();  // whoever walks on with little health, or slides when dead, leaves a trail of blood
    void greet();

    void throw_body(double dir, double strength, double steps);
    void face(double dir);
    void fall();
    void come_to_rest();
    void settle();

    void stride_to(Vec2 to, double speed);
    void walk_out_of_vehicle();
    void walk_to_vehicle();
    bool thinks_better_of_it(const GameObject& vehicle);
    void visit_house();
    void get_served();

    Boarding boarding_;
    Ref<GameObject> inSeat;
    double hd = 0, cd = 0;  // directions of head and body when the step began

    Vec2 torsoAdd;  // where the torso is going, from the middle of the body
    double sizeG = 1;
    double torsoDirSpdM = 0.08, headDirSpdM = 0.4;
    double wepDisM = 1;  // how far it holds the weapon out
    bool wepDirBendReset = true;
    double torsoWepBendDef = 0;

    struct Steps {
        Countdown tmr;
        FloorEf floor = FloorEf::none;
        SoundId snd1, snd2;  // on it: the left foot, the right one
        bool right = false;
        SoundId next() { return (right = !right) ? snd2 : snd1; }
    } steps;
    Countdown wakeTmr;  // while it swims
    Emitter myEm;
    Loop rustles;
    Repeated leaps_heard, pains_heard;

    Vec2 strollFrom;       // a player walks about near here,
    double strollTmr = 0;  // for so many steps

    Countdown unequipTmr;
    std::optional<int> wepSwapTo;

    struct Jump {
        Ref<GameObject> over;
        double dir = 0;
        Vec2 from;
        double tmr = 0;      // steps since it began
        Countdown extra;     // until it may land in any case
        bool start = false;  // may land behind what is below
        Countdown landing;   // in its knees
        double left = 0;     // steps until it stands again
        double high = 0;     // share of its greatest height
        double grip = 0;     // pixels from where it began to where a hand holds on
        Countdown cool;      // steps until the next one
    } jump;
    Countdown justLeftShore;

    struct Blink {
        Countdown tmr;
        bool shut = false;
    } eyes;

    struct Tumble {
        bool die = false;
        bool reStand = false, reStandCripple = false;  // it will get up; it may be crippled then
        Countdown tmr;                                 // in the air
        double tmrDef = 30;                            // the first time
        double bounces = 1;                            // to come
        Countdown bounceTmr;                           // slides after one
        bool stand = false;                            // was down, and has to grow to its full height
    } tumble;

    bool talkCool = false;
    int curTalk = 0, myText = 0;
};
