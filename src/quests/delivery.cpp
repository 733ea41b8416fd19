// A vehicle of a certain kind, without a scratch.
#include <algorithm>
#include <cmath>
#include <utility>

#include "economy/garage_door.h"
#include "effects/camera.h"
#include "effects/lettering.h"
#include "effects/text_boxes.h"
#include "effects/world_view.h"
#include "engine/draw.h"
#include "quests/parts.h"
#include "quests/places.h"
#include "sounds/economy.h"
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
    now.vehAim = nullptr;
    now.vehAimChanged = now.vehDamaged = false;
    now.vehWhole = {};
    now.garages.clear();
    for (objGarageDoor& door : instances_all<objGarageDoor>()) now.garages.push_back(door);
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

// Nobody needs it any more. It stays where players see it, and who drives it keeps it.
void leave_ready_one() {
    objVehiclePar* car = as<objVehiclePar>(get_alive(std::exchange(quests().vehReady, nullptr)));
    if (car && car->parked && !world_view().rect().contains(car->position())) instance_destroy(*car);
}

// Another one as soon as that is lost or damaged, or players have gone far away from it.
void keep_one_ready(objHuman& giver) {
    constexpr double far = 2500;
    Quests& now = quests();
    const GameObject* car = get_alive(now.vehReady);
    if (car && !is_untouched(*car)) car = nullptr;
    const bool at_hand = car && point_distance(car->position(), camera()->position()) < far;
    if (at_hand || now.vehReadyTmr.holds(game_speed().gs)) return;
    now.vehReadyTmr = 30;
    objVehiclePar* next = park_round_the_corner(*now.vehBring, giver);
    if (!next && car) return;
    leave_ready_one();
    if (next) {
        next->carOwner = giver;
        next->maxHumans = std::max(next->maxHumans, players().count);  // friends come along
    }
    now.vehReady = next;
}

// Players have left it in his sight, but not beside him, or where he was. Null: none.
const objCarParent* stands_too_far(const objHuman& giver) {
    const auto is_near = [](const objCarParent& car, Vec2 place) {
        return point_distance(car.position(), place) < in_his_sight;
    };
    for (const objCarParent& car : instances<objCarParent>())
        if (wanted_vehicle().is(car) && !car.parked && car.human.empty() &&
            (is_near(car, giver.position()) || is_near(car, quests().start)))
            return &car;
    return nullptr;
}

// Nobody need run after one that drives by.
bool is_to_be_had(const objCarParent& car) {
    return wanted_vehicle().is(car) && car.player < 0 && !who_takes(car) && lt(std::abs(car.spd), 1);
}

// The nearest one that nobody will drive away, or a garage for who has a damaged one. Players are not sent
// elsewhere until that is gone, or another one is less than half as far.
const GameObject* choose_aim(bool damaged) {
    Quests& now = quests();
    const GameObject* held = get_alive(now.vehAim);
    const GameObject* best = nullptr;
    double least = 0;
    const auto weigh = [&](const GameObject& one) {
        const double way = point_distance(camera()->position(), one.position()) * (&one == held ? 0.5 : 1);
        if (best && way >= least) return;
        best = &one;
        least = way;
    };
    for (const objCarParent& car : instances<objCarParent>())
        if (is_to_be_had(car) && car.human.empty() && !car.doorsLocked && is_at_roadside(car.position()))
            weigh(car);
    for (const Ref<GameObject> door : now.garages)
        if (const GameObject* garage = get_alive(door); damaged && garage) weigh(*garage);
    if (now.vehAim != best) now.vehAimChanged = !now.vehAim.empty();
    now.vehAim = best;
    return best;
}

