/*
 * Runs the giant worm: it rises ring by ring, then spits bombs in turn while its blades circle out
 * and back, and sinks once it is dead. step() picks one of rise(), gather_spit() and sink() by
 * dying and parts, after sweep() has moved the blades. The blades are an object of their own, tied
 * by wormAtk and owner, and their distance starDis decides when the worm can be hurt. lay_out()
 * turns the shared state into the rings that are drawn.
 */
#include "enemies/worm.h"

#include <cmath>

#include "combat/strike.h"
#include "effects/blast_look.h"
#include "effects/camera.h"
#include "effects/fade_effects.h"
#include "effects/lights.h"
#include "effects/look.h"
#include "effects/shake.h"
#include "enemies/gore.h"
#include "enemies/slime_bomb.h"
#include "enemies/swarm.h"
#include "players/profiles.h"
#include "sounds/enemies.h"
#include "sprites/effects.h"
#include "sprites/enemies.h"
#include "world/game_speed.h"
#include "world/players.h"
#include "world/sfx.h"

void objGigaWorm::create() {
    objAllPar::create();
    gs_init(*this);
    vis = true;
    team = Team::visitors;
    typeAiTarget = true;
    hp = maxHp = 300;
    image_speed = 0;
    image_xscale = image_yscale = 0.3;
    image_blend = visCol;
    for (DrawRecord& ring : part) ring = {.sprite = spr::worm_segment, .frame = 1, .colour = image_blend};
    part.back().sprite = spr::worm_head;
    set_alarm(0, 1);
}

void objGigaWorm::on_alarm(int) {
    auto& blades = instance_create<objGigaWormAtk>(x, y);
    blades.owner = *this;
    blades.image_angle = image_angle;
    wormAtk = blades;
}

void objGigaWorm::step() {
    gs_step(*this);
    music.play_at(position(), {1000, 2000}, snd::music_worm, musicV);
    cola -= cola * eased(0.1, gs);
    // Eases towards 1 while it can be hurt and back to 0 after, so its light changes to the colour
    // of the throat as a sign to strike.
    bared += (can_be_hurt() - bared) * eased(0.1, gs);
    lights().light.push_back(
        {spr::light_soft, 0, x, y, 2.4, 2.4, 0, merge_colour(image_blend, wormThroat, bared), 0.3});
    if (objGigaWormAtk* blades = get(wormAtk)) sweep(*blades);
    // Open unless rise() or gather_spit() says otherwise later in this step; lay_out() then moves
    // the mouth towards it.
    mouthGoal = 1;
    if (dying)
        sink();
    else if (lt(parts, partsG))
        rise();
    else
        gather_spit();
    // sink() may have destroyed it just now.
    if (instance_alive(*this)) lay_out();
}

// The blades spiral out and hurry back.
void objGigaWorm::sweep(objGigaWormAtk& blades) {
    // They rest until starOutTmr has run out, go out to starMaxDis, and come back to rest.
    if (starOut == Star::rests) {
        starOutTmr.count(gs);
        if (!starOutTmr.running()) starOut = Star::goes_out;
    } else {
        const Vec2 at = position() + polar(starDis, starDir);
        blades.x = at.x;
        blades.y = at.y;
        // The turn slows with distance: 4.5 degrees a step at the middle, 1.5 at the far end. The
        // way back is eight times as fast as the way out.
        starDir += (1.5 - starDis / starMaxDis) * 3 * gs;
        starDis += (starOut == Star::goes_out ? 0.5 : -4) * gs;
        if (gt(starDis, starMaxDis)) starOut = Star::comes_back;
        // starDis has grown before this test, so the first step outward does not end the round.
        // The next one starts in a new direction.
        if (le(starDis, 0)) {
            starOut = Star::rests;
            starDis = 0;
            starDir = random(360);
            starOutTmr = starOutTmrDef;
        }
    }
    // Further out they spin faster, by 5 degrees a step for each 100 of distance. A hit on the
    // worm slows atkSpinSpd to a tenth of its maximum, and the next line brings it back.
    blades.image_angle += (atkSpinSpd + starDis * 0.05) * gs;
    atkSpinSpd += (atkSpinSpdMax - atkSpinSpd) * eased(0.2, gs);
}

// Puts the blades back on the worm, which covers it, and holds both the blades and the spitting
// for the same number of steps.
void objGigaWorm::rest(double steps) {
    if (objGigaWormAtk* blades = get(wormAtk)) blades->x = x, blades->y = y;
    starOut = Star::rests;
    starDis = spitShootReady = spitHoldTmr = 0;
    starOutTmr = spitShootTmr = steps;
}

