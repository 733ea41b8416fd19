// fights [--from SEED] [--games N] [--jobs N] [FIGHT ...]: who wins against officers, soldiers of the
// syndicate and visitors in the yard, by mouse, also with clumsy hands, by gamepad, and by gamepad with the
// aim locked? How long do those who die have after the first hit? And how many shots come from outside the
// picture?
#include <cstdio>

#include "combat/bullets.h"
#include "effects/world_view.h"
#include "enemies/charge.h"
#include "enemies/egg.h"
#include "enemies/line.h"
#include "enemies/pearl.h"
#include "enemies/pearl_fort.h"
#include "enemies/runner.h"
#include "enemies/slime.h"
#include "enemies/syndi.h"
#include "enemies/triangle.h"
#include "enemies/worm.h"
#include "engine/input.h"
#include "fighter.h"
#include "keys_player.h"
#include "many_games.h"
#include "people/human_weapons.h"
#include "people/items.h"
#include "people/kinds.h"
#include "people/wanted.h"
#include "vehicles/kinds.h"
#include "world/game_flow.h"

namespace {

enum class Feet : unsigned char { stand, run_about, walk_off, run_off };
// The order counts. send() takes whatever comes after soldiers for a creature and finds its type
// by the distance from runners, and play() gives egg and all that follows more time and trips to
// rest. A new foe has to go into its group here, and into the table in send() at the same place.
enum class Foes : unsigned char {
    officers,
    enforcers,
    soldiers,
    runners,
    blobs,
    chargers,
    spitters,
    weavers,
    mixed,
    egg,
    pearl,
    worm
};
// The rows below fill this by position, so a field put in the middle would shift their values. The
// last fields have defaults, and a row may stop before them.
struct Fight {
    const char *name, *words;
    Foes foes;
    int count;                     // soldiers stand in a row, as before a cage
    double distance;               // 0: anywhere in the picture
    Feet feet;                     // who walks or runs off doesn't shoot
    bool drawn = true;             // the weapon, or he only clicks
    bool parked = false;           // a car, behind his back
    Weapon weapon = Weapon::none;  // in place of the first pistol
    bool loots = false;            // takes the guns of the dead
};
constexpr Fight fights[] = {
    {"clicks1", "only clicks and runs, 1 officer", Foes::officers, 1, 0, Feet::run_about, false},
    {"clicks2", "only clicks and runs, 2 officers", Foes::officers, 2, 0, Feet::run_about, false},
    {"clicks4", "only clicks and runs, 4 officers", Foes::officers, 4, 0, Feet::run_about, false},
    {"near", "stands, 1 officer at 200 px", Foes::officers, 1, 200, Feet::stand},
    {"far", "stands, 1 officer at 350 px", Foes::officers, 1, 350, Feet::stand},
    {"edge", "stands, 1 officer at 480 px", Foes::officers, 1, 480, Feet::stand},
    {"two", "runs, 2 officers", Foes::officers, 2, 0, Feet::run_about},
    {"car", "stands, 1 officer at 350 px, a car behind", Foes::officers, 1, 350, Feet::stand, true, true},
    {"enforcers", "runs, 2 enforcers", Foes::enforcers, 2, 0, Feet::run_about},
    {"soldier", "runs, 1 soldier", Foes::soldiers, 1, 300, Feet::run_about},
    {"soldiers", "runs, 2 soldiers", Foes::soldiers, 2, 300, Feet::run_about},
    {"cage", "runs, 4 soldiers", Foes::soldiers, 4, 300, Feet::run_about},
    {"loots", "runs, 4 soldiers, takes their guns", Foes::soldiers, 4, 300, Feet::run_about, true, false,
     Weapon::none, true},
    {"rifle", "runs, 4 soldiers, has a rifle", Foes::soldiers, 4, 300, Feet::run_about, true, false,
     Weapon::ak47},
    {"stands", "stands, 4 soldiers", Foes::soldiers, 4, 300, Feet::stand},
    {"walks", "walks away from 4 soldiers", Foes::soldiers, 4, 300, Feet::walk_off, false},
    {"runs", "runs away from 4 soldiers", Foes::soldiers, 4, 300, Feet::run_off, false},
    {"runners", "runs, 2 runners", Foes::runners, 2, 0, Feet::run_about},
    {"blobs", "runs, 2 blobs", Foes::blobs, 2, 0, Feet::run_about},
    {"chargers", "runs, 2 chargers", Foes::chargers, 2, 0, Feet::run_about},
    {"spitters", "runs, 2 spitters", Foes::spitters, 2, 0, Feet::run_about},
    {"weavers", "runs, 2 weavers of vines", Foes::weavers, 2, 0, Feet::run_about},
    {"swarm", "runs, 5 of a swarm", Foes::mixed, 5, 0, Feet::run_about},
    {"egg", "runs, an egg and all that hatches", Foes::egg, 1, 450, Feet::run_about},
    {"egg_rifle", "the same, has a rifle", Foes::egg, 1, 450, Feet::run_about, true, false, Weapon::assault},
    {"worm", "runs, a giant worm, has a rifle", Foes::worm, 1, 450, Feet::run_about, true, false,
     Weapon::assault},
    {"nest", "runs, a pearl and its worm, has a rifle", Foes::pearl, 1, 900, Feet::run_about, true, false,
     Weapon::assault},
};

// What one game yields. play() and watch_foes() fill it, and tell() takes another one to add up
// the counts of a whole row.
struct Result {
    bool won = false;
    double health = 0;
    int shots = 0, unseen = 0;     // of the enemies, and from outside the picture
    int fighting = 0, moving = 0;  // steps of theirs
    int dying = 0;                 // steps from the first hit to death
    int trips = 0;                 // back to a shop, for a bite and rounds
};

// ---- The enemies

void send(const Fight& fight) {
    if (fight.foes > Foes::soldiers) {
        // In the order of Foes from runners on. There egg has the value 9 and runners 3, so an egg
        // fight takes entry 6, which is objEgg.
        const TypeId creatures[] = {type_of<objVisRunner>(), type_of<objVisSlime>(), type_of<objVisCharge>(),
                                    type_of<objVisTri>(),    type_of<objVisLine>(),  any_visitor(),
                                    type_of<objEgg>(),       type_of<objVisPearl>(), type_of<objGigaWorm>()};
        const TypeId kind = creatures[static_cast<int>(fight.foes) - static_cast<int>(Foes::runners)];
        for (int i = 0; i < fight.count; ++i) {
            const Vec2 at = free_place(fight.distance);
            // A swarm draws anew for each creature; the single draw in the table would make all
            // five alike.
            instance_create(fight.foes == Foes::mixed ? any_visitor() : kind, at.x, at.y);
        }
        return;
    }
    if (fight.foes != Foes::soldiers) {
        set_stars(*me(), fight.foes == Foes::enforcers ? 3 : 1);
        for (int i = 0; i < fight.count; ++i)
            send_officer(free_place(fight.distance), fight.foes == Foes::enforcers ? human_enfo : human_popo);
        return;
    }
    // The soldiers share one post and one direction; a free place for each would scatter them.
    const Vec2 post = free_place(fight.distance);
    const double aim = point_direction(post, me()->position());
    for (int i = 0; i < fight.count; ++i) {
        // The row runs across the line to the player and has its middle at the post. With four
        // soldiers the offsets are -48, -16, 16 and 48 pixels. The 2.0 keeps the half in 1.5,
        // which a division of whole numbers would lose.
        const Vec2 at = post + polar(32 * (i - (fight.count - 1) / 2.0), aim + 90);
        place_syndi_guard(at.x, at.y, aim);
    }
    me()->acting().syndiEnemy = syndiEnemyTmrDef;
}

bool is_visitor(const objAllPar& one) {
    return is<objVisPar>(one) || is<objEgg>(one) || is<objVisPearl>(one) || is<objGigaWorm>(one);
}

// Of people only police and syndicate led by the computer count, so neither the player nor a
// passer-by does. The dead drop out by their health, or the fight would go on for as long as a
// body lies there.
bool is_foe(const objAllPar& one) {
    const objHuman* person = as<objHuman>(&one);
    return gt(one.hp, 0) && (person ? (one.police || one.syndi) && person->by_ai() : is_visitor(one));
}

// What can be hurt now: eggs before the pearl, and the worm while its blades are away.
bool is_open(const objAllPar& one) {
    if (is<objVisPearl>(one)) return instance_number<objEgg>() == 0;
    // A worm with no blades to be found counts as closed, and so does one with blades at 60 pixels
    // or less.
    const auto* blades = instance_nearest<objGigaWormAtk>(one.x, one.y);
    return !is<objGigaWorm>(one) || (blades && point_distance(one.position(), blades->position()) > 60);
}

// With true it finds whom to shoot at, who must be open and in the picture; with false whom to run
// to or flee from. A worm behind its blades is still found with false, a closed pearl in neither
// case. Null if nobody fits. It reads me() to compare two foes, so he has to be alive.
const GameObject* nearest_foe(bool in_picture) {
    const objAllPar* nearest = nullptr;
    // People get the 200 pixels as well, which changes nothing where all foes are people. A
    // visitor at 300 pixels goes before an egg at 150, which counts as 350.
    const auto way = [](const objAllPar& one) {  // nests can wait
        return point_distance(one.position(), me()->position()) + (is<objVisPar>(one) ? 0 : 200);
    };
    for (const objAllPar& one : instances<objAllPar>())
        if (is_foe(one) && !(is<objVisPearl>(one) && !is_open(one)) &&
            (!in_picture || (is_open(one) && world_view().rect().contains(one.position()))) &&
            (!nearest || way(one) < way(*nearest)))
            nearest = &one;
    return nearest;
}

// A nest that he has left falls asleep, and waits for him.
const GameObject* sleeping_foe() {
    // instances_all walks the sleeping ones, too. The first that fits will do, whatever its
    // distance; a pearl comes last, after eggs and worm.
    for (const objAllPar& one : instances_all<objAllPar>())
        if (is_foe(one) && !is<objVisPar>(one) && !is<objVisPearl>(one)) return &one;
    for (const objVisPearl& one : instances_all<objVisPearl>()) return &one;
    return nullptr;
}

// Nobody goes to hunt visitors without rounds: these cost less than a newcomer has.
constexpr ItemSlot full_packs{ItemId::ammunition, 3};

// Who has little left of either goes for a bite and for rounds, which everybody can pay for.
bool needs_rest() {
    // Gun, reserve and packs must all be empty, while low health is enough by itself. If he isn't
    // on foot, the answer is no.
    const objHuman* body = on_foot();
    return body &&
           (body->hp <= 6 || (body->ammo + body->backup == 0 && find_item(*body, ItemId::ammunition) < 0));
}

// The way to the shop isn't played: health, reserve and the third slot are set at a stroke,
// whatever they held. The rounds in the gun stay as they are. He must be on foot.
void rest() {
    objHuman& body = *on_foot();
    body.hp = body.maxHp;
    body.backup = hwep(body.wep).backup;
    body.item[2] = full_packs;
}

// What they did since the last call.
void watch_foes(Result& result) {
    // Counted per person: two soldiers who see somebody for ten steps make 20. Creatures add
    // nothing here.
    for (const objHuman& one : instances<objHuman>())
        if (is_foe(one) && one.soldier.sees) {
            ++result.fighting;
            result.moving += gt(point_distance(0, 0, one.hs, one.vs), 0.5);
        }
    // The mark outlives the call, so that a bullet counts once, in the first call after its birth.
    // What was born before the last mark has had its turn.
    static Birth last = 0;
    const Birth from = std::exchange(last, next_birth());
    for (const objBulletPar& shot : instances<objBulletPar>()) {
        const objHuman* by = as<objHuman>(get(shot.shooter));
        if (shot.core.birth < from || !by || !by->by_ai()) continue;
        // A shooter without a target still counts as one who shoots at the player.
        const GameObject* prey = get(by->target);
        if (prey && prey->player < 0) continue;  // a passer-by, or a creature
        ++result.shots;
        // Judged by where the shooter stands in this step, not by where the bullet is.
        result.unseen += !world_view().rect().contains(by->position());
    }
    const objHuman* body = on_foot();
    // Begins with the first step in which he has less than full health, then adds one in every
    // call, even after a rest has healed him. tell() uses it for the dead only.
    result.dying += result.dying > 0 || (body && body->hp < body->maxHp);
}

// ---- A fight

Result play(const Fight& fight, Hand hand) {
    Result result;
    input_reset();
    session().emptyStreets = true;
    start_game("yard");
    // He gets up to 60 seconds to appear on foot. If he doesn't, the empty Result goes back, which
    // reads as lost with no health left.
    for (int steps = 0; steps < 60 * second && !on_foot(); ++steps) game_step();
    if (!on_foot()) return result;
    Fighter player(hand);
    player.loots = fight.loots;
    on_foot()->wepEquip = fight.drawn;
    if (fight.weapon != Weapon::none) {
        on_foot()->wep = fight.weapon;
        on_foot()->ammo = hwep(fight.weapon).magazine;
        on_foot()->backup = hwep(fight.weapon).backup;
    }
    if (fight.foes > Foes::soldiers) on_foot()->item[2] = full_packs;
    on_foot()->equip();
    pass(5);
    const Vec2 home = me()->position();
    send(fight);
    if (fight.parked) {
        // The line from the foe to him, drawn on by 80 pixels. With an officer to the east it
        // points west, so he has the car at his back. It needs a foe, so send() comes first.
        const double behind = point_direction(nearest_foe(false)->position(), home);
        put_vehicle(car_taxi, home + polar(80, behind), 0);
    }
    // Moves the birth mark up to here, so that the loop counts only bullets fired from now on.
    watch_foes(result);
    const bool leaves = fight.feet == Feet::walk_off || fight.feet == Feet::run_off;
    // The fight also goes on while an objVisPearlDestEf exists, even if there is no foe to be
    // found just then.
    const auto is_on = [] {
        return nearest_foe(false) || instance_number<objVisPearlDestEf>() > 0 || sleeping_foe();
    };
    // Who leaves has to last 15 seconds, nests and the worm get 15 minutes, everybody else one
    // minute.
    const int longest = (leaves ? 15 : fight.foes >= Foes::egg ? 900 : 60) * second;
    bool resting = false;
    Vec2 post = home;
    // me() has to be asked before is_on(), which measures distances from him.
    for (int steps = 0; steps < longest && me() && is_on(); ++steps) {
        if (fight.foes >= Foes::egg && needs_rest()) resting = true;
        const GameObject* near = nearest_foe(false);
        // Once he needs a rest he keeps running until no foe is awake within 1100 pixels, and only
        // then gets it.
        if (resting && (!near || point_distance(near->position(), me()->position()) > 1100)) {
            rest();
            ++result.trips;
            resting = false;
        }
        if (leaves || resting)
            player.leave(near, fight.feet != Feet::walk_off);
        else
            player.fight(nearest_foe(true));
        // Feet go their own way while fight() aims. needs_gun() stands last because it may itself
        // send him to a gun, which must not happen while he rests or only stands.
        if (fight.feet == Feet::run_about && on_foot() && !resting && !player.needs_gun()) {
            const GameObject* next = nearest_foe(false);
            if (!next) next = sleeping_foe();
            const bool far = next && !world_view().rect().contains(next->position());
            const GameObject* worm = instance_nearest<objGigaWorm>(me()->x, me()->y);
            // Beside the worm, on the side where he already is: with the worm at x 2000 and him at
            // 1900 he heads for 1480, and runs there as long as he is more than 100 pixels off.
            const Vec2 beside = worm ? worm->position() + Vec2{me()->x < worm->x ? -520.0 : 520.0, 0} : post;
            if (worm)
                player.run_about(beside, point_distance(beside, me()->position()) > 100);
            else
                player.run_about(far ? next->position() : post, far);
            // The post moves along while the foe is out of the picture. Otherwise he would turn
            // back home as soon as it came into view, and lose it again.
            if (far) post = me()->position();  // from where it is in the picture
        }
        pass();
        watch_foes(result);
    }
    // Who leaves wins by being alive; for the others, time that runs out with a foe left is no
    // win.
    result.won = me() && (leaves || !is_on());
    if (me()) result.health = me()->hp;
    return result;
}

// Wins and health are printed for each hand, the dead with a health of 0 in the average. Shots,
// steps and trips are summed over all the hands and printed once at the end.
void tell(const Fight& fight, const ManyGames& all) {
    std::printf("%-44s", fight.words);
    Result sum;
    int dead = 0;
    for (const Hand hand : hands) {
        int won = 0;
        double health = 0;
        for (const Result& one : all.play(Result{}, [&] { return play(fight, hand); })) {
            won += one.won, health += one.health, sum.shots += one.shots, sum.unseen += one.unseen,
                sum.fighting += one.fighting, sum.moving += one.moving, sum.trips += one.trips;
            // Only the dead add to the time from first hit to death; a wounded survivor would
            // stretch it.
            if (one.health <= 0) ++dead, sum.dying += one.dying;
        }
        std::printf("%s %3.0f %% / %4.1f   ", name_of(hand), 100.0 * won / all.games, health / all.games);
    }
    // Against creatures nobody is counted as fighting, and the 1 keeps the division from 0 / 0.
    std::printf("%d of %d, %.0f %%", sum.unseen, sum.shots, 100.0 * sum.moving / std::max(1, sum.fighting));
    if (dead > 0) std::printf(", %.1f s", static_cast<double>(sum.dying) / dead / second);
    if (sum.trips > 0)
        std::printf(", %.1f trips", static_cast<double>(sum.trips) / (all.games * int{std::size(hands)}));
    std::printf("\n");
}
}  // namespace

int main(int argc, char** argv) {
    const ManyGames all(argc, argv, "fought");
    std::printf(
        "Fights won or left / health left of 15; enemies' shots from outside the picture, steps in which "
        "they "
        "move, how long the dead lived after the first hit\n");
    for (const Fight& fight : all.chosen(fights)) tell(fight, all);
}