std::string tell_seeker(bool damaged) {
    Quests& now = quests();
    objHuman* giver = as<objHuman>(get_alive(now.questGiver));
    // Of what lies at the edge of the picture, the arrow doesn't come and go.
    const bool led = gt(std::exchange(now.arrow.alphaG, 0), 0);
    const Rect seen = world_view().rect().grown(led ? -60 : -10);
    const auto lead_to = [&](const GameObject& one) {
        set_goal(one.position());
        now.arrow.alphaG = !seen.contains(one.position());
    };
    if (giver && is_delivered(*giver)) {
        lead_to(*giver);
        return "Give it to the customer";
    }
    if (const objCarParent* left = giver ? stands_too_far(*giver) : nullptr) {
        now.vehAim = *left;
        lead_to(*left);
        return giver_has_moved() ? "Drive it closer: the customer has moved"
                                 : "Drive it closer to the customer";
    }
    if (giver) keep_one_ready(*giver);
    const std::string wanted(now.vehBring->carName);
    const GameObject* aim = choose_aim(damaged);
    if (!aim)
        return now.vehDamaged ? "Damaged: find another " + wanted
                              : "Drive about until a " + wanted + " stops";
    lead_to(*aim);
    if (is<objGarageDoor>(*aim)) {
        now.arrow.alphaG = 1;  // no ring marks it
        return "Damaged: the arrow leads to a garage";
    }
    const bool in_sight = now.arrow.alphaG == 0;
    if (now.vehDamaged)
        return in_sight ? "Damaged: take the one in the blue ring" : "Damaged: the arrow leads to another";
    if (in_sight) return "Take the " + wanted + " in the blue ring";
    return now.vehAimChanged ? "Another " + wanted + " waits: follow the arrow"
                             : "Follow the arrow to a " + wanted;
}

// So that players know which blow it was.
void tell_damage(GameObject& car) {
    show_warning(car, "Damaged!", c_white);
    quest_sound(snd::quest_fail, 0.6, 1.3);
}

void delivery_step() {
    Quests& now = quests();
    const GameObject* brought = nullptr;
    bool damaged = false;
    for (int slot = 0; slot < players().count; ++slot) {
        GameObject* body = get(players()[slot].obj);
        if (body && players_in(*body).front() != slot) body = nullptr;  // he only rides along
        const bool fits = body && vehicle_kind(*body) == now.vehBring, whole = fits && is_untouched(*body);
        Ref<GameObject>& own = now.vehWhole[static_cast<std::size_t>(slot)];
        if (GameObject* car = get_alive(own); car && !is_untouched(*car)) {  // also when he has got out of it
            tell_damage(*car);
            now.vehDamaged = true;
            own = nullptr;
        }
        if (whole) own = brought = body;
        damaged |= fits && !whole;
    }
    now.vehDamaged = !brought && (damaged || now.vehDamaged);
    if (!brought) {
        now.card.next = tell_seeker(damaged);
        return;
    }
    now.vehAim = nullptr;
    lead_to_giver();
    const bool there = is_close(*brought, goal());
    now.arrow.alphaG = !there;
    now.card.next = !there && lt(brought->hp, brought->maxHp) ? "A dent already: drive gently"
                    : !there && giver_has_moved()             ? "Bring it back: the customer has moved"
                    : !there                                  ? "Bring it back without a scratch"
                    : gt(std::abs(brought->spd), 1)           ? "Stop beside the customer"
                                                              : "Get out and give it to the customer";
}

// All vehicles that he would take glow, until players have one. The ring is round the one that they are led
// to.
void draw_wanted_vehicles(Vec2) {
    const double pulse = 0.2 * wave(15);
    const bool has_one = have_wanted_vehicle();
    const GameObject* aim = get_alive(quests().vehAim);
    for (const objCarParent& car : instances<objCarParent>()) {
        if (!wanted_vehicle().is(car) || (has_one && car.player < 0 && !who_takes(car))) continue;
        draw_sprite_ext(car.sprite_index, car.kind->chassiInd, car.x, car.y, car.image_xscale + pulse,
                        car.image_yscale + pulse, car.image_angle, c_blue, 0.4 + pulse);
        if (aim ? aim == &car : is_to_be_had(car)) mark_car(car);
    }
    mark_giver(false, c_blue);
}

// On the card, since not everybody knows cars by their names.
void draw_wanted_kind() {
    const Quests::Card& card = quests().card;
    constexpr Vec2 at{Quests::Card::place.right - 60, Quests::Card::place.top + 30};
    draw_kind(*quests().vehBring, at, {96, 48}, letters_on(card.solid) * clamp(card.black * 2 - 1, 0, 1));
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
