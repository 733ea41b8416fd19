// What everything in the world has in common: how it is met, moved, hurt and used.
#pragma once

#include <algorithm>
#include <string_view>

#include "engine/instance.h"
#include "world/countdown.h"

// What an unknown thing is, is<> and as<> tell (engine/instance.h). Only where things pose as others, ask
// what they pass for: this and TypePar. Who falls from the sky is no objHuman or objMech yet, but a human or
// a mech; much breaks or hides people like a bush. The same goes for code that lies too low to know the type.
enum class TypeObj : unsigned char {
    object,
    human,
    vehicle,
    ship,
    mech,
    build,
    breakable,
    wall,
    rock,
    tree,
    bush,
    wreck,
    shore,
    roadblock,
    repair,
    turret,
    fixed,
    lasermaze,
    runner,
    line,
    slime,
    charge,
    egg,
    vine,
    pearl,
    pearlshield,
    none,
    count
};

// How it stands in the way of others.
enum class TypePar : unsigned char {
    fixed,
    solid,
    solids,
    creature,
    bush,
    pickup,
    vine,
    physef,
    shore,
    roadblock0,
    roadblock1,
    laser,
    vis,
    none,
    count
};

// As saved levels have them.
std::string_view name_of(TypeObj kind);
std::string_view name_of(TypePar par);

// Sides of a fight. The players stand with the police, and developers with nobody.
enum class Team : signed char {
    civil = 0,
    police = 1,
    syndicate = 2,
    visitors = 3,
    developers = 5,
    none = -1
};

inline constexpr Color visCol = make_colour_rgb(100, 0, 200);  // of all that the visitors bring

class GameObject;
struct PlayerHud;       // players/hud.h
class objConPar;        // economy/construction/placement.h
class objPlayerAction;  // players/action_probe.h: claimed by who answers
struct Crew;            // vehicles/crew.h: who is aboard
struct MechBays;        // vehicles/mech_record.h: mechs that ride along

inline constexpr double syndiEnemyTmrDef = 1500;  // steps for which the syndicate bears a grudge

// Out of sight of the police and of all who act by themselves: in a bush, or under water.
class Cover {
public:
    bool hides() const { return left.running(); }
    void take(double steps = 2) {  // who is watched can't
        if (!watched.running()) left = steps;
    }
    void watch(double steps) { watched = steps; }
    void lose(double steps) {  // and is watched for so long
        left = 0;
        watch(steps);
    }
    void step(double gs) {
        left.count(gs);
        watched.count(gs);
    }

    struct Bush {
        Ref<GameObject> plant;
        double left = 0;  // without a new touch it is out of it then
    } bush;               // that it walks through; environment/plants.cpp sees to it

private:
    Countdown left, watched;
};

// What only those have who act: people, vehicles, creatures, installations. See GameObject::acting().
struct Acting {
    static constexpr int close_menu = 3;  // alarm: the player's menu on the screen closes
    static constexpr double aim_stays = 45;

    Ref<GameObject> target, follow, lockOn, repair;
    Ref<objConPar> constructing;  // what its player has chosen to build
    Countdown syndiEnemy;         // as long as it runs, the syndicate shoots at it
    bool canRepair = false;
    bool land = false;                          // its pilot gets out, unless something has used the same key
    Vec2 readd;                                 // speed that a contact took, until the alarm gives it back
    static constexpr int give_back_speed = 10;  // that alarm
    Cover cover;
    struct Cam {               // how its player's camera sees it
        double zoom = 1;       // from how far away
        double aheadSpdM = 0;  // how far it runs ahead of the movement
        double lookAhead = 0;  // how far it looks along the aim
    } cam;
    double aimDir = 0;
    double hmove = 0, vmove = 0;  // steering, -1 to 1
    bool canAim = true;           // the player may turn it
    bool looksAhead = false;      // aims where it goes: people with empty hands
    Countdown aimStays;           // on a gamepad, after the last push of the stick; then it looks ahead, too
    double aimA = 0.1;            // how strongly the aim lines show
    Vec2 shoot1, shoot1b;         // muzzles: both barrels of the first gun
    Vec2 shoot2;                  // and the second gun

    bool steers() const { return hmove != 0 || vmove != 0; }
    double way_steered() const { return point_direction(0, 0, hmove, vmove); }
};

