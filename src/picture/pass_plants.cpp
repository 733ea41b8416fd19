// Trees, bushes and crops. Their upper halves sway in the wind, each in its own time.
#include <algorithm>
#include <cmath>
#include <utility>

#include "economy/construction/delivery.h"
#include "economy/construction/placement.h"
#include "effects/camera.h"
#include "effects/look.h"
#include "enemies/visitors.h"
#include "environment/plants.h"
#include "environment/tree.h"
#include "environment/wheat.h"
#include "people/human.h"
#include "picture/pass.h"
#include "sprites/environment.h"
#include "vehicles/car.h"
#include "vehicles/craft.h"
#include "world/players.h"

namespace {

// ---- Trees: crowns above each other, the highest of which is drawn above people. Woods fill the picture
// with them, so they are painted straight into it, without the way over a layer.

constexpr int trunk = 2;             // slices that fit below the lowest crown
constexpr double least_high = 0.32;  // of the highest crown stays over players

// How far it is from the way that a body covers within the next moment: nobody drives into what he can't see.
double off_the_way(Vec2 place, const GameObject& body) {
    constexpr double steps = 50;
    const Vec2 way{body.hs * steps, body.vs * steps}, to = place - body.position();
    const double length = way.x * way.x + way.y * way.y;
    const double along = length > 0 ? clamp((to.x * way.x + to.y * way.y) / length, 0, 1) : 0;
    return point_distance(to, way * along);
}

// In this picture. Nobody is shot at by somebody whom he can't see.
std::vector<Vec2> attackers;
void find_attackers() {
    attackers.clear();
    each<objHuman, objVisPar>([](const auto& one) {
        const GameObject* prey = get(one.target);
        if (prey && prey->player >= 0 && one.player < 0) attackers.push_back(one.position());
    });
}

// Players see where they walk and drive, where they fell, and who fights them: crowns clear up there, down
// to 0.
double over_players(const objTreeTop& self) {
    const objCamera* eye = camera();
    const double reach = self.sprite_width() * 0.5 + 40;
    double shows = 1;
    for (int slot = 0; eye && slot < players().count; ++slot) {
        const GameObject* body = get(players()[slot].obj);
        if (body && is<objCraftPar>(*body)) continue;  // those may fly
        const double away =
            body ? off_the_way(self.position(), *body)
                 : point_distance(self.position(), eye->places[static_cast<std::size_t>(slot)]);
        shows = std::min(shows, away / reach);
    }
    for (const Vec2 place : attackers)
        shows = std::min(shows, point_distance(self.position(), place) / reach);
    return clamp(3 * shows - 2, 0, 1);
}

// A crown that has cleared up, or is about to close again.
struct Clearing {
    Ref<objTreeTop> tree;
    double shows = 1;
    double drawn, needed;  // when that was last so
};
std::vector<Clearing> clearings;  // there are few
double last_picture = 0;

// The way ahead swings about with each bend and turn: crowns clear up at once, but close late and slowly.
double shown(const objTreeTop& self) {
    constexpr double opens = 1 / 8.0, waits = 45, closes = 1 / 50.0;  // in steps
    const double goal = over_players(self);
    auto found = std::ranges::find(clearings, Ref(self), &Clearing::tree);
    if (found == clearings.end()) {
        if (goal >= 1) return 1;
        found = clearings.insert(found, {self, 1, last_picture, frame.time});
    }
    Clearing& now = *found;
    const double steps = std::fabs(frame.time - std::exchange(now.drawn, frame.time));
    if (goal <= now.shows) {
        now.needed = frame.time;
        now.shows = std::max(goal, now.shows - opens * steps);
    } else if (frame.time - now.needed > waits) {
        now.shows = std::min(goal, now.shows + closes * steps);
    }
    return now.shows;
}

void forget_clearings() {
    std::erase_if(clearings, [](const Clearing& one) {
        return one.shows >= 1 || one.drawn != frame.time;  // closed, or out of the picture
    });
    last_picture = frame.time;
}

std::vector<DrawRecord> low_crowns, high_crowns;  // of this picture

void find_crowns(const objTreeTop& self) {
    const int top = static_cast<int>(self.slices.size()) - 1;
    const double shows = shown(self), low_alpha = look().treeA * std::max(shows, 0.1);
    const Vec2 wind = gust(self);
    for (int i = low_alpha > 0 ? 0 : top; i <= top; ++i) {
        const bool high = i == top;
        const int height = trunk + i + high;
        const Vec2 bent = wind * (2.4 * height * height);
        DrawRecord crown = slice_record(self, i, height, high ? std::max(shows, least_high) : low_alpha);
        crown.x += bent.x;
        crown.y += bent.y;
        crown.angle += self.wobble.now();
        if (self.sprite_index == spr::tree_dead)  // branches without leaves would melt into dark ground
            crown.colour = merge_colour(crown.colour, make_colour_rgb(190, 190, 205), in_light(0, 0.3, 0.6));
        (high ? high_crowns : low_crowns).push_back(crown);
    }
}

}  // namespace

