/*
 * Carries what the visitors share. A kind calls live() in its step and goes on only if that is
 * true, asks prey() for someone to hunt and takes_turn() before it attacks. Hits come in through
 * hurt(), which takes hp in bleed() and ends in death(), burst() and leave(). The timers counted
 * in live() and the swarm's shared number of those left depend on these paths being kept.
 */
#include "enemies/visitors.h"

#include <algorithm>

#include "effects/lights.h"
#include "effects/text_boxes.h"
#include "effects/world_view.h"
#include "enemies/charge.h"
#include "enemies/egg.h"
#include "enemies/gore.h"
#include "enemies/line.h"
#include "enemies/runner.h"
#include "enemies/slime.h"
#include "enemies/swarm.h"
#include "enemies/triangle.h"
#include "environment/breaking.h"
#include "people/human.h"
#include "people/wanted.h"
#include "players/drops.h"
#include "players/profiles.h"
#include "sounds/enemies.h"
#include "sprites/effects.h"
#include "sprites/enemies.h"
#include "world/game_speed.h"
#include "world/placement.h"
#include "world/players.h"

void VisitorEye::look(double goal, double trembles, double gs) {
    if (trembleTmr.due(gs, 1)) tremble = random_range(-trembles, trembles);
    // angle_difference() takes the short way round: from 350 to 10 it turns by 20, not back by
    // 340. The trembling is added only in draw() and so never builds up here.
    angle += angle_difference(goal, angle) * eased(0.1, gs);
}

void VisitorEye::draw(const Instance& self) const {
    draw_sprite_ext(spr::visitor_eye, 0, self.x, self.y, self.image_xscale, self.image_yscale,
                    angle + tremble, c_white, self.image_alpha);
}

// The push grows with the speed of time, but moveM is set and not multiplied, so several shoves at
// once slow nobody down further.
void shove(const GameObject& self, GameObject& other, double pixels) {
    const Vec2 away = polar(pixels * self.gs, point_direction(self.position(), other.position()));
    other.x += away.x;
    other.y += away.y;
    other.moveM = 0.5;
}

// The tally in the words is read after find(). Every row but pearls is called a crystal.
void win(Objectives::Row row, std::vector<ObjectiveSpot>& spots, int clearId, Vec2 at) {
    objectives().find(row, spots, clearId);
    auto& cell = drop<Resource::itmCells>(at);
    const std::string won = row == Objectives::pearls ? "Pearl " : "Crystal ";
    show_text({.text = won + objectives().tally(row) + ": take the power cell",
               .bottom = visCol,
               .time = 300,
               .follow = cell,
               .yOffset = -64});
}

TypeId any_visitor() {
    return choose(type_of<objVisSlime>(), type_of<objVisCharge>(), type_of<objVisLine>(),
                  type_of<objVisTri>());
}

void place_visitor_nest(double x, double y, int runners) {
    instance_create<objEgg>(x, y);
    while (runners-- > 0) instance_create<objVisRunner>(x, y);
}

// ---- What they share

void objVisPar::create() {
    objAllPar::create();
    gs_init(*this);
    vis = true;
    team = Team::visitors;
    typePar = TypePar::creature;
    typeAiTarget = true;
    image_speed = 0;
    image_xscale = image_yscale = 2;
    image_blend = visCol;
}

// After false the object is already destroyed, so the caller has to return at once. Being left
// behind, more than 384 outside the view, goes past burst() and leave(): no kill, no stain.
bool objVisPar::live() {
    gs_step(*this);
    cola -= cola * eased(0.2, gs);
    attacked.count(gs);
    show_wounds(*this, dripTmr);
    if (world_view().rect().grown(384).contains(position())) return true;
    if (isSwarm) swarm().visSwarmLeft -= 1;  // or they would follow who runs away along all shores
    instance_destroy(*this);
    return false;
}

namespace {

bool is_indoors(const GameObject& one) {
    const objHuman* person = as<objHuman>(&one);
    return person && person->indoors();
}

GameObject* nearest_player(Vec2 to) {
    GameObject* nearest = nullptr;
    double best = 0;
    for (const Player& player : players()) {
        GameObject* one = get(player.obj);
        if (!one || is_indoors(*one)) continue;
        const double distance = point_distance(to, one->position());
        // While nearest is null the first one is taken whatever its distance, as best still holds
        // 0.
        if (!nearest || distance < best) nearest = one, best = distance;
    }
    return nearest;
}

GameObject* nearest_prey(Vec2 to) {
    GameObject* nearest = nullptr;
    double best = 0;
    for (objAllPar& one : instances<objVisPreyPar>()) {
        if (one.vis || !one.active || is_indoors(one)) continue;
        const double distance = point_distance(to, one.position());
        if (!nearest || distance < best) nearest = &one, best = distance;
    }
    return nearest;
}

}  // namespace

// A target that is gone or went indoors is dropped, and that step yields nobody. The search begins
// in a later step, and searchTmr counts only while there is no target.
GameObject* objVisPar::prey() {
    if (!target.empty()) {
        GameObject* hunted = get(target);
        if (hunted && !is_indoors(*hunted)) return hunted;
        target = nullptr;
        return nullptr;
    }
    if (searchTmr.holds(gs)) return nullptr;
    searchTmr = 20 + random(50);
    GameObject* found = isSwarm ? nearest_player(position()) : nearest_prey(position());
    target = found;
    if (found && isSwarm)
        sfx_play(x, y, choose(snd::vis_alert_1, snd::vis_alert_2), swarm().cries.gain(), 0.8 + random(0.5));
    return found;
}

