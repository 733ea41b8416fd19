#include "players/drops.h"

#include <algorithm>

#include "effects/fade_effects.h"
#include "effects/lights.h"
#include "engine/draw.h"
#include "players/hud.h"
#include "sounds/economy.h"

namespace {

constexpr int most = 999;  // of each resource but cells

constexpr Resource cash{&Resources::itmCash, c_lime, 0.9, "K", 0.5, {snd::cash_pickup, snd::cash_pickup}};
constexpr Resource wood{
    &Resources::itmWood, make_colour_rgb(255, 160, 64), 0.9, "", -0.5, {snd::wood_pickup, snd::wood_pickup}};
constexpr Resource stone{
    &Resources::itmStone, c_white, 0.8, "", -0.5, {snd::stone_pickup, snd::stone_pickup}};
constexpr Resource tools{
    &Resources::itmTools, c_white, 0.8, "", -0.5, {snd::tools_pickup_1, snd::tools_pickup_2}};

}  // namespace

objItemCash::objItemCash() : ResourcePickup(cash) {}
objItemWood::objItemWood() : ResourcePickup(wood) {}
objItemStone::objItemStone() : ResourcePickup(stone) {}
objItemTools::objItemTools() : ResourcePickup(tools) {}

// Stones and tools come in several looks.
void ResourcePickup::create() {
    objItemPar::create();
    image_angle = random(360);
    image_index = irandom(sprite_get_number(sprite_index) - 1);
    image_speed = 0;
}

void ResourcePickup::contact(GameObject& by) {
    io = by;
    if (by.player < 0) return;
    int& has = (resources().*resource.counter)[static_cast<std::size_t>(by.player)];
    if (has >= most) return;
    has = std::clamp(has + getam, 0, most);
    hud().refresh();
    be_taken({.colour = resource.colour,
              .flash = resource.flash,
              .text = "+" + std::to_string(getam) + std::string(resource.unit),
              .drift = resource.drift,
              .sound = choose(resource.sounds[0], resource.sounds[1])});
}

// ---- Cells

void objItemCell::create() {
    objItemPar::create();
    image_angle = random(360);
    image_blend = make_colour_rgb(128, 0, 255);
    auto& glow = instance_create<objLight>(x, y);
    glow.image_blend = image_blend;
    glow.image_alpha = 0.2;
    glow.image_xscale = glow.image_yscale = 0.5;
    mylight = glow;
    light_flash(position(), image_blend, {.size = 2.5, .growth = -0.05, .alpha = 0.8, .disSpd = 0.05});
}

void objItemCell::contact(GameObject& by) {
    io = by;
    if (by.player < 0) return;
    ++resources().itmCells[static_cast<std::size_t>(by.player)];
    hud().refresh();
    light_flash(position(), image_blend, {.size = 0.8, .growth = 0.2, .alpha = 0.7, .start = 5});
    light_flash(position(), image_blend, {.size = 1, .growth = 0.1, .start = 2});
    be_taken({.colour = image_blend,
              .text = "+",
              .size = 1.5,
              .drift = -1,
              .sound = snd::cell_pickup,
              .pitch = 9 + random(0.3),  // a slow swell becomes a chirp
              .heard = 1500});
}

void objItemCell::clean_up() { instance_destroy(mylight); }

// ---- To drop

void drop_cash(Vec2 at) { instance_create<objItemCash>(at.x, at.y); }
void drop_wood(Vec2 at, double angle) { instance_create<objItemWood>(at.x, at.y).image_angle = angle; }
void drop_stone(Vec2 at, Color colour) { instance_create<objItemStone>(at.x, at.y).image_blend = colour; }
void drop_tools(Vec2 at) { instance_create<objItemTools>(at.x, at.y); }
void drop_cell(Vec2 at) { instance_create<objItemCell>(at.x, at.y); }
