/*
 * Sets up the players' ship, fits it out, lets people and mechs aboard and paints its picture.
 * fit_out() turns the rows and paints of the owner's profile into pictures, colours and a turret;
 * it runs in create() and again by alarm, when the owner may have changed. body_picture() reads
 * those fields and the directions of hull and guns. The functions at the end let other code handle
 * a ship as a plain GameObject.
 */
#include "ship/ship.h"

#include "effects/camera.h"
#include "effects/particle_types.h"
#include "engine/draw.h"
#include "engine/input.h"
#include "players/action_probe.h"
#include "players/controls.h"
#include "players/hud.h"
#include "players/profiles.h"
#include "ship/custom/parts.h"
#include "ship/flight.h"
#include "ship/turrets.h"
#include "sprites/ship.h"
#include "sprites/vehicles.h"
#include "vehicles/mech.h"
#include "vehicles/paint.h"
#include "world/debug_switches.h"
#include "world/game_speed.h"
#include "world/placement.h"
#include "world/players.h"

// Its body is round: it turns freely between houses.
void objShip::create() {
    objAllPar::create();
    gs_init(*this);
    depth = -9999;
    image_speed = 0;
    mask_index = spr::mask_circle;
    image_xscale = image_yscale = body_size;
    typeObj = TypeObj::ship;
    typePar = TypePar::solid;
    typeAiTarget = canRepair = true;
    team = Team::police;
    weightM = 1;
    dmg = 3;
    hp = maxHp = 80;
    maxEnergy = 200;
    overChargeMax = 20;
    syndiEnemy = 100;  // for good
    cam.aheadSpdM = 1.2;
    player = 0;
    active = false;  // until somebody gets in
    maxHumans = 2;
    door = {{.along = 72, .across = 0, .sprite = SpriteId()}};  // a hatch on the nose
    hudType = HudType::ship;
    keepsOwner = true;
    shipEm = audio_emitter_create({200, 1500});
    fit_out();
    set_alarm(fit_out_now, 1);  // again when it knows whose it is
}

void objShip::on_alarm(int number) {
    switch (number) {
        case fit_out_now:
            // Cleared right after, so that fitting out again, as the key R does, leaves the mechs
            // aboard alone.
            if (spawnInitMech) mech.assign(1, mech_load(owner_slot()));
            spawnInitMech = false;
            fit_out();
            break;
        case close_menu:
            close_menus(*this);
            break;
    }
}

// For developers, with the debug panel open: R dresses all ships anew, C destroys them, with Alt and all
// mechs.
void objShip::key_press(int key) {
    if (!debug_switches().showdebug) return;
    if (key == 'R') set_alarm(fit_out_now, 1);
    if (key != 'C') return;
    if (keyboard_check(vk::alt)) mech.clear();
    hp = 0;
    death(*this);
}

void objShip::clean_up() { drop_charge(); }

// ---- Fittings

int objShip::owner_slot() const { return player < 0 ? 0 : player; }

// As its owner's profile says.
void objShip::fit_out() {
    const ShipSetup& setup = profile_of(owner_slot()).profShip;
    curTur = setup.turret;
    curRep = setup.repeater;
    // Needs curTur from above, as it looks up the turret by that row.
    fit_weapons();
    chassi = ship_part(owner_slot(), PartList::chassis, setup.chassi).picture;
    // During a flight between portals the sprite is left alone; chassi already holds the new hull.
    if (!flyTo) sprite_index = chassi;
    chassicol1 = energyCol = get_custom_col(setup.chassiCol[0]);
    chassicol2 = get_custom_col(setup.chassiCol[1]);
    turrcol = get_custom_col(setup.turretCol);
    repcol = get_custom_col(setup.repeaterCol);
    // This flame belongs to the player's slot and not to the ship, so ships of one owner share its
    // colours.
    ParticleType& flame = particle_types().ptEngineBurst[static_cast<std::size_t>(owner_slot())];
    flame.colours[0] = chassicol1;
    flame.colours[1] = chassicol2;
    flame.colours[2] = c_white;
}

void objShip::fit_weapons() {
    // Before the turret changes, so that no charge passes from the old one to the new one.
    drop_charge();
    turret = ship_part(owner_slot(), PartList::turrets, curTur).turret;
}

void objShip::feed_hud(PlayerHud& panel) {
    panel.hudHpP = hp / maxHp;
    panel.hudTur = ship_part(owner_slot(), PartList::turrets, curTur).icon;
    panel.hudTur.cooldown = turrCool.steps();
    panel.hudRep = ship_part(owner_slot(), PartList::repeaters, curRep).icon;
    show_energy(panel);
}

// ---- Aboard

