#include "vehicles/mech.h"

#include "economy/construction/placement.h"
#include "effects/lights.h"
#include "effects/particle_systems.h"
#include "effects/shake.h"
#include "engine/draw.h"
#include "engine/input.h"
#include "people/hand_over.h"
#include "people/human.h"
#include "people/wanted.h"
#include "players/action_probe.h"
#include "players/controls.h"
#include "players/hud.h"
#include "players/profiles.h"
#include "sounds/vehicles.h"
#include "sprites/effects.h"
#include "sprites/vehicles.h"
#include "vehicles/mech_hook.h"
#include "vehicles/outline.h"
#include "vehicles/paint.h"
#include "world/debug_switches.h"
#include "world/game_speed.h"
#include "world/grid.h"
#include "world/sfx.h"

// ---- Record

// In the colour of the player's ship.
MechRecord mech_load(int player) {
    const Color paint = get_custom_col(profile_of(player).profShip.chassiCol[0]);
    return {.player = static_cast<signed char>(player),
            .looks = {paint, merge_colour(paint, c_black, 0.3), paint, paint}};
}

namespace {

MechRecord mech_compress(const objMech& mech) {
    MechRecord record{.hp = mech.hp, .player = mech.player, .team = mech.team, .looks = mech.looks};
    for (const Occupant& one : mech.human) record.human.push_back(one.record);
    return record;
}

void mech_extract(objMech& mech, const MechRecord& record) {
    mech.human.clear();
    for (const HumanRecord& one : record.human) mech.human.push_back({.record = one});
    mech.hp = record.hp;
    mech.maxHp = std::max(MechRecord::full_hp, record.hp);
    mech.player = record.player;
    mech.team = record.team;
    mech.looks = record.looks;
}

void start_up(const objMech& mech) { sfx_play(mech.x, mech.y, snd::mech_online, 0.5, 0.9 + random(0.2)); }

}  // namespace

objMech& park_mech(const MechRecord& record, Vec2 at, double facing) {
    auto& mech = instance_create<objMech>(at.x, at.y);
    mech_extract(mech, record);
    mech.face(facing);
    return mech;
}

objMech& release_mech(GameObject& carrier, const MechRecord& record, Vec2 at) {
    objMech& mech = park_mech(record, at, carrier.chassiDir);
    mech.active = mech.player >= 0;  // else it stands there, for whoever gets in
    mech.cameFrom = carrier;
    update_targets(carrier, mech);
    give_to_player(mech.player, mech);
    start_up(mech);
    return mech;
}

// ---- Set-up

void objMech::create() {
    objAllPar::create();
    gs_init(*this);
    typeObj = TypeObj::mech;
    typePar = TypePar::solid;
    typeAiTarget = true;
    syndiEnemy = 100;
    canRepair = true;
    cam.zoom = 0.9;
    aimA = 0;
    weightM = 1;
    image_speed = 0;
    active = false;
    hudType = HudType::mech;
    keepsOwner = true;
    door = {{.along = 76, .sprite = {}}, {.along = -48, .sprite = {}}};
    energy = maxEnergy;
    mech_extract(*this, {});
    face(0);
}

void objMech::face(double dir) { chassiDir = headDir = legDir = aimDir = image_angle = wrap_angle(dir); }

void objMech::key_press(int key) {
    if (!debug_switches().showdebug) return;
    if (key == 'R' && active && player >= 0) {
        MechRecord fresh = mech_load(player);
        for (const Occupant& one : human) fresh.human.push_back(one.record);
        mech_extract(*this, fresh);
    }
    if (key == 'C') {
        if (keyboard_check(vk::alt)) human.clear();  // its pilot ends with it
        hp = 0;
        death(*this);
    }
}

void objMech::on_alarm(int) { close_menus(*this); }

void objMech::feed_hud(PlayerHud& panel) {
    panel.hudHpP = hp / maxHp;
    show_energy(panel);
}

// ---- One step

void objMech::step() {
    gs = game_speed().gsPlayer();
    cola -= cola * eased(0.2, gs);
    if (active) work();
    if (!instance_alive(*this)) return;
    shine();
    const double goal = active && !powering && !is_dashing() ? 0 : -90;
    armTurn += clamp(goal - armTurn, -10 * gs, 10 * gs);
    smoke();
}