namespace {
// The ground breaks open, and stones fly.
void break_ground(Vec2 at) {
    constexpr double half = 70;
    ef_dust({at.x - half, at.y - half, at.x + half, at.y + half});
    burn_ground(at, 1.3);
    for (int i = 0; i < 18; ++i) {
        // Turning by the golden angle spreads the stones evenly without chance. The remainder runs
        // through 0 to 10, so sizes lie between 0.5 and 1.1.
        const double way = 137.5 * i, size = 0.5 + 0.06 * (i * 7 % 11);
        const Vec2 from = at + polar(half, way);
        ef_fade<objFadeEfGround>(from, spr::fx_rubble, make_colour_rgb(112, 98, 86),
                                 {.frame = double(i % sprite_get_number(spr::fx_rubble)),
                                  .angle = way,
                                  .size = size,
                                  .speed = polar(3 + i % 5 * 1.6, way),
                                  .speedM = {0.8, 0.8},
                                  .spin = 12,
                                  .spinM = 0.85,
                                  .start = 500,
                                  .disSpd = 0.02});
    }
}
}  // namespace

void objGigaWorm::rise() {
    if (parts == 0) break_ground(position());
    parts += 0.3 * gs;
    mouthGoal = 0;
    // The sound comes once for each ring begun: parts of 0.3, 0.6 and 0.9 all give 1, and 1.2
    // gives 2.
    const int rings = static_cast<int>(std::ceil(parts));
    if (rings == partPrev) return;
    partPrev = rings;
    sfx_play(x, y, snd::worm_rise, 1, 0.8 + random(0.4), {500, 3000});
}

// It closes its mouth and stands still before it spits.
void objGigaWorm::gather_spit() {
    if (!grown) {
        grown = true;
        shake_obj(*this, 3, 0.05);
        sfx_play(x, y, snd::worm_roar, 1, 0.8 + random(0.4));
    }
    // During the pause the charge fades instead of dropping, and the mouth stays open.
    if (spitShootTmr.holds(gs)) {
        spitShootReady -= spitShootReady * eased(0.2, gs);
        return;
    }
    // The mouth closes as the charge goes from 0 to 100. Then it holds still for 20 steps before
    // spit().
    mouthGoal = 1 - spitShootReady / 100;
    if (lt(spitShootReady, 100))
        spitShootReady += gs;
    else if (lt(spitHoldTmr, 20))
        spitHoldTmr += gs;
    else
        spit();
}

void objGigaWorm::spit() {
    sfx_play(x, y, snd::worm_spit, 1, 0.8 + random(0.4));
    // The height of the top ring, plus the sway that lay_out() gave the head.
    const Vec2 mouth = seen_aloft(position(), (partsG - 1) * layerDisM) + Vec2{part.back().x, part.back().y};
    auto& bomb = instance_create<objVisSlimeBomb>(mouth.x, mouth.y);
    // irandom() includes its upper end, hence the one less. If that player has no body, the bomb
    // goes 128 away in a random direction.
    const GameObject* player = get(players()[irandom(players().count - 1)].obj);
    const Vec2 goal = player ? player->position() : position() + polar(128, random(360));
    bomb.goal = goal;
    // Where it will land the ground darkens: there is time to leave.
    ef_fade<objFadeEfFloor>(goal, spr::slime_puddle, c_black,
                            {.alpha = 0.4, .size = 0.4, .growth = 0.006, .start = 95});
    // spitShootReady is left as it is. It fades in gather_spit() while this timer runs, so the
    // swaying returns gently.
    spitShootTmr = spitShootTmrDef;
    spitHoldTmr = 0;
}

void objGigaWorm::sink() {
    if (gt(musicV, 0)) musicV = std::max(0.0, musicV - 0.05 * gs);
    starDis -= starDis * eased(0.1, gs);
    if (objGigaWormAtk* blades = get(wormAtk)) {
        const Vec2 at = position() + polar(starDis, starDir);
        blades->x = at.x;
        blades->y = at.y;
        blades->image_yscale = blades->image_xscale -= blades->image_xscale * eased(0.05, gs);
    }
    // lay_out() multiplies this by the number of the ring: the lowest stands still, and the fourth
    // jumps by 33.
    xshake = choose(11, -11);
    yshake = choose(11, -11);
    // Twenty steps for each ring, until one is left.
    if (gt(parts, 1)) {
        parts -= 0.05 * gs;
        return;
    }
    sfx_play(x, y, snd::worm_rise, 1, 1.5 + random(0.2));
    instance_destroy(*this);
}

