/*
 * Moves a blob between two states, hunting and riding, told apart by whether stick still leads to
 * a host. hunt() steers a wavering course to the prey and calls stick_to() when it touches it.
 * ride() then puts the slime in its place on the host in each step, bites at intervals, and lets
 * go once the host has been fast for long enough. A large one that dies off its host leaves small
 * ones through crawl_out_of(), which objVisBasic uses as well.
 */
#include "enemies/slime.h"

#include "combat/strike.h"
#include "effects/look.h"
#include "effects/text_boxes.h"
#include "enemies/gore.h"
#include "enemies/swarm.h"
#include "environment/breaking.h"
#include "people/human.h"
#include "players/controls.h"
#include "sounds/enemies.h"
#include "sprites/enemies.h"
#include "world/game_speed.h"
#include "world/players.h"
#include "world/sfx.h"

void objVisSlime::create() {
    objVisPar::create();
    typeObj = TypeObj::slime;
    typeCollision = false;
    hp = maxHp = 20;
    dmg = 2;
}

void objVisSlime::step() {
    if (!live()) return;
    image_index += gs;
    if (!small) eye.look(bodyAng, 8, gs);
    if (GameObject* host = get(stick)) return ride(*host);
    // The host is gone. The reference has to be cleared, since touch(), contact() and death() ask
    // whether stick is empty.
    stick = nullptr;
    hunt();
}

GameObject* whom_it_fights(objAllPar& enemy) {
    const objVisSlime* slime = as<objVisSlime>(&enemy);
    GameObject* host = slime ? get(slime->stick) : nullptr;
    return host ? host : get(enemy.acting().target);
}

void objVisSlime::hunt() {
    moveM += (1 - moveM) * eased(0.1, gs);
    GameObject* hunted = prey();
    if (!hunted) {
        xs = image_xscale;
        ys = image_yscale;
        return;
    }
    dirAddTmr.count(gs);
    // A new offset is drawn after 10 to 40 steps and dirAddAm eases towards it, so the course
    // bends instead of jumping. A large one strays by up to 90 degrees, a small one by up to 60.
    if (!dirAddTmr.running()) {
        dirAddAmG = random_range(-dirAddDef, dirAddDef);
        dirAddTmr = random(30) + 10;
    }
    dirAddAm += angle_difference(dirAddAmG, dirAddAm) * eased(0.2, gs);

    const Vec2 before = position();
    const double length = maxSpd * moveM * gs;
    const Vec2 goal = before + polar(length, point_direction(before, hunted->position()) + dirAddAm);
    mp_potential_step_object<objObstaclePar>(goal.x, goal.y, length);
    hs = x - before.x;
    vs = y - before.y;
    bodyAng = direction();

    const double wave = look().sinn[static_cast<std::size_t>(sinNo)];
    // After a move of 2, with a stretcham of 0.2 and a wave of 1, it is drawn 0.4 longer and 0.4
    // narrower; if it has not moved it keeps its shape. The same wave sets the speed for the next
    // step.
    const double stretch = point_distance(before, position()) * stretcham * wave;
    maxSpd = maxSpdDef + wave;
    xs = image_xscale + stretch;
    ys = image_yscale - stretch;

    for (const objAllPar& near : collision_circle_list<objAllPar>(x, y, sprite_width() / 2))
        if (&near == hunted) return stick_to(*hunted);
}

namespace {
// How far a body has turned with what sits on it. People and mechs only turn to where they aim.
double hull_turn(const GameObject& host) { return has_hull(host) ? host.chassiDir : 0; }
}  // namespace

static bool is_too_fast(const GameObject& host) { return ge(point_distance(0, 0, host.hs, host.vs), 4); }

// Who is too fast only drags it along for a moment, and gets slower.
void objVisSlime::stick_to(GameObject& host) {
    // hunt() comes back here while they touch, so a fast host loses one percent of its speed each
    // time, until it is below 4 or out of contact.
    if (is_too_fast(host)) {
        host.hs *= 0.99;
        host.vs *= 0.99;
        return;
    }
    stick = host;
    grip = has_hull(host) ? 180 : 45;
    hs = vs = 0;
    // The place is kept as angle and distance from the host, along with the hull's direction at
    // this moment, so that ride() can turn it with the hull.
    stickStartDir = hull_turn(host);
    stickDir = point_direction(host.position(), position());
    stickDis = point_distance(host.position(), position()) * (host.typePar == TypePar::creature ? 0.9 : 1);
    // From now on whom_it_fights() finds the host through stick.
    target = nullptr;
    sfx_play(x, y, snd::vis_splat, 1, 0.9 + random(0.3));
}

