#include "economy/construction/placement.h"

#include <algorithm>
#include <array>

#include "economy/construction/delivery.h"
#include "effects/fade_effects.h"
#include "effects/text_boxes.h"
#include "people/human.h"
#include "players/hud.h"
#include "world/grid.h"
#include "world/shore.h"

void place_construction(GameObject& owner, const ConEntry& entry) {
    const TypeId type = entry.order == Order::airStrike ? type_of<objConAim>() : type_of<objConBuild>();
    auto& placed = static_cast<objConPar&>(instance_create(type, owner.x, owner.y));
    placed.entry = &entry;
    placed.owner = owner;
    placed.player = owner.player;
    placed.sprite_index = entry.styles.front().sprite;
    placed.image_index = entry.styles.front().frame;
    placed.image_blend = c_aqua;
    placed.image_speed = 0;
    owner.acting().constructing = placed;
}

void construction_changes_owner(GameObject& old, GameObject& now) {
    for (objConPar& placed : instances<objConPar>())
        if (get(placed.owner) == &old) placed.owner = now;
    now.acting().constructing = old.acting().constructing;
    old.acting().constructing = nullptr;
}

// ---- All of them

void objConPar::step() {
    GameObject* body = get(owner);
    const PlayerHud& panel = hud()[player];
    const bool forgotten =
        body && panel.hudMenuG != HudMenu::none && get(body->acting().constructing) != this;
    if (!body || forgotten || panel.hudMenu == HudMenu::none) return instance_destroy(*this);
    follow(*body);
}

void objConPar::next_style(int way) {
    const int styles = static_cast<int>(entry->styles.size());
    spriteCSel = (spriteCSel + way + styles) % styles;
}

// It swells up in red.
void objConPar::refuse() {
    ef_fade(
        position(), sprite_index, c_red,
        {.frame = image_index, .alpha = 0.8, .angle = image_angle, .growth = 0.1, .spin = choose(2.0, -2.0)});
}

bool objConPar::pay() {
    GameObject* body = get(owner);
    if (body && !need_check(player, entry->cost)) {
        refuse();
        return false;
    }
    hud().refresh();
    if (body) body->set_alarm(Acting::close_menu, 1);
    instance_destroy(*this);
    return true;
}

// ---- Buildings and packages

void objConBuild::create() {
    xprev = x;
    yprev = y;
}

void objConBuild::follow(const GameObject& body) {
    const auto snapped = [snap = entry->gridSnap](double at) { return (std::floor(at / snap) + 0.5) * snap; };
    x = snapped(body.x);
    y = snapped(body.y);
    sprite_index = style().sprite;
    image_index = style().frame;
    image_angle = 90 * round_even(body.chassiDir / 90);
    leave_trail();
    judge_place();
}

void objConBuild::leave_trail() {
    if (x == xprev && y == yprev && image_angle == angprev) return;
    ef_fade({xprev, yprev}, sprite_index, image_blend,
            {.frame = image_index, .alpha = 0.7, .angle = image_angle, .growth = -0.05, .start = 1});
    xprev = x;
    yprev = y;
    angprev = image_angle;
}

static std::string_view in_the_way(const objAllPar& one) {
    switch (one.typeObj) {
        case TypeObj::rock:
            return "A rock is in the way";
        case TypeObj::tree:
            return "A tree is in the way";
        case TypeObj::vehicle:
            return "A vehicle is in the way";
        case TypeObj::build:
            return "A building is in the way";
        default:
            return "Something is in the way";
    }
}

void objConBuild::judge_place() {
    image_blend = c_aqua;
    image_alpha = 0.9;
    advice = "Walk: it comes along";
    const auto blocks = [this](const objAllPar& one, std::string_view why) {
        image_blend = c_red;
        image_alpha = 0.7;
        advice = why;
        blocker = show_text({.text = "In the way",
                             .top = c_red,
                             .bottom = c_red,
                             .time = 2,
                             .follow = one,
                             .yOffset = 1,
                             .slowed = false,
                             .marks = true},
                            blocker);
    };
    const GameObject* own = get(owner);  // whoever hovers over the place can order there
    for (const objAllPar& one : instance_place_list<objAllPar>(x, y)) {
        const bool solid = one.typePar == TypePar::fixed || one.typePar == TypePar::solid;
        if (!solid || one.typeObj == TypeObj::mech || one.typeObj == TypeObj::ship || &one == own) continue;
        blocks(one, in_the_way(one));
        break;
    }
    if (image_blend == c_aqua && entry->door > 0) {
        const Vec2 step = position() + polar(entry->door + 64, image_angle);
        for (const objAllPar& one : collision_circle_list<objAllPar>(step.x, step.y, 56)) {
            if (one.typePar != TypePar::fixed) continue;
            blocks(one, "The door needs room");
            break;
        }
    }
    const bool wet = lies_in_water();
    if (!wet && world_grid().look_at(x, y).roadSpr < 0) return;
    image_blend = c_red;
    image_alpha = 0.5;
    advice = wet ? "Not in the water" : "Not on a road";
}

// Its corners may reach out over it: banks and beaches are dry.
bool objConBuild::lies_in_water() const {
    const auto wet = [this](double far, double way) {
        return is_open_water(position() + polar(far * sprite_width(), way), 16);
    };
    return wet(0, 0) ||
           std::ranges::any_of(std::array{0, 90, 180, 270}, [&](int way) { return wet(0.3, way); });
}

void objConBuild::confirm() {
    if (image_blend != c_aqua) return refuse();
    if (!pay()) return;
    auto& order = instance_create<objOrderShipment>(x, y);
    order.player = player;
    order.image_angle = order.spawnAng = image_angle;
    order.delivery = entry->delivery;
    if (entry->order != Order::repair) order.deliverySprite = style().sprite;  // the droid comes as a crate
    if (entry->order != Order::building) return;
    auto& site = instance_create<objBuildTempMask>(x, y);
    site.sprite_index = sprite_index;
    site.image_index = image_index;
    site.image_angle = image_angle;
    order.myFloorMask = site;
    for (objHuman& person : site.instance_place_list<objHuman>(x, y)) person.step_aside();
}

// ---- Air strikes

void objConAim::follow(const GameObject& body) {
    const Vec2 ahead = body.position() + polar(256, body.chassiDir);
    x = ahead.x;
    y = ahead.y;
    image_angle = body.chassiDir;
    advice = "It strikes ahead of you";
}

void objConAim::confirm() {
    if (!pay()) return;
    auto& strike = instance_create<objOrderAirStrike>(x, y);
    strike.image_angle = image_angle;
    strike.shooter = owner;
}