// Whatever touches, hurts or uses something else, or answers to it. Messages are plain calls; who has no
// answer of its own loses nothing. The sender is always given, and stays readable as `io` afterwards.
class GameObject : public Instance {
public:
    TypeObj typeObj = TypeObj::object;
    TypePar typePar = TypePar::fixed;
    bool typeCollision = true;   // movers are pushed out of it, sight ends at it
    bool typeBCollision = true;  // shots hit it
    bool typeJumpOver = false;   // a running person leaps over it
    bool typeAiTarget = false;   // AI may choose it as a target
    bool creationClear = true;   // may be removed to keep roads clear
    bool active = true;
    bool explosion = false;                           // the last hit was a blast
    bool police = false, syndi = false, vis = false;  // the side it is on
    signed char player = -1;                          // slot of the player who controls it
    Team team = Team::none;
    short layers = 0;  // drawn layers above the floor, 0 for flat things

    double z = 0, zheight = 4;    // bottom above the floor, and extent upward
    double hs = 0, vs = 0;        // velocity of the body
    double hsadd = 0, vsadd = 0;  // a push on top of it
    double spin = 0, spd = 0;
    double dir = 0, chassiDir = 0;  // where it moves, where it faces
    double weightM = 0;             // mass in pushes
    double hp = 0, maxHp = 0, dmg = 0;
    bool throwsDebris = true;  // where it is shot
    double gs = 1;             // its share of game speed in this step
    double xshake = 0, yshake = 0;
    double windShake = 1;  // how much the wind of a rotor shakes it
    double layerDisM = 0;  // distance between its drawn layers
    double moveM = 1;      // share of its speed that the ground leaves it

    Ref<GameObject> io;       // sender of the last message
    Ref<GameObject> shooter;  // whom to credit for the last hit

    virtual double blast_weight() const { return weightM; }               // when a blast pushes it
    virtual bool is_spared_by(const GameObject&) const { return false; }  // whose bullets fly past it
    virtual void hit_mark() {}                                            // a shot: the mark that it leaves
    virtual void impact() {}                                              // a shot: its spark
    virtual void contact(GameObject& by) { io = by; }                     // something moved into it
    virtual void death(GameObject& by) { io = by; }  // ends a shot at once, a creature only without hp
    virtual void use(GameObject& by, objPlayerAction& probe) {
        (void)by, (void)probe;
    }  // a person's action key
    virtual void drag(GameObject& by, objPlayerAction& probe) {
        (void)by, (void)probe;
    }                                                     // the same key, held
    virtual void seat_taken(GameObject& by) { io = by; }  // a person gets in

    virtual void feed_hud(PlayerHud&) {}  // whatever a player can control shows its values there, each step

    // Is a player who holds it still in the game? People who fall from the sky are, before they have hp.
    virtual bool keeps_player_alive() const { return gt(hp, 0); }

    virtual Crew* crew() { return nullptr; }           // null: carries nobody
    virtual MechBays* mech_bays() { return nullptr; }  // null: no mechs either

    // Who does not act answers with the defaults, and what is written there is forgotten.
    virtual Acting& acting();

    // So many pixels away the action key reaches it: its picture is larger than what collides.
    virtual double reached_from() const { return 0; }

protected:
    virtual void hurt(GameObject& by) { io = by; }             // hit by a shot or blast, which flies on
    friend void strike(GameObject& shot, GameObject& target);  // calls it, nobody else: combat/strike.h
};

// The base of every world entity.
class objAllPar : public GameObject {
public:
    void create() override { windShake = 0; }

protected:
    void hurt(GameObject& by) override;  // stops a shot, and no more
};

// Families that cut across the types.
struct objInterPar : Family<GameObject> {
};  // to be used or entered; people, shots, blasts and probes meet them
struct objObstaclePar : Family<objAllPar> {};  // fixed and too high to vault: walkers steer round them
struct objVisPreyPar : Family<objAllPar> {};   // hunted by visitors outside a swarm

// Vehicles and ships run over whom they meet. Mechs don't, but are machines as well.
inline bool has_hull(const GameObject& one) {
    return one.typeObj == TypeObj::vehicle || one.typeObj == TypeObj::ship;
}
inline bool is_machine(const GameObject& one) { return has_hull(one) || one.typeObj == TypeObj::mech; }
// He is spared the worst: who shoots at him from afar waits for his turn.
inline bool is_player_on_foot(const GameObject& one) {
    return one.player >= 0 && one.typeObj == TypeObj::human;
}
inline bool stops_machines(const GameObject& one) {  // creatures don't
    return one.typeCollision && one.typePar != TypePar::creature;
}

// Does the height of `me`, a mover, shot or probe, reach into the height of what it touched?
bool height_check(const GameObject& me, const GameObject& other);