// Ships on show have no places.
void objShip::use(GameObject& by, objPlayerAction& probe) {
    objHuman* person = as<objHuman>(&by);
    objMech* walker = as<objMech>(&by);
    if (person && has_no_seat_for(*person, *this, probe)) return;
    // Anything that is neither person nor mech is unwelcome, as both pointers are null then. The
    // claim below is asked last, so whoever is refused does not use up the turn.
    const bool welcome = person ? !person->boards() && !is_shut(*this, *person) : walker && has_free_bay();
    if (maxHumans == 0 || !welcome || !probe.claim(Turn::things, "Enter")) return;
    io = by;
    if (person)
        hum_enterveh(*person, *this);
    else
        walker->enterVeh = *this;
}

void objShip::seat_taken(GameObject& by) {
    io = by;
    // Whoever boards an active ship does not take it over, and somebody without a player leaves
    // the number as it was.
    if (!active && by.player >= 0) player = by.player;  // an empty one is anybody's
    land = false;
    active = true;
}

// ---- Looks

void objShip::face(double direction) {
    // Sets the goal of the hull's turn as well, or the hull would turn back to its old goal.
    chassiDir = chassiDirG = image_angle = turrDir = repDir = aimDir = direction;
}

// Hull and guns turn on their own. Their picture serves its shadow, too.
void objShip::body_picture() {
    constexpr int side = 192;
    constexpr double middle = side / 2.0;
    if (picture_.width() != side) picture_ = Picture(side, side);
    surface_set_target(picture_);
    draw_clear_alpha(c_black, 0);

    const auto paint = [](Color colour) {
        return merge_colour(colour, make_colour_rgb(210, 216, 226), 0.06);
    };
    // Fog paints the whole hull in one colour. Drawn 7 percent larger and first, it shows as a rim
    // once the real hull covers its middle.
    gpu_set_fog(true, merge_colour(chassicol1, c_white, 0.6));  // a rim around the hull
    draw_sprite_ext(chassi, 0, middle, middle, 1.07, 1.07, chassiDir, c_white, 1);
    gpu_set_fog(false);
    // This call draws from the upper left corner, so the corner itself has to be turned about the
    // middle. Unturned, an offset of 60 and 40 puts it at 36 and 56.
    const Vec2 corner =
        Vec2{middle, middle} + rot_cord(-sprite_get_xoffset(chassi), -sprite_get_yoffset(chassi), chassiDir);
    draw_sprite_general(chassi, 0, corner.x, corner.y, 1, 1, chassiDir, paint(chassicol1), paint(chassicol2),
                        paint(chassicol2), paint(chassicol1), image_alpha);
    draw_sprite_ext(chassi, 2, middle, middle, 1, 1, chassiDir, c_white, image_alpha);

    // Alpha is not written from here on, so what is transparent around the hull stays so.
    gpu_set_colourwriteenable(true, true, true, false);  // sky and shadow stay on the hull
    gpu_set_blendmode(Blend::add);
    const objCamera* eye = camera();
    // A tenth of the way makes the sheen glide slowly over the hull as ship or camera moves.
    const Vec2 sky = (position() + (eye ? eye->position() : Vec2{})) * 0.1;
    draw_sprite_tiled_ext(spr::body_sheen, 0, sky.x, sky.y, 1, 1, c_white, 0.09);
    gpu_set_blendmode(Blend::normal);
    draw_sprite_ext(spr::ship_turret, curTur, middle + 8, middle + 8, 1, 1, turrDir, c_black, 0.7);
    // The guns need alpha again, as they may reach beyond the hull.
    gpu_set_colourwriteenable(true, true, true, true);

    constexpr ShaderValues<shOutlineLight> set;
    shader_set(shOutlineLight);
    set("steps", 0, 3);
    set("outlCol", 0, 0, 0, 1);
    set("colorM", 1, 1, 1);
    set("colorA", 0, 0, 0);
    set("blackwhite", 1);
    const auto gun = [&](SpriteId sprite, int look, double direction, Color colour) {
        // Set for each gun, because the size of a texel depends on the sprite's own texture.
        const Texture page = sprite_get_texture(sprite, 0);
        set("texel_size", page.texel_width, page.texel_height);
        draw_sprite_ext(sprite, look, middle, middle, 1, 1, direction, colour, image_alpha);
    };
    gun(spr::ship_turret, curTur, turrDir, turrcol);
    gun(spr::ship_repeater, curRep, repDir, repcol);
    shader_reset();
    surface_reset_target();
}

// ---- What others ask of it

void fly_ship_to(GameObject& ship, Vec2 goal) {
    if (objShip* one = as<objShip>(&ship)) one->fly_to(goal);
}

void lower_ship(GameObject& ship, bool low) {
    objShip* one = as<objShip>(&ship);
    if (!one) return;
    one->level = low ? objShip::Level::low : objShip::Level::mid;
    one->height = low ? 20 : 8;
}

void replace_ship(Vec2 at) {
    // One player aboard any ship is enough to leave all ships as they are. Otherwise all of them
    // go before the new one comes, so just one remains.
    for (const Player& player : players())
        if (as<objShip>(get(player.obj))) return;
    for (objShip& ship : instances<objShip>()) instance_destroy(ship);
    instance_create<objShip>(at.x, at.y).stand_still();
}
