#include "effects/look.h"
#include "engine/draw.h"
#include "engine/input.h"
#include "engine/log.h"
#include "engine/sprite_data.h"
#include "people/human.h"
#include "people/items.h"
#include "world/developer_keys.h"
#include "world/game_speed.h"

SpriteId objHuman::lying_legs() const { return sprite_info(looks.legDefSpr).companion; }

// Where everything is, after all that the step has brought.
void objHuman::pose() {
    const double swing = look().sinn[static_cast<std::size_t>(walkWobb.spd)] * spd * walkWobb.am *
                         (1 + run * 0.2) * (swim ? 2 : 1);
    torsoWobb += (swing - torsoWobb) * eased(0.5, gs);
    if (sits() || crippled) {
        legDir = chassiDir;
        leg = lying_legs();
        legInd = 0;
        legXs = 1.5;
        sizeG = sits() ? 0.7 : 0.8;
    }
    if (crippled) {
        headAdd = lxy(headDir) * -12;
        const objHuman* helper = get(dragged);
        if (!helper || get(helper->dragging) != this) dragged = nullptr;
    }
    place_weapon();
    if (!by_ai() && keyboard_check(key_of(Tool::pathNumber)))
        show_debug_message("No: " + std::to_string(world_grid().look(onW, onH).no));
    leap();
    if (tumble.stand && lt(image_xscale, looks.scaleDef)) {  // gets up
        image_xscale += 0.1 * gs;
        image_yscale = image_xscale;
    }
    blink();
    pull_body();
    play_gesture(*this);
    justShged.count(gs);
    turn_body();
}

// The hands move with the shoulders; shots leave along the eyes.
void objHuman::place_weapon() {
    double reach = sprite_get_width(looks.torso) * 0.35;
    double dir = chassiDir + torsoWobb + torsoWepBend;
    if (by_ai() && aiState == AiState::flee) {  // twisted away, the weapon held out
        dir += 60;
        wepDirBend = torsoWobb + 70;
        reach += 8;
    }
    reach *= wepDisM * allSz * (1 + torsoScale.x);
    wepD = torsoAt + lxy(dir) * reach;
    wepAt = position() + wepD;
    if (indoors()) wepA = 0;  // it would stick out of the wall
    shoot1 = wepAt + lxy(hd) * hwep(wep).muzzle * allSz;
}

void objHuman::blink() {
    eyes.tmr.count(gs);
    if (!eyes.tmr.running()) {
        eyes.shut = !eyes.shut;
        eyes.tmr = eyes.shut ? 10 : choose(10, 50) + random(20);
    }
    if (eyes.shut) headIndAdd = 1;
}

// Walks backwards with somebody who can't walk. A long arm brings both closer.
void objHuman::pull_body() {
    objHuman* body = get(dragging);
    if (!body) {
        dragging = nullptr;
        return;
    }
    torsoIndAdd = 1;
    body->aimDir = point_direction(0, 0, hs, vs) + 180;
    aimDir = point_direction(position(), body->position());
    if (point_distance(position(), body->position()) <= 32) return;
    const Vec2 gap = body->position() - position();
    const double share = eased(0.05, gs);
    body->x -= gap.x * share;
    body->y -= gap.y * share;
    x += gap.x * share;
    y += gap.y * share;
}

// The head turns to the aim at once, the body comes after it.
void objHuman::turn_body() {
    const double quick = eased(headDirSpdM, gs);
    chassiDir += angle_difference(aimDir, chassiDir) * eased(torsoDirSpdM, gs);
    headDir += angle_difference(aimDir + headDirAdd, headDir) * quick;
    wepDir += angle_difference(aimDir, wepDir) * quick;
    torsoAt = torsoAt + (torsoAdd - torsoAt) * eased(0.1, gs);
    headAt = headAt + (headAdd - headAt) * eased(0.2, gs);
}