double covered(const GameObject& body) {
    double most = 0;
    for (const DrawRecord& crown : high_crowns) {
        const double reach = sprite_get_width(crown.sprite) * crown.xscale * 0.5 + 60;
        if (point_distance({crown.x, crown.y}, body.position()) < reach)
            most = std::max(most, (1 - crown.alpha) / (1 - least_high));
    }
    return most;
}

namespace {

// Each has an outline of its own, `width` pixels wide, and lit edges.
void draw_crowns(const std::vector<DrawRecord>& crowns, double edge, double width, double wind) {
    if (crowns.empty()) return;
    constexpr ShaderValues<shOutlineLight> set;
    const Texture page = sprite_get_texture(crowns.front().sprite, 0), layer = look().csurf.texture();
    outline_of(edge, width, 0.8);
    set("texel_size", page.texel_width, page.texel_height);
    set("wind", frame.time * 0.05, wind);
    set("leaves", lerp(0.5, 1, moon_share()));
    for (const DrawRecord& one : crowns) {
        set("steps", edge / one.xscale, width / one.xscale);
        draw_record(one);
    }
    set("wind", 0);
    set("leaves", 0);
    set("texel_size", layer.texel_width / frame.zoom, layer.texel_height / frame.zoom);  // roofs go by that
    shader_reset();
}

// ---- Trunks

// Seen while its crown has cleared up: players run against it.
void standing_trunk(const objTreeTop& self) {
    const double shows = shown(self);
    if (shows >= 1) return;
    const Color wood = merge_colour(self.woodCol, make_colour_rgb(96, 92, 72), 0.9),
                bark = merge_colour(wood, make_colour_rgb(215, 205, 185), in_light(0, 0.3, 0.7));
    draw_sprite_ext(spr::tree_stem, 0, self.x, self.y, self.image_xscale, self.image_xscale, self.image_angle,
                    bark, 1 - shows);
}

void fallen_trunk(const objTreeFloor& self) {
    flash(self.cola);
    shaken(self);
}

// While a tree falls, its crowns come down from where they stood.
void fallen_crowns(const objTreeFloor& self) {
    const Vec2 above = lean(self, self.layerDisM) * std::max(1 - self.fall / self.fallMax, 0.0);
    for (int i = 0; i < self.layers; ++i) {
        DrawRecord record = self.crown(i);
        record.x += above.x * (trunk + i);
        record.y += above.y * (trunk + i);
        draw_record(record);
    }
}

// What grows among people is laid into the picture with them: so a low sun or the moon would light up each
// leaf and ear as it does the edge of a car.
Color in_low_light(Color leaves) { return merge_colour(leaves, c_black, in_light(0, 0.3, 0.45)); }

// ---- Bushes: two halves that turn against each other

void bush(const Bush& self) {
    const double turn = self.wobble.now(), high_up = 1 - self.pressed();
    const Vec2 step = lean(self, self.layerDisM * self.layerDisM * frame.zoom * high_up),
               shake{self.xshake, self.yshake};
    const Vec2 low = self.position() + shake + step, high = low + step;
    sway(frame.time * 0.01 + self.x + self.y, 0.003);
    draw_sprite_ext(self.sprite_index, self.lowInd, low.x, low.y, self.image_xscale, self.image_yscale,
                    self.lowAng + turn + self.shake,
                    in_low_light(merge_colour(self.image_blend, c_black, 0.3)), self.image_alpha);
    draw_sprite_ext(self.sprite_index, self.image_index, high.x, high.y, 0.7 * self.image_xscale,
                    0.7 * self.image_yscale, 180 + self.image_angle - turn + self.shake,
                    in_low_light(self.image_blend), self.image_alpha);
}

void bush(const objBushFruit& self) {
    bush(static_cast<const Bush&>(self));
    if (!self.hasFruit) return;
    const Vec2 high = lean(self, 2 * self.layerDisM * self.layerDisM * frame.zoom * (1 - self.pressed()));
    draw_sprite_ext(spr::bush_fruit, 0, self.x + self.xshake + high.x, self.y + self.yshake + high.y,
                    0.7 * self.image_xscale, 0.7 * self.image_yscale,
                    self.fruitAng - self.wobble.now() + self.shake, self.fruitCol, self.image_alpha);
}

// Those under a tank are low things: it drives over them.
template <class Kind>
void standing(const Kind& self) {
    if (self.pressed() <= 0) bush(self);
}
template <class Kind>
void pressed(const Kind& self) {
    if (self.pressed() > 0) bush(self);
}

// One slice of a patch.
void ears(const objWheat& self, int i, double alpha) {
    sway(frame.time * 0.02 + self.x + self.y, 0.002);
    const Vec2 wind = self.sway();
    DrawRecord ears = slice_record(self, i, i + 1, alpha);
    ears.x += wind.x * i;
    ears.y += wind.y * i;
    ears.angle += self.shake;
    ears.colour = merge_colour(ears.colour, make_colour_rgb(130, 76, 0), in_light(0, 0.3, 0.9));
    if (const double glow = in_light(0, 0, 0.2); glow > 0.01) flash(glow, 0.55 * glow, 0);  // ripe, and soft
    // What is higher is nearer to the eye, and stalks reach over those of the next patch: no gap shows.
    const double reach = 1 + self.layerDisM / frame.zoom * (i + 1) + 0.03 * i;
    ears.xscale *= reach;
    ears.yscale *= reach;
    draw_record(ears);
}

// Crops clear up where players want to build, and over what they drive.
std::vector<Rect> plans;  // of this picture: there is seldom one
std::vector<Vec2> driven;

void find_plans() {
    plans.clear();
    const auto keep = [](const Instance& place) {
        const double half = sprite_get_width(place.sprite_index) / 2.0;
        plans.push_back(square_around(place.position(), half + 64));
    };
    each<objConBuild, objBuildTempMask>(keep);
    driven.clear();
    for (const Player& player : players())
        if (const objCarParent* car = as<objCarParent>(get(player.obj))) driven.push_back(car->position());
}

double shown(const objWheat& self) {
    constexpr double least = 0.2;
    if (std::ranges::any_of(plans, [&](const Rect& plan) { return plan.contains(self.position()); }))
        return least;
    double shows = 1;
    for (const Vec2 car : driven)
        shows = std::min(shows, point_distance(self.position(), car) / 80 - 1.6);  // patches are 200 wide
    return std::max(shows, least);
}

// They show at the edges of a field only, so the lowest are enough.
void stalks(const objWheat& self) {
    if (self.slices.size() > 1) ears(self, 0, look().treeA * shown(self));
}

void crop_tops(const objWheat& self) {
    if (!self.slices.empty()) ears(self, static_cast<int>(self.slices.size()) - 1, shown(self));
}

}  // namespace

