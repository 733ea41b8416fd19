#include "vehicles/heli.h"

#include <algorithm>
#include <cmath>

#include "combat/strike.h"
#include "effects/particle_systems.h"
#include "engine/collision_neighbours.h"
#include "engine/draw.h"
#include "people/danger.h"
#include "players/controls.h"
#include "players/hud.h"
#include "sprites/vehicles.h"
#include "world/game_speed.h"
#include "world/sfx.h"

void objHeli::create() {
    objCraftPar::create();
    dress(heli_normo);
    layerDisM = 0.15;
}

// Everybody looks up when one is stolen.
void objHeli::seat_taken(GameObject& by) {
    const objHuman* person = as<objHuman>(&by);
    if (player < 0 && person && get(person->returnVeh) != this) alarm_people(position(), 700, this);
    objCraftPar::seat_taken(by);
}

void objHeli::touch(objAllPar& other) {
    if (above() < 2) objCraftPar::touch(other);
}

// ---- Rotors

void objHeli::meet_ground() {
    cam.zoom = 0.6 + spd * 0.02 + z * 0.02;
    propSpd = active ? std::min(propSpd + 0.2 * gs, propSpdMax) : std::max(propSpd - 0.1 * gs, 0.0);
    // Whoever flies it hears it as it is; whoever stands below hears it rise.
    audio_emitter_position(carEm, x, y, carries_players() ? 0 : z * 30);
    if (gt(propSpd, 0))
        spin_rotors();
    else
        roars.stop();
}

void objHeli::spin_rotors() {
    propAng = wrap_angle(propAng + propSpd * gs);
    const double lifts = clamp(above(), 0, 1);
    roars.play_on(carEm, kind->engineSound, turning() * (0.5 + 0.3 * lifts),
                  turning() + std::fabs(spd * 0.05));

    if (windTmr.due(gs, 3)) blow_about();
    if (!cutTmr.due(gs, 41 - 15 * turning())) return;  // each time in another direction
    for (const Rotor& rotor : kind->rotors) cut(rim_point({rotor.along, 0}));
}

// Friends of who flies it duck, and so does whoever gets in or out.
bool objHeli::spares(const objAllPar& other) const {
    const objHuman* person = as<objHuman>(&other);
    return person && (person->is_friend(*this) || person->boards() || person->boarding().exitVeh);
}

// What a blade meets at its height is hit. Walls throw the helicopter back.
void objHeli::cut(Vec2 hub) {
    const Vec2 blade = polar(sprite_get_width(spr::rotor_blade) * 0.5, propAng);
    const Vec2 from = hub - blade, to = hub + blade;
    for (objAllPar& other : collision_line_list<objAllPar>(from.x, from.y, to.x, to.y)) {
        if (!instance_exists(other) || !height_check(*this, other)) continue;
        const bool creature = other.typePar == TypePar::creature;
        if (creature && (!is_flying() || spares(other))) continue;
        if (other.typePar == TypePar::fixed) {
            const double force = 5 * turning();
            const Vec2 back = polar(force, point_direction(other.position(), hub));
            hsadd += back.x;
            vsadd += back.y;
            spin += choose(force, -force) * 0.5;
            spd *= 0.5;
        }
        dmg = creature ? 5 : 0;
        attack(*this, other);
    }
}

// Plants and loose things tremble in its wind: less further away and far below.
void objHeli::blow_about() {
    for (objAllPar& other : collision_circle_list<objAllPar>(x, y, 300 * turning(), {.exact = false})) {
        if (other.windShake <= 0) continue;
        const double below = std::max(1.0, std::fabs(z - other.z) * 0.5);
        const double away = std::max(1.0, point_distance(position(), other.position()) / 10);
        const double force = 30 * turning() * other.windShake / away / below;
        other.xshake = random_range(-force, force);
        other.yshake = random_range(-force, force);
    }
}

// ---- Flight

// Up and down by keys of their own. Whoever aboard wants down brings it down, also while the pilot climbs; on
// the ground the same key lets him out. A passenger goes on holding it, or the pilot would be off again.
void objHeli::follow_controls() {
    work_instruments();
    if (control_held(player, Control::boost)) car_handbrake();
    if (above() < 3) raise_dust();
    const auto wants_down = [](const Occupant& one) {
        return one.record.player >= 0 && control_held(one.record.player, Control::unequip);
    };
    if (!is_flying())
        let_players_out([this](int slot) {
            return take_press(slot, Control::unequip) ||
                   (slot != player && control_held(slot, Control::unequip));
        });
    else if (std::ranges::any_of(human, wants_down))
        return climb(-1);
    if (player >= 0 && hud()[player].hudMenuG == HudMenu::none && control_held(player, Control::action))
        climb(1);
}

void objHeli::climb(double direction) {
    if (ge(propSpd, propSpdMax - 1)) zs = clamp(zs + direction * 0.02 * gs, -1, 1);
}

void objHeli::raise_dust() {
    if (!dustTmr.due(gs, 5 + above() * 5)) return;
    ParticleSystems& air = particle_systems();
    for (int i = 0; i < 3; ++i) {
        const Vec2 way = random_way(0, sprite_width() * (0.5 + above() * 0.3) * turning());
        part_particles_create(air.psBelow, position() + way, air.types.ptSmoke, 1);
    }
}

// It stays above whatever is too high to land on, and is drawn above low roofs, too.
double objHeli::lowest() const {
    constexpr double over_roofs = 4.3;
    double top = 0;
    for (const objAllPar& other : instance_place_list<objObstaclePar>(x, y))
        if (other.typeCollision && gt(z, other.z + other.zheight))
            top = std::max({top, over_roofs, other.z + other.zheight + 0.1});
    return top;
}

// The nearest ground without roofs and treetops; itself, if there is none.
Vec2 objHeli::landing_place() const {
    constexpr double far = 640;
    Neighbours below(*this, type_of<objObstaclePar>(), far);
    for (double away = 0; away <= far; away += 16)
        for (int way = 0; way < 360; way += 30) {
            const Vec2 at = position() + polar(away, way);
            if (!below.place_meeting(at.x, at.y)) return at;
        }
    return position();
}

void objHeli::stand_still() {
    const Vec2 place = landing_place();
    x = place.x;
    y = place.y;
    z = zs = spd = propSpd = hsadd = vsadd = 0;
    szM = 1;
}

void objHeli::obey_controls() {
    const double floor = is_flying() ? lowest() : 0;
    z = clamp(z + zs * gs, floor, zMax);
    if (floor > 0 && le(z, floor) && lt(zs, 0)) {  // it slides off what it can't land on
        const Vec2 push = polar(0.2 * gs, point_direction(position(), landing_place()));
        hsadd += push.x;
        vsadd += push.y;
    }
    zs -= zs * eased(0.05, gs);
    szM = 1 + z * 0.02;
    if (is_flying()) {
        be_blown();
        gas_and_brake();
    }
    steer(is_flying(), 24);
}

void objHeli::move() {
    move_ahead();
    coast(is_flying() ? 0.005 : 0.2, 0.3);
    if (is_flying())
        drift(0.05, 0.05);
    else
        drift(0.2, 0.1);
    dmg = turning();
}
