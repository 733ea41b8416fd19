// A vehicle of a certain kind, without a scratch.
#include <algorithm>
#include <cmath>
#include <utility>

#include "effects/lettering.h"
#include "effects/world_view.h"
#include "engine/draw.h"
#include "quests/parts.h"
#include "quests/places.h"
#include "sprites/economy.h"
#include "vehicles/car.h"
#include "vehicles/kinds.h"
#include "world/game_speed.h"
#include "world/players.h"

namespace {

constexpr double close_to_him = 256, in_his_sight = 600;

// From its side, so that he can be reached from both lanes of his street.
bool is_close(const GameObject& car, Vec2 customer) {
    return car.distance_to_point(customer.x, customer.y) < close_to_him;
}

// A scratch that nobody sees doesn't count.
bool is_untouched(const GameObject& car) { return ge(car.hp, car.maxHp - 1); }

// Then nobody has to bring one.
bool stands_near(const VehicleKind& kind, const objHuman& giver) {
    for (const objCarParent& car : instances<objCarParent>())
        if (car.kind == &kind && is_untouched(car) &&
            point_distance(car.position(), giver.position()) < in_his_sight)
            return true;
    return false;
}

void begin_delivery(objHuman& giver) {
    Quests& now = quests();
    const int tier = now.tier(QuestKind::vehicleDelivery);
    std::vector<const VehicleKind*> kinds{&car_taxi, &car_vann};
    if (tier == 1) kinds = {&car_trav, &car_adel, &car_vengine};
    if (tier == 2) kinds = {&car_lux, &car_eraser};
    now.vehBring = choose_from(kinds);
    std::erase_if(kinds, [&](const VehicleKind* kind) { return stands_near(*kind, giver); });
    if (!kinds.empty()) now.vehBring = choose_from(kinds);
    if (const objCarParent* car = car_lent_by(giver)) now.vehBring = car->kind;  // it stands ready
    begin(giver, "I need a " + std::string(now.vehBring->carName) + " in perfect condition");
}

bool can_be_handed_over(const GameObject& car, const objHuman& giver) {
    return vehicle_kind(car) == quests().vehBring && is_untouched(car) && !car.active &&
           is_close(car, giver.position());
}

void take_vehicle(objHuman& giver) {
    const std::string wanted(quests().vehBring->carName);
    std::string lacks = choose("I need a " + wanted + " untouched", "I need a fresh " + wanted);
    for (objCarParent& car : instances<objCarParent>()) {
        if (car.kind != quests().vehBring || !is_untouched(car)) continue;
        const double away = point_distance(car.position(), giver.position());
        if (away >= in_his_sight) continue;
        if (!players_in(car).empty()) lacks = "Everybody out, please";
        if (car.active) continue;
        if (!is_close(car, giver.position())) {
            lacks = "Closer, please";
            continue;
        }
        agree(giver, choose("Amazing", "Great Job!"));
        forget_quest(giver, AiState::soldier);
        giver.returnVeh = car;
        giver.aiFlees = false;
        giver.target = nullptr;
        giver.team = Team::police;
        return quest_complete();
    }
    remind(giver, lacks);
}

void answer(objHuman& giver, GameObject&) {
    if (is_running(giver)) return take_vehicle(giver);
    if (!turned_down(giver)) begin_delivery(giver);
}

bool is_delivered(const objHuman& giver) {
    for (const objCarParent& car : instances<objCarParent>())
        if (can_be_handed_over(car, giver)) return true;
    return false;
}

// Another one as soon as that is lost or damaged.
void keep_one_ready(objHuman& giver) {
    Quests& now = quests();
    const GameObject* car = get_alive(now.vehReady);
    if ((car && is_untouched(*car)) || now.vehReadyTmr.holds(game_speed().gs)) return;
    objVehiclePar* next = park_round_the_corner(*now.vehBring, giver);
    if (next) next->carOwner = giver;
    now.vehReady = next;
    now.vehReadyTmr = 120;
}

// Players have left it in his sight, but not beside him. Null: none.
const objCarParent* stands_too_far(const objHuman& giver) {
    for (const objCarParent& car : instances<objCarParent>())
        if (wanted_vehicle().is(car) && !car.parked && car.human.empty() &&
            point_distance(car.position(), giver.position()) < in_his_sight)
            return &car;
    return nullptr;
}

// Nobody need run after one that drives by.
bool is_to_be_had(const objCarParent& car) {
    return wanted_vehicle().is(car) && car.player < 0 && !who_takes(car) && lt(std::abs(car.spd), 1);
}

std::string tell_seeker() {
    Quests& now = quests();
    objHuman* giver = as<objHuman>(get_alive(now.questGiver));
    const Rect seen = world_view().rect().grown(-60);
    if (giver && is_delivered(*giver)) {
        lead_to_giver();
        now.arrow.alphaG = !seen.contains(giver->position());
        return "Give it to the customer";
    }
    if (const objCarParent* left = giver ? stands_too_far(*giver) : nullptr) {
        set_goal(left->position());
        now.arrow.alphaG = !seen.contains(left->position());
        return "Drive it closer to the customer";
    }
    if (giver) keep_one_ready(*giver);
    const std::string wanted(now.vehBring->carName);
    for (const objCarParent& car : instances<objCarParent>())
        if (is_to_be_had(car) && seen.contains(car.position()))
            return "Take the " + wanted + " in the blue ring";
    const GameObject* car = get_alive(now.vehReady);
    if (!car) return "Drive about until a " + wanted + " comes along";
    set_goal(car->position());
    now.arrow.alphaG = 1;
    return "Follow the arrow to a " + wanted;
}

void delivery_step() {
    Quests& now = quests();
    now.arrow.alphaG = 0;
    now.card.next = tell_seeker();
    bool brings = false;
    for (const Player& player : players()) {
        GameObject* body = get(player.obj);
        if (!body || vehicle_kind(*body) != now.vehBring) continue;
        if (!is_untouched(*body)) {  // nobody takes it
            if (!brings) now.card.next = "Damaged: mend it in a garage, or take another";
            continue;
        }
        brings = true;
        lead_to_giver();
        now.arrow.alphaG = 1;
        const bool there = is_close(*body, goal());
        now.card.next = !there                       ? "Bring it back without a scratch"
                        : gt(std::abs(body->spd), 1) ? "Stop beside the customer"
                                                     : "Get out and give it to the customer";
    }
}

// All vehicles that he would take glow, with a ring round each that is to be had, until players have one.
void draw_wanted_vehicles(Vec2) {
    const double pulse = 0.2 * wave(15);
    const bool has_one = have_wanted_vehicle();
    for (const objCarParent& car : instances<objCarParent>()) {
        if (!wanted_vehicle().is(car) || (has_one && car.player < 0 && !who_takes(car))) continue;
        draw_sprite_ext(car.sprite_index, car.kind->chassiInd, car.x, car.y, car.image_xscale + pulse,
                        car.image_yscale + pulse, car.image_angle, c_blue, 0.4 + pulse);
        if (is_to_be_had(car)) mark_car(car);
    }
    mark_giver(false, c_blue);
}

// On the card, since not everybody knows cars by their names.
void draw_wanted_kind() {
    const Quests::Card& card = quests().card;
    constexpr Vec2 at{Quests::Card::place.right - 60, Quests::Card::place.top + 30};
    draw_kind(*quests().vehBring, at, {96, 48}, letters_on(card.solid) * clamp(card.black * 2 - 1, 0, 1));
}

// Nobody needs it any more. It stays where players see it, and who drives it keeps it.
void leave_ready_one() {
    objVehiclePar* car = as<objVehiclePar>(get_alive(std::exchange(quests().vehReady, nullptr)));
    if (car && car->parked && !world_view().rect().contains(car->position())) instance_destroy(*car);
}

}  // namespace