void draw_bushes() {
    each(standing_trunk);
    each(fallen_trunk);
    each(fallen_crowns);
    each(standing<objBush>);
    each(standing<objBushFruit>);
}
void draw_pressed_bushes() {
    each(pressed<objBush>);
    each(pressed<objBushFruit>);
}

void add_crowns_to_shadows() {
    low_crowns.clear();
    high_crowns.clear();
    find_attackers();
    each(find_crowns);
    forget_clearings();
    const Surface& shadows = what_casts_shadows();
    const double s = shadows.width() / (frame.view.right - frame.view.left);
    matrix_set(matrix_build(-frame.view.left * s, -frame.view.top * s, 0, s, s));
    surface_set_target(shadows);
    gpu_set_blendmode(Blend::add);
    gpu_set_fog(true, c_lime);  // as what stands on the middle layer
    for (const DrawRecord& one : low_crowns) draw_record(one);
    gpu_set_fog(true, c_blue);  // and on the highest
    for (const DrawRecord& one : high_crowns) draw_record(one);
    gpu_set_fog(false);
    gpu_set_blendmode(Blend::normal);
    close_layer();
}

void draw_low_crowns() { draw_crowns(low_crowns, look().elightCSzM, 3 * look().outlM, 0); }
void draw_high_crowns() {
    draw_crowns(high_crowns, look().elightTSzM, 2 * look().outlM, 4);
    for (int slot = 0; slot < players().count; ++slot) {
        const objCarParent* car = as<objCarParent>(get(players()[slot].obj));
        if (car && players_in(*car).front() == slot)
            draw_car_through(*car, covered(*car));  // once for all aboard
    }
}

// All that is low first, or a patch would show its dark stalks on top of the next one.
void draw_crops() {
    find_plans();
    if (gt(look().treeA, 0)) each(stalks);  // from far away, only the ears are left
    each(crop_tops);
}
