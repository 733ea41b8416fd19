// Who touches a person, and whom it runs into.
#include <cmath>

#include "effects/fade_effects.h"
#include "effects/lights.h"
#include "environment/plants.h"
#include "people/danger.h"
#include "people/human.h"
#include "people/player_hurt.h"
#include "players/hud.h"
#include "sounds/people.h"
#include "sprites/effects.h"
#include "sprites/people.h"
#include "vehicles/crew.h"
#include "world/placement.h"
#include "world/sfx.h"

// Ships rise over who has just got out, or stands at one that takes off, and boats glide over swimmers that
// they have hit.
bool objHuman::lies_below(const GameObject& other) const {
    return justShged.running() &&
           (other.typeObj == TypeObj::ship || (onWater && other.typeObj == TypeObj::vehicle));
}

void objHuman::touch_interactive(GameObject& other) {
    other.contact(*this);
    if (boards() || other.typeObj != TypeObj::ship) return;
    if (const Crew* crew = other.crew(); crew && crew->maxHumans == 0) return;  // on show: solid
    const bool hit = !justShged.running() && gt(point_distance(0, 0, other.hs, other.vs), 2);
    if (hit && !is_friend(other)) {  // nobody else survives under a ship
        hp = 0;
        shooter = other;
        return death(other);
    }
    if (hit) contact(other);
    justShged = 40;  // until it has passed
}

bool objHuman::is_friend(const GameObject& other) const { return player >= 0 && other.player >= 0; }

void objHuman::touch(objAllPar& other) {
    if (!collide || seated() || !height_check(*this, other) || lies_below(other)) return;
    other.contact(*this);
    if (!instance_alive(*this)) return;
    if (!boards() && !boarding_.exitVeh) {
        if (swim) climb_quay(other);
        if (jumpOverReady || run)
            leap_over(other);
        else
            tell_how_to_leap(other);
        if (walks_through(other)) return;
        const bool pulled = !dragged.empty() || &other == get(dragging);  // catches on nothing
        if (objHuman* walker = as<objHuman>(&other); walker && !pulled && is_passed_by(*walker)) {
            move_outside_ev(*walker, *this, 96, 8, 2);
            return;
        }
        if (other.typeCollision && collidesWithSolids && !pulled) {
            if (!leaps() && move_outside_ev(*this, other, 96, 8, 2)) {
                aiWalkCol = 40;
                if (!by_ai() && place_meeting(x + hs, y, other)) hs = 0;
                if (!by_ai() && place_meeting(x, y + vs, other)) vs = 0;
            }
        }
    }
    if (tumble.die && other.typeCollision && other.typePar == TypePar::fixed) hit_wall();
}

// A friend who stands is in nobody's way. Once both stand or both walk, each keeps his place, to be seen.
bool objHuman::walks_through(const GameObject& other) const {
    const objHuman* person = is_friend(other) ? as<objHuman>(&other) : nullptr;
    return person && steers() != person->steers();
}

// Who walks goes round a player who stands there, and who isn't after anybody steps aside for one who comes.
bool objHuman::is_passed_by(const objHuman& other) const {
    const bool stands = hmove == 0 && vmove == 0;
    return !by_ai() && !tumble.die && other.by_ai() && !other.boards() && !other.boarding_.exitVeh &&
           !other.tumble.die && !other.crippled && (stands || other.target.empty());
}

// A body that flies against a wall comes to rest there.
void objHuman::hit_wall() {
    ef_fade<objFadeEfSky>(position() + polar(32, chassiDir), spr::fx_impact_mark, c_yellow,
                          {.alpha = 0.9, .angle = chassiDir, .growth = 0.1, .disSpd = 0.2});
    sfx_play(x, y, snd::body_hit_wall, 1, 0.8 + random(0.5), {250, 1000});
    tumble.tmr = 0;
    come_to_rest();
}

void objHuman::flash_red(Vec2 at) { light_flash(at, c_red, {.size = 0.4, .growth = -0.2, .alpha = 0.7}); }

namespace {
// Drops along the blow, the closer the larger, which run together. They stay for a while.
void stain_ground(Vec2 from, double way, int splashes) {
    Random& chance = look_random();
    for (int i = 0; i < splashes; ++i) {
        const double far = 12 + chance.real(9.0 * splashes), turn = way + chance.real(60) - 30;
        const Vec2 at = from + polar(far, turn);
        ef_fade<objFadeEfDecal>(at, spr::fx_blood, c_white,
                                {.frame = blood_on_ground(at, chance.whole(3)),
                                 .alpha = 1,
                                 .angle = chance.real(360),
                                 .size = (i % 4 == 3 ? 1.1 : 0.35) + chance.real(0.35),
                                 .start = 900,
                                 .disSpd = 0.005});
    }
}
}  // namespace

