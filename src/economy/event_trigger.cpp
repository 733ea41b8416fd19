/*
 * Runs the spots on the floor where players enter shops and houses or open panels. contact() keeps
 * a short timer alive, which step() turns into rings. use() decides whether a person may act and
 * how strongly the spot bids for his press, then opens a panel or sends him in through enter(),
 * which writes the visit into the person. Two free functions put a spot before a building and tell
 * the way to the nearest one.
 */
#include "economy/event_trigger.h"

#include <algorithm>
#include <cmath>

#include "economy/base/side_panel.h"
#include "economy/menus/store.h"
#include "effects/fade_effects.h"
#include "effects/text_boxes.h"
#include "environment/building.h"
#include "people/entrance.h"
#include "people/human.h"
#include "people/wanted.h"
#include "players/action_probe.h"
#include "players/hud.h"
#include "players/resources.h"
#include "ship/custom/mod_menu.h"
#include "sounds/economy.h"
#include "sounds/people.h"
#include "sounds/ui.h"
#include "sprites/effects.h"
#include "vehicles/vehicle.h"
#include "world/game_speed.h"
#include "world/sfx.h"

static std::string name_of(Opens kind) {
    switch (kind) {
        case Opens::restaurant:
            return "Restaurant";
        case Opens::hospital:
            return "Hospital";
        case Opens::weaponStore:
            return "Weapon store";
        case Opens::toolStore:
            return "Tool store";
        case Opens::home:
            return "House";
        default:
            return "Use";
    }
}

// Most doors are asleep: they are out of the picture. To look through all is fine for the moment that
// somebody reads it.
std::string way_to_shop(Vec2 from, std::initializer_list<Opens> kinds) {
    constexpr double at_the_door = 60;
    const objEventTrigger* nearest = nullptr;
    // The limit as well as the best so far: doors 1500 px away or more are not named, and without
    // a nearer one the answer is empty.
    double best = 1500;
    for (const objEventTrigger& door : instances_all<objEventTrigger>()) {
        const double distance = point_distance(from, door.position());
        if (distance < best && std::ranges::count(kinds, door.trigger) > 0) nearest = &door, best = distance;
    }
    if (!nearest) return "";
    // Quarter turns, in the order of the angle. Adding 0.5 rounds to the nearest: 100 degrees
    // gives 1.61, so 1, above; 350 gives 4.39, so 4, which the remainder turns back into 0, right.
    constexpr const char* ways[] = {" right", " above", " left", " below"};
    const double way = point_direction(from, nearest->position());
    return name_of(nearest->trigger) +
           (best < at_the_door ? " here" : ways[static_cast<int>(way / 90 + 0.5) % 4]);
}

void open_to_players(objBuild& house, Opens kind, Color colour) {
    // 96 px from the middle the way the building faces; at an angle of 0 that is 96 px to the
    // right. Visitors later walk from there to the middle.
    const Vec2 front = house.position() + polar(96, house.image_angle);
    auto& spot = instance_create<objEventTrigger>(front.x, front.y);
    spot.trigger = kind;
    spot.inside = house.position();
    spot.building = house;
    spot.image_blend = colour;
    house.attach(spot);
}

void objEventTrigger::create() {
    image_speed = 0;
    image_xscale = image_yscale = 0.5;  // the area that a player must touch
    image_blend = c_yellow;
    image_alpha = 0.4;
}

void objEventTrigger::step() {
    if (touchTmr <= 0) return;
    --touchTmr;
    // Asked only while somebody touches the spot, so the wait between rings does not run on an
    // empty one.
    if (efTmr.holds(game_speed().gs)) return;
    efTmr = 20;
    ef_fade<objFadeEfFloor>(position(), spr::fx_ring, image_blend,
                            {.alpha = image_alpha * circM,
                             .size = 0,
                             .growth = 0.03 * circM,
                             .start = 10 * circM,
                             .disSpd = 0.03});
}

void objEventTrigger::contact(GameObject& by) {
    GameObject::contact(by);
    // Each contact sets the timer back to 3, so the rings go on for a moment after the last one. A
    // vehicle does not start them, even with a player in it.
    if (by.typeObj == TypeObj::human && by.player >= 0) touchTmr = 3;
}

// Whom it would let in.
bool objEventTrigger::heals(const objHuman& person) const {
    return (trigger == Opens::restaurant || trigger == Opens::hospital) && needs_healing(person) &&
           resources()[person.player][Resource::itmCash] > 0;
}