namespace {
// For as long as any sits there.
void tell_to_run(objHuman& person) {
    if (keep_text(person.toldToRun)) return;
    const std::string press = has_mouse(person.player) ? " - Hold" : " - Click";
    person.toldToRun =
        show_text({.text = control_name(person.player, Control::run) + press + " to run: it lets go",
                   .top = words_for(person.player),
                   .bottom = c_white,
                   .time = 2,
                   .follow = person,
                   .yOffset = -64});
}
}  // namespace

// Vehicles shake it off once they have been fast for three seconds, who runs in a quarter of that.
void objVisSlime::ride(GameObject& host) {
    // The order of the tests matters: grip runs down only while the host is fast, and slowing down
    // does not refill it. On a vehicle, 90 fast steps, a rest and 90 more shake the slime off.
    if (is_too_fast(host) && !grip.holds(gs)) {
        stick = nullptr;
        return;
    }
    if (objHuman* person = as<objHuman>(&host)) {
        // It moves over to the vehicle of its host: unless that is too fast, stick_to() measures
        // the place anew and gives it the longer grip.
        if (GameObject* vehicle = person->seated_on()) return stick_to(*vehicle);
        if (!person->by_ai()) tell_to_run(*person);
    }
    // Stuck at 90 while the hull faced 30, it sits at 110 once the hull faces 50. Without a hull
    // both turns are 0 and the angle stays.
    const double side = hull_turn(host) - stickStartDir + stickDir;
    const Vec2 seat = host.position() + polar(stickDis, side);
    x = seat.x;
    y = seat.y;
    bodyAng = side + 180;
    xs = image_xscale + stickSzAdd;
    ys = image_yscale + stickSzAdd;
    stickSzAdd -= stickSzAdd * eased(0.1, gs);
    // Between bites the swelling just eases away. A bite comes after 50 to 70 steps and also sets
    // the host's moveM back to 0.5.
    if (stickDmgTmr.holds(gs)) return;
    stickSzAdd = 1.5;
    stickDmgTmr = 50 + random(20);
    host.moveM = 0.5;
    attack(*this, host);
}

// Whoever rides is carried through everything.
void objVisSlime::touch(objAllPar& other) {
    if (stick.empty()) objVisPar::touch(other);
}

void objVisSlime::contact(GameObject& by) {
    io = by;
    if (stick.empty() && is_machine(by)) target = by;
}

void objVisSlime::flinch(GameObject&) {
    eye.angle += choose(45, -45);
    dirAddAm += choose(45, -45);
}

void objVisSlime::death(GameObject& by) {
    if (!breaks(*this, by)) return;
    if (small) {
        throw_gore<objFadeEfGround>(position(), image_blend,
                                    {.speed = 15, .size = 1, .sizeMore = 0.3, .growth = -0.05, .spin = 22},
                                    5);
        return leave();
    }
    // One that dies while riding leaves no small ones.
    if (stick.empty()) crawl_out_of(*this);
    burst(15);
}

// Nothing hurts them in the blast that killed their parent.
void crawl_out_of(objVisPar& parent) {
    for (int left = choose(1, 2); left > 0; --left) {
        auto& child = instance_create<objVisSlime>(parent.x, parent.y);
        // create() has already filled in the values of a large one, so these have to come after
        // it. With the parent's target they go for the same prey.
        child.small = true;
        child.image_xscale = child.image_yscale = 1;
        child.maxSpdDef += 0.5;
        child.dirAddDef = 60;
        child.stretcham = 0.1;
        child.hp = child.maxHp = 5;
        child.dmg = parent.dmg * 0.5;
        child.immortal = true;
        child.set_alarm(0, 2);
        child.target = parent.target;
        child.isSwarm = true;
        if (parent.isSwarm) swarm().visSwarmLeft += 1;
    }
}

void objVisSlime::draw_body() const {
    draw_sprite_ext(spr::visitor_blob, image_index, x, y, xs, ys, bodyAng, image_blend, image_alpha);
    if (!small) eye.draw(*this);
}
