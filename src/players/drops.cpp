#include "players/drops.h"

#include <algorithm>

#include "effects/fade_effects.h"
#include "effects/lights.h"
#include "engine/draw.h"
#include "players/hud.h"

namespace {
constexpr int most = 999;  // of each resource but cells
}  // namespace

// Stones and tools come in several looks.
void ResourcePickup::create() {
    objItemPar::create();
    image_angle = random(360);
    image_index = irandom(sprite_get_number(sprite_index) - 1);
    image_speed = 0;
}

void ResourcePickup::contact(GameObject& by) {
    io = by;
    go_to(by.player);
}

void ResourcePickup::go_to(int player) {
    if (player < 0) return;
    int& has = resources()[player][kind.id];
    if (has >= most) return;
    has = std::clamp(has + getam, 0, most);
    hud().refresh();
    be_taken({.colour = kind.colour,
              .flash = kind.flash,
              .text = "+" + std::to_string(getam),
              .drift = kind.drift,
              .sound = choose(kind.sounds[0], kind.sounds[1]),
              .pitch = pitch > 0 ? pitch : 0.8 + random(0.5)});
}

// ---- Cells

void objItemCell::create() {
    objItemPar::create();
    image_angle = random(360);
    image_blend = kind.colour;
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
    resources()[by.player][kind.id] += getam;
    hud().refresh();
    light_flash(position(), image_blend, {.size = 0.8, .growth = 0.2, .alpha = 0.7, .start = 5});
    light_flash(position(), image_blend, {.size = 1, .growth = 0.1, .start = 2});
    be_taken({.colour = image_blend,
              .text = "+",
              .size = 1.5,
              .drift = kind.drift,
              .sound = kind.sounds[0],
              .pitch = 9 + random(0.3),  // a slow swell becomes a chirp
              .heard = 1500});
}

void objItemCell::clean_up() { instance_destroy(mylight); }