objHuman* who_takes(const GameObject& car) {
    objHuman* giver = quests().curQuest == QuestKind::vehicleDelivery
                          ? as<objHuman>(get_alive(quests().questGiver))
                          : nullptr;
    return giver && can_be_handed_over(car, *giver) ? giver : nullptr;
}

bool have_wanted_vehicle() {
    for (const objCarParent& car : instances<objCarParent>())
        if (wanted_vehicle().is(car) && (car.player >= 0 || who_takes(car))) return true;
    return false;
}

bool WantedVehicle::is(const GameObject& car) const {
    return kind && vehicle_kind(car) == kind && (quest != QuestKind::vehicleDelivery || is_untouched(car));
}

const QuestRules delivery_quest{
    .icon = spr::quest_icon_delivery,
    .iconSize = 0.5,
    .colour = c_blue,
    .wish = "Somebody wants a car",
    .hurries = false,
    .suits = [](objHuman& person) { return is_at_roadside(person.position()); },
    .prepare = [](objHuman&) { return true; },
    .offer = [](const objHuman&) -> std::string {
        return choose("I need a special vehicle", "Cash for a car?", "Can you deliver?");
    },
    .answer = answer,
    .awaits = is_delivered,
    .step = delivery_step,
    .draw = draw_wanted_vehicles,
    .draw_gui = draw_wanted_kind,
    .clear_up = [](bool) { leave_ready_one(); },
};
