/*
 * Shows what a player has picked from the build menu and turns it into an order. In each step the
 * preview checks that its body and menu are still there, then follows the body; a building or
 * package also snaps to the grid, looks for room and judges the place it ends up in. Confirming
 * pays first and then creates the shipment or strike, and for a building the reserved site too.
 * The price is taken only at that point, so a preview can be dropped freely.
 */
#include "economy/construction/placement.h"

#include <algorithm>
#include <array>

#include "economy/construction/delivery.h"
#include "effects/fade_effects.h"
#include "effects/text_boxes.h"
#include "people/human.h"
#include "players/hud.h"
#include "world/grid.h"
#include "world/placement.h"
#include "world/shore.h"

void place_construction(GameObject& owner, const ConEntry& entry) {
    const TypeId type = entry.order == Order::airStrike ? type_of<objConAim>() : type_of<objConBuild>();
    auto& placed = static_cast<objConPar&>(instance_create(type, owner.x, owner.y));
    // Only the address is kept, so the entry must outlive the preview, as those in the table do.
    placed.entry = &entry;
    placed.owner = owner;
    placed.player = owner.player;
    placed.sprite_index = entry.styles.front().sprite;
    placed.image_index = entry.styles.front().frame;
    placed.image_blend = c_aqua;
    placed.image_speed = 0;
    // An earlier preview needs no cleaning up here: it finds that it is no longer the body's
    // `constructing` and goes by itself.
    owner.acting().constructing = placed;
}

void construction_changes_owner(GameObject& old, GameObject& now) {
    // Both directions of the link must move. A preview left with the old body would follow the
    // wrong one, or be taken for forgotten. The two bodies must differ, or the last line would
    // clear what has just been handed on.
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
    // Adding the count keeps the sum from going negative: one step back from style 0 of 5 gives (0
    // - 1 + 5) % 5 = 4.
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
    // confirm() still reads the place, entry and style after this, so the object has to stay
    // readable until that call is over.
    instance_destroy(*this);
    return true;
}

// ---- Buildings and packages

void objConBuild::create() {
    xprev = x;
    yprev = y;
}

void objConBuild::follow(const GameObject& body) {
    // The middle of the square that holds the point: with squares of 64, 100 becomes 96 and -10
    // becomes -32. floor() keeps this right on the negative side.
    const auto snapped = [snap = entry->gridSnap](double at) { return (std::floor(at / snap) + 0.5) * snap; };
    sprite_index = style().sprite;
    image_index = style().frame;
    // The nearest quarter turn: a body facing 130 gives 90. Sprite and angle are set before
    // find_room(), whose tests depend on them.
    image_angle = 90 * round_even(body.chassiDir / 90);
    x = snapped(body.x);
    y = snapped(body.y);
    find_room();
    leave_trail();
    judge_place();
}

void objConBuild::leave_trail() {
    if (x == xprev && y == yprev && image_angle == angprev) return;
    // judge_place() runs later in the step, so the shrinking copy still has the colour of the
    // place that was left.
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

// Where it fits, a few squares away at most, rather ahead of its player than behind him, and turned only if
// it must be. If there is no such place, it stays where he is.
void objConBuild::find_room() {
    static const std::vector<Vec2> squares = [] {
        constexpr int reach = 5;
        std::vector<Vec2> all;
        for (int ahead = -reach; ahead <= reach; ++ahead)
            for (int beside = -reach; beside <= reach; ++beside)
                if (std::hypot(ahead, beside) <= reach) all.emplace_back(ahead, beside);
        // Measured from a point slightly ahead of the middle, so that squares equally far away get
        // a fixed order: the own square first, then the one ahead (0.90), the two beside (about
        // 1.00 and 1.01) and the one behind (1.10).
        std::ranges::sort(all, {}, [](Vec2 square) { return point_distance(square, {0.1, 0.01}); });
        return all;
    }();
    const double ahead = image_angle;
    for (const double turn : {0, 90, 270, 180}) {
        // Set before the search because obstacle_at() reads it for the door. All squares are tried
        // at one angle before the next, so a farther place without a turn wins over a nearer one
        // with it.
        image_angle = ahead + turn;
        for (const Vec2 square : squares) {
            // Turned by the player's direction and not by the angle on trial, so "ahead" means the
            // same in all four rounds.
            const Vec2 there = position() + rot_cord(square.x, square.y, ahead) * entry->gridSnap;
            if (obstacle_at(there)) continue;
            x = there.x;
            y = there.y;
            return;
        }
    }
    image_angle = ahead;
}

std::optional<objConBuild::Obstacle> objConBuild::obstacle_at(Vec2 at) const {
    // Water and roads come without a thing, which judge_place() shows by a fainter preview and no
    // marker.
    if (lies_in_water(at)) return Obstacle{"Not in the water"};
    if (world_grid().look_at(at.x, at.y).roadSpr >= 0) return Obstacle{"Not on a road"};
    const GameObject* own = get(owner);  // whoever hovers over the place can order there
    for (const objAllPar& one : instance_place_list<objAllPar>(at.x, at.y)) {
        const bool solid = one.typePar == TypePar::fixed || one.typePar == TypePar::solid;
        if (solid && one.typeObj != TypeObj::mech && one.typeObj != TypeObj::ship && &one != own)
            return Obstacle{in_the_way(one), &one};
    }
    if (entry->door <= 0) return {};
    // The space before the door: for a door of 96 the circle's middle is 160 away, and it covers
    // 104 to 216. Only fixed things count here, not solid ones.
    const Vec2 step = at + polar(entry->door + 64, image_angle);
    for (const objAllPar& one : collision_circle_list<objAllPar>(step.x, step.y, 56))
        if (one.typePar == TypePar::fixed) return Obstacle{"The door needs room", &one};
    return {};
}

void objConBuild::judge_place() {
    const std::optional<Obstacle> obstacle = obstacle_at(position());
    // The colour is more than a look: confirm() takes c_aqua to mean that the place is free.
    image_blend = obstacle ? c_red : c_aqua;
    image_alpha = !obstacle ? 0.9 : obstacle->thing ? 0.7 : 0.5;
    advice = obstacle ? obstacle->advice : "Walk: it comes along";
    if (!obstacle || !obstacle->thing) return;
    blocker = show_text({.text = "In the way",
                         .top = c_red,
                         .bottom = c_red,
                         .time = 2,
                         .follow = *obstacle->thing,
                         .yOffset = 1,
                         .slowed = false,
                         .marks = true},
                        blocker);
}

// Its corners may reach out over it: banks and beaches are dry.
bool objConBuild::lies_in_water(Vec2 at) const {
    const auto wet = [&](double far, double way) {
        // The middle and four points at 0.3 of the width, 38.4 for a sprite 128 wide. They don't
        // turn with the building, but quarter turns only swap them.
        return is_open_water(at + polar(far * sprite_width(), way), 16);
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
    // The site finds people by its own shape, so it needs its sprite and angle before this.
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
    // The body goes along as the shooter, through which arrive() finds the player to credit with
    // the blasts.
    strike.shooter = owner;
}