// Somebody has parked there, so that nobody can stand on it, or between it and who needs help. A car that a
// player has left is meant itself, but not by who has only just got out of it there.
bool objEventTrigger::is_blocked_for(const objHuman& person) const {
    const auto blocks = [&person](const objVehiclePar& car) {
        const auto has_left_it = [&car](const Player& one) { return get(one.car) == &car; };
        // While justOut runs, the car that he has just left counts as an obstacle like any other,
        // so the spot can still answer him. Later the same car is taken to be what he wants.
        const bool is_meant = std::ranges::any_of(players(), has_left_it) && !person.justOut.running();
        return car.player < 0 && lt(std::abs(car.spd), 1) && !is_meant;
    };
    constexpr double beside_the_car = 115, behind_the_car = 170;
    const double way = point_distance(position(), person.position());
    // Up to 115 px, a car on the spot itself is enough. Up to 170 px, a car in between counts too,
    // but only for somebody to be healed: at 150 px a healthy person is not blocked, whatever
    // stands there.
    if (way <= beside_the_car)
        for (const objVehiclePar& car : instance_place_list<objVehiclePar>(x, y))
            if (blocks(car)) return true;
    return way <= behind_the_car && heals(person) &&
           collision_line_blocker<objVehiclePar>(x, y, person.x, person.y, {}, blocks);
}

// A friend's car, or one that he is sent to take, waits for him nearer than the middle of the spot. One that
// stands there would keep him out.
bool objEventTrigger::is_offered_ride(const objHuman& person) const {
    if (collision_circle<objVehiclePar>(x, y, 1)) return false;
    // His own distance is the radius of the search, so a car further off than the middle of the
    // spot is not found.
    const double way = point_distance(position(), person.position());
    for (objVehiclePar& car : collision_circle_list<objVehiclePar>(person.x, person.y, way))
        if (car.awaits(person)) return true;
    return false;
}

void objEventTrigger::use(GameObject& by, objPlayerAction& probe) {
    objHuman* person = as<objHuman>(&by);
    if (!person || person->by_ai()) return;
    const bool on_it = place_meeting(x, y, *person), blocked = !on_it && is_blocked_for(*person);
    constexpr double a_step_away = 88;  // as far as cars: there he gets what is nearer and before him
    if (!on_it && !blocked && point_distance(position(), person->position()) > a_step_away) return;
    // Left before the claim, so that a spot with nothing to offer does not use up the press.
    if (trigger == Opens::modMech || trigger == Opens::none) return;
    const bool needed = heals(*person);
    // Away from the spot, a blocked way or a need for healing bids as wanted, anything else as
    // things. On it, a waiting ride makes the spot step back to others, unless he needs healing: a
    // hurt player with cash at a hospital still bids as doors beside a friend's car.
    const Turn turn = !on_it                                ? blocked || needed ? Turn::wanted : Turn::things
                      : !needed && is_offered_ride(*person) ? Turn::others
                                                            : Turn::doors;
    if (!probe.claim(turn, name_of(trigger))) return;
    PlayerHud& panel = hud()[person->player];
    switch (trigger) {
        case Opens::map:
            open_side_panel<objMEmbark>(person->player);
            break;
        case Opens::modShip:
            open_side_panel<objMModShip>(person->player);
            break;
        case Opens::home:
            enter(*person, Service::home, snd::enter_chime);
            panel.hudMenuG = HudMenu::home;
            break;
        case Opens::weaponStore:
            enter(*person, Service::weapons, snd::enter_chime);
            open_store(*person, weapon_store());
            break;
        case Opens::toolStore:
            // The same service as the weapon store; only the chime and the goods differ.
            enter(*person, Service::weapons, snd::enter_toolstore);
            open_store(*person, tool_store);
            break;
        case Opens::restaurant:
        case Opens::hospital:
            serve(*person);
            break;
        case Opens::modMech:
        case Opens::none:
            break;
    }
}

// Who is well or has no money is not let in.
void objEventTrigger::serve(objHuman& person) {
    // Health is looked at before money, so somebody well and penniless reads that he is well.
    const char* refusal = ge(person.hp, person.maxHp) ? "You are well"
                          : resources()[person.player][Resource::itmCash] <= 0
                              ? "No money: help people for cash"
                              : nullptr;
    if (refusal) {
        chime(snd::refuse);
        refused = show_text({.text = refusal, .time = 60, .follow = *this, .yOffset = -64}, refused);
    } else if (trigger == Opens::restaurant)
        enter(person, Service::restaurant, snd::serve_restaurant);
    else
        enter(person, Service::hospital, SoundId());
}

void objEventTrigger::enter(objHuman& person, Service service, SoundId sound) {
    chime(sound);
    // Only a warning: the visit goes on all the same.
    if (police_waits_for(person))
        show_text({.text = "The police saw you come", .time = 100, .follow = *this, .yOffset = -64});
    person.visit = {.service = service, .spot = *this, .inside = inside, .door = position()};
    // The way to the inside leads through the walls of the building, which would stop him.
    person.collidesWithSolids = false;
    GameObject* house = get(building);
    const bool has_door = service == Service::home || service == Service::weapons;
    // Halfway between spot and middle, where the front wall is: 48 px out for a spot at 96.
    // Restaurants and hospitals show no door, and a spot without a building has none to open.
    if (house && has_door) open_house_door(*house, (position() + inside) * 0.5, c_white);
}

void objEventTrigger::chime(SoundId sound) const {
    if (sound) sfx_play(x, y, sound, 1, 0.9 + random(0.3));
}