static constexpr Color raw_flesh = make_colour_rgb(225, 70, 120);

// The share of hp left picks the colour: at half it is midway between flesh and visCol. The clamp
// holds it at raw flesh when hp falls below zero.
Color skin_of(const GameObject& one) {
    return merge_colour(raw_flesh, visCol, clamp(one.hp / one.maxHp, 0, 1));
}

// With all left it is pure visCol, with half 65 percent of it, with none still 30 percent.
Color worn_armour(double left) { return merge_colour(c_white, visCol, 0.3 + 0.7 * std::max(0.0, left)); }

void show_wounds(GameObject& one, Countdown& drops) {
    one.image_blend = skin_of(one);
    glow_of_wounds(one, raw_flesh);
    const double left = one.hp / one.maxHp;
    // Drops fall every 24 steps from two thirds of hp down, and every 8 from one third down.
    if (le(left, 2.0 / 3) && drops.due(one.gs, le(left, 1.0 / 3) ? 8 : 24))
        fading_stain(random_near(one.position(), 8), raw_flesh, 0.3);
}

// Between 0.8 and 1.2, one with half its hp cries at 0.94 to 1.06. The random part keeps equal
// wounds from sounding alike.
void cry(const GameObject& one, double lowest, double highest) {
    const double hurt = 1 - clamp(one.hp / one.maxHp, 0, 1);
    sfx_play(one.x, one.y, choose(snd::vis_hurt_1, snd::vis_hurt_2, snd::vis_hurt_3), 1,
             lerp(lowest, highest, 0.7 * hurt + random(0.3)));
}

// Takes the larger value, so a charge never dims the flash of a hit. live() lets it fade, so it
// has to be called in each step.
void objVisPar::glow(double share) { cola = std::max(cola, 0.6 * clamp(share, 0, 1)); }

// However many hunt a player on foot, he can dodge one after the other.
bool objVisPar::takes_turn(const GameObject& hunted) {
    constexpr double apart = 50;
    // Only a player on foot is spared; against others everyone attacks at will.
    if (!is_player_on_foot(hunted)) return true;
    for (const objVisPar& one : instances<objVisPar>())
        if (&one != this && one.attacked.running() && get(one.target) == &hunted) return false;
    // live() counts this down. Until it has run out, others with the same target get false here.
    attacked = apart;
    return true;
}

void objVisPar::drift(double slowing) {
    hsadd -= hsadd * eased(slowing, gs);
    vsadd -= vsadd * eased(slowing, gs);
    x += hsadd * gs;
    y += vsadd * gs;
}

// Halfway through, the volume is 0.8 and the pitch is dashPitch itself.
void objVisPar::sound_dash(Loop& whirl, double done) const {
    whirl.play_at(position(), {250, 1500}, snd::vis_charge, 0.6 + 0.4 * done, dashPitch * (0.8 + 0.4 * done));
}

void objVisPar::touch(objAllPar& other) {
    if (!height_check(*this, other)) return;
    move_outside_ev(*this, other, 64, 8, 2, {.creatures = true, .vines = true});
    other.contact(*this);
}

// It may turn on whoever did it.
void objVisPar::bleed(GameObject& by) {
    hp -= by.dmg;
    if (GameObject* attacker = get(shooter)) xp_add(attacker->player, by.dmg, *attacker);
    cry(*this, 0.8, 1.2);
    cola = 1;
    // Without a target it takes the shooter at once. With one it changes over on one hit in four,
    // as irandom(3) gives 0 to 3.
    if (target.empty() || (irandom(3) == 0 && instance_exists(by.shooter))) target = by.shooter;
    Gore chip = gore_chip;
    chip.size = image_xscale;
    throw_gore<objFadeEfGround>(position(), visCol, chip);
}

void objVisPar::hurt(GameObject& by) {
    io = by;
    // Leaves before by.impact() and by.death(), so the hit is not used up on it.
    if (immortal) return;
    bleed(by);
    flinch(by);
    by.impact();
    by.death(*this);
    // Comes last, since it may destroy this object through burst() and leave().
    death(by);
}

void objVisPar::death(GameObject& by) {
    if (breaks(*this, by)) burst(10);
}

void objVisPar::count_kill() {
    const GameObject* killer = get(shooter);
    if (killer && killer->player >= 0) stat_add(Stat::visitorsWasted, 1, killer->player);
}

void objVisPar::burst(double speed) {
    count_kill();
    throw_gore(position(), visCol, {.speed = speed}, 8);
    light_flash(position(), merge_colour(visCol, c_white, 0.4),
                {.size = 0.3, .growth = 0.1, .alpha = 0.6, .start = 2});
    leave();
}

// Ends it without counting a kill; burst() does that before it calls this.
void objVisPar::leave() {
    sfx_play(x, y, snd::vis_splat, 1, 0.6 + random(0.1));
    fading_stain(position(), visCol, image_xscale * 0.6);
    if (isSwarm) swarm().visSwarmLeft -= 1;
    wanted_add(get(shooter), -2, -1);
    instance_destroy(*this);
}