void objMech::work() {
    if (powering && !audio_is_playing(powerupsnd)) {
        powering = false;
        start_up(*this);
    }
    if (GameObject* ship = get(cameFrom); ship && !place_meeting(x, y, *ship)) cameFrom = nullptr;
    enter_syndicate_ground(*this);
    recover_energy(gs);
    if (!enterVeh.empty()) return walk_into_ship();
    moveM += (1 - moveM) * eased(0.2, gs);
    if (land) return get_out();
    if (player >= 0) follow_controls();
    walk();
}

void objMech::shine() const {
    if (!active || powering) return;
    const Vec2 front = position() + polar(sprite_get_width(spr::mech_torso) / 2, chassiDir);
    lights().light.push_back({spr::light_cone, 0, front.x, front.y, 1.5, 1.2, chassiDir, looks.headCol, 0.3});
}

void objMech::smoke() {
    if (!smokeTmr.due(gs, 1)) return;
    const std::vector<Vec2>& points = body_points(spr::mech_torso, 1).fill;
    if (gt(hp, maxHp * 0.3) || points.empty()) return;
    const Vec2 at = position() + points[static_cast<std::size_t>(irandom(points.size() - 1.0))];
    ParticleSystems& air = particle_systems();
    ParticleSystem& layer = choose(false, true) ? air.psMid : air.psBelow;
    part_particles_create(layer, random_near(at, 4), air.types.ptSmoke, 1);
}

// ---- Pilot

void objMech::use(GameObject& by, objPlayerAction& probe) {
    objHuman* person = as<objHuman>(&by);
    if (person && has_no_seat_for(*person, *this, probe)) return;
    if (maxHumans == 0 || !person || person->boards() || is_shut(*this, *person)) return;
    if (!probe.claim(Turn::things, "Enter")) return;
    io = by;
    person->board(*this, position());
}

void objMech::seat_taken(GameObject& by) {
    io = by;
    active = powering = true;
    powerupsnd = sfx_play(x, y, snd::mech_powerup, 1, 0.9 + random(0.2));
    shake_obj(*this, 7, 0.1);
}

void objMech::follow_controls() {
    const bool menu_open = hud()[player].hudMenuG != HudMenu::none;
    hmove = vmove = 0;
    if (!powering) {
        if (instance_exists(myHook)) aimStays = aim_stays;  // he faces what he drags
        control_step(*this, true);
        if (!is_dashing() && control_held(player, Control::shoot1)) rep_ebullet(*this, *this);
        if (control_held(player, Control::shoot2)) hold_hook(*this);
        if (control_pressed(player, Control::shoot2)) throw_hook(*this);
        if (!menu_open && control_pressed(player, Control::action)) act_around(*this);
        if (control_pressed(player, Control::boost)) begin_dash();
    }
    land = !menu_open && take_release(player, Control::action);
}

// Who came with the ship, all alone, gets out as in a new game.
void objMech::get_out() {
    land = false;
    if (human.empty()) human.push_back({.record = human_load(player)});
    vehicle_human_exit(*this, 0);
    hs = vs = hmove = vmove = 0;
}

// ---- Ship

void objMech::touch_interactive(GameObject& other) {
    if (!active) return;
    const MechBays* bays = other.mech_bays();
    if (bays && bays->has_free_bay() && other.player == player && player >= 0 && enterVeh.empty() &&
        !get(cameFrom)) {
        enterVeh = other;
        enterTmr = 0;
    }
    other.contact(*this);
}

void objMech::walk_into_ship() {
    GameObject* ship = get(enterVeh);
    MechBays* bays = ship ? ship->mech_bays() : nullptr;
    if (!bays || !bays->has_free_bay()) {
        enterVeh = nullptr;
        return;
    }
    constexpr double patience = 150;
    enterTmr += gs;
    if (ge(enterTmr, patience)) {  // held back, as by the edge of the picture with several players
        cameFrom = *ship;
        enterVeh = nullptr;
        return;
    }
    const double way = point_distance(position(), ship->position());
    if (way > 4) {
        const Vec2 step = polar(std::min(way, maxSpd * gs), point_direction(position(), ship->position()));
        x += step.x;
        y += step.y;
        return;
    }
    update_targets(*this, *ship);
    bays->mech.push_back(mech_compress(*this));
    give_to_player(player, *ship);
    ship->seat_taken(*this);
    instance_destroy(*this);
}