// Every ring moves more than the one below it.
void objGigaWorm::lay_out() {
    const auto& wave = look().sinn;
    // The fuller the charge, the less it sways, down to nothing at 100. Dying doubles the sway.
    const double calm = 1 - spitShootReady / 100, sway = 8 * calm * (dying ? 2 : 1);
    const double pulse = !spitShootTmr.running() && !dying ? 0.1 : 0.05;
    double width = image_xscale;
    for (int i = 0; i < partsG; ++i) {
        DrawRecord& ring = part[static_cast<std::size_t>(i)];
        ring.x = i * (wave[5] * sway + xshake);
        ring.y = i * (wave[6] * sway + yshake);
        ring.xscale = width + wave[10] * pulse;
        ring.yscale = width + wave[12] * pulse;
        // The square of the ring's number twists the top far more: ring 2 turns by 8 times the
        // wave, ring 4 by 32 times.
        ring.angle = wave[5] * 2 * i * i;
        // Thickest in the middle: with 10 rings and a start of 0.3, ring 5 is 0.8 wide, and above
        // it they narrow again.
        width += i < partsG / 2 ? 0.1 : -0.1;
    }
    mouthSz += (mouthGoal - mouthSz) * eased(0.1, gs);
    part.back().frame += 0.5 * gs;
    // Overwrites the size the loop gave to the head.
    part.back().xscale = part.back().yscale = mouthSz;
}

bool objGigaWorm::can_be_hurt() const {
    constexpr double covered = 48;  // as long as the blades are this close
    return !dying && starOut != Star::rests && starDis > covered;
}

void objGigaWorm::hurt(GameObject& by) {
    io = by;
    // While it is covered the hit does nothing, and by gets neither impact() nor death() from the
    // worm.
    if (!can_be_hurt()) return;
    cola = 2;
    throw_gore(by.position(), image_blend,
               {.spread = 4, .speed = 5, .size = 1, .sizeMore = 0.5, .growth = -0.07, .spin = 22});
    atkSpinSpd = atkSpinSpdMax * 0.1;
    hp -= by.dmg;
    // Needs hp already lowered, as the colour comes from what is left.
    for (DrawRecord& ring : part) ring.colour = skin_of(*this);
    if (GameObject* attacker = get(shooter)) xp_add(attacker->player, by.dmg, *attacker);
    by.impact();
    by.death(*this);
    shake_obj(*this, 2, 0.05);
    death(by);
}

// Only marks it as dying, and only once; sink() destroys it later.
void objGigaWorm::death(GameObject& by) {
    io = by;
    if (gt(hp, 0) || dying) return;
    dying = true;
    swarm().visSwarmLeft = 10;
    sfx_play(x, y, snd::worm_death, 1, 0.8 + random(0.4));
}

// The pearl is won here, after the worm has sunk, and not yet in death(). The blades are a
// separate object and have to be removed along with it.
void objGigaWorm::destroy() {
    win(Objectives::pearls, objectives().totPearl, clearId, position());
    splat_ground(position(), image_blend, 3 + random(0.5));
    gore_bloom(position(), image_blend);
    Gore shard = gore_shard;
    shard.outward = 2;
    throw_gore(position(), image_blend, shard, 16);
    gore_ring(position(), image_blend);
    instance_destroy(wormAtk);
}

// ---- Blades

void objGigaWormAtk::create() {
    objAllPar::create();
    gs_init(*this);
    typeCollision = false;
    vis = true;
    team = Team::visitors;
    dmg = 3;
    image_speed = 0;
    image_xscale = image_yscale = 1.5;
    image_blend = visCol;
}

void objGigaWormAtk::step() {
    gs_step(*this);
    // touch() strikes only in a step where this has run out, and the next step starts it again at
    // 20. All who touch the blades in that step are hit together.
    if (!hitTmr.running()) hitTmr = 20;  // who is grazed has time to leave
    hitTmr.count(gs);
    hum.play_at(position(), {250, 1500}, snd::worm_hum, 0.1);
}

void objGigaWormAtk::touch(objAllPar& other) {
    if (get(owner) == &other || !other.typeBCollision) return;
    const Vec2 push = polar(gs, point_direction(position(), other.position()));
    other.hsadd += push.x;
    other.vsadd += push.y;
    // Visitors are pushed as well, but not hurt.
    if (other.vis || hitTmr.running()) return;
    attack(*this, other);
    const SpriteId sprite = choose(0, 1) ? spr::fx_debris_hit_1 : spr::fx_debris_hit_2;
    ef_fade(position(), sprite, image_blend,
            {.angle = thrownBack + 180, .start = sprite_get_number(sprite) / 2.0 - 3, .indspd = 2});
}

void objGigaWormAtk::hurt(GameObject& by) {
    io = by;
    by.impact();
    sfx_play(x, y, snd::deflect, 1, 0.8 + random(0.4));
    thrownBack = point_direction(position(), by.position()) + random_range(-22, 22);
    // Keeps the speed and changes only the direction: a shot with hs 3 and vs 4 flies off at 5, up
    // to 22 degrees beside the way it came from.
    const Vec2 flight = polar(point_distance(0, 0, by.hs, by.vs), thrownBack);
    by.hs = flight.x;
    by.vs = flight.y;
    by.image_angle = thrownBack;
}