void objHuman::drip() {
    constexpr double little = 0.4;
    if (by_ai()) glow_of_wounds(*this, syndi ? torn_armour : make_colour_rgb(255, 70, 60));
    if (syndi || onWater || gt(hp, maxHp * little)) return;
    const bool slides = le(hp, 0);
    const Vec2 speed = slides ? Vec2{hsadd, vsadd} : Vec2{hs, vs};
    if (gt(point_distance({}, speed), 0.5) && dripTmr.due(gs, slides ? 3 : 14))
        stain_ground(position(), point_direction({}, speed) + 180, 1);
}

// White-hot for a moment, then something flies off along the blow: sparks from a vest or armour, else drops.
void objHuman::show_hit(Vec2 at, double way) const {
    const bool armoured = syndi || gt(armor, 0);
    Random& chance = look_random();
    ef_fade(at, spr::fx_flash, c_white,
            {.angle = chance.real(360), .size = 0.9, .growth = -0.08, .start = 1, .disSpd = 0.2});
    if (armoured) {
        for (const double turn : {-35.0, 0.0, 35.0})
            ef_fade(at, spr::fx_debris_hit_1, make_colour_rgb(255, 226, 150),
                    {.angle = way + 180 + turn, .size = 0.9, .start = 99, .indspd = 0.6, .indEndDest = true});
        return;
    }
    for (int i = 0; i < 9; ++i) {
        const double turn = way + chance.real(70) - 35, pace = 2 + chance.real(7);
        ef_fade(at, spr::fx_drop, make_colour_rgb(190, 22, 18),
                {.frame = static_cast<double>(i % 4),
                 .angle = turn,
                 .size = 0.2 + chance.real(0.35),
                 .growth = -0.01,
                 .speed = polar(pace, turn),
                 .speedM = 0.86,
                 .start = 8,
                 .disSpd = 0.07});
    }
    stain_ground(at, way, gt(hp, 0) ? 3 : 5);
}

namespace {
// Who runs into the side of a vehicle is not run over, unless it slides that way.
double speed_against(const GameObject& vehicle, Vec2 place) {
    const Vec2 off = place - vehicle.position(), at = rot_cord(off.x, off.y, -vehicle.image_angle),
               way = rot_cord(vehicle.hs, vehicle.vs, -vehicle.image_angle);
    const bool beside = std::abs(at.x) < 0.4 * vehicle.sprite_width();
    return beside ? std::abs(way.y) : point_distance({}, way);
}
}  // namespace

void objHuman::contact(GameObject& by) {
    io = by;
    if (!collide || tumble.die || !height_check(*this, by)) return;
    stumble_over(*this, by);
    if (!has_hull(by)) return;
    if (boarding_.exitVeh || boards() || lies_below(by)) return;
    const double speed = speed_against(by, position());
    hsadd = by.hs;
    vsadd = by.vs;
    shooter = by;
    const double harmless = is_friend(by) ? 4 : 1.5;  // friends walk beside a car that sets off
    if (gt(speed, harmless) && gt(hp, 0) && !justShged.running()) get_run_over(by, speed);
}

// Nobody takes it out on players that traffic ran him over, or that they have brushed him. A friend's car
// only throws him over: whoever drives sees four people at once, and nobody should sit out an evening for
// that.
void objHuman::get_run_over(GameObject& by, double speed) {
    const bool thrown = gt(speed, 4);
    if (by.player >= 0 ? thrown : police || syndi) fight_back();
    if (syndi) by.acting().syndiEnemy = syndiEnemyTmrDef;
    alarm_people(by.position(), 200, nullptr);
    justShged = onWater ? 40 : 20;
    by.spd *= 0.7;
    if (!is_friend(by)) {
        if (lose_health(speed * 0.6)) player_hurt(*this);
        flash_red(position());
        show_hit(position(), point_direction(0, 0, by.hs, by.vs));
    }
    cola = 1;
    sfx_play(x, y, snd::body_hit_by_car, gt(hp, 0) ? 0.5 : 1, 0.8 + random(0.4), {250, 1000});
    death(by);
    if (!thrown || tumble.die) return;
    tumble.reStandCripple = true;
    knock_down(point_direction(0, 0, by.hs, by.vs) + random_range(-22, 22), speed, 15);
}
