#include "quests/marks.h"

#include <algorithm>
#include <cmath>

#include "effects/camera.h"
#include "effects/fade_effects.h"
#include "effects/look.h"
#include "effects/text_boxes.h"
#include "effects/world_view.h"
#include "engine/draw.h"
#include "engine/view.h"
#include "people/human.h"
#include "people/markers.h"
#include "players/action_probe.h"
#include "players/hud.h"
#include "quests/parts.h"
#include "sounds/economy.h"
#include "sprites/economy.h"
#include "sprites/effects.h"
#include "sprites/ui.h"
#include "world/game_speed.h"
#include "world/placement.h"
#include "world/sfx.h"

// ---- Icon

void put_quest_icon(objHuman& giver) {
    const QuestRules& by = quest_rules(giver.quest);
    auto& icon = instance_create<objQuestIcon>(giver.x, giver.y);
    icon.target = giver;
    icon.sprite_index = by.icon;
    icon.image_xscale = icon.image_yscale = by.iconSize;
    icon.mmapCol = by.colour;
    if (by.iconTinted) icon.image_blend = by.colour;
    giver.myQuest = icon;
}

void objQuestIcon::create() {
    image_alpha = image_speed = 0;
    tgt = position();
    set_alarm(0, 10);
}

// Where several givers stand together, their icons lie side by side.
double objQuestIcon::beside(const objHuman& giver) const {
    constexpr double width = 84;
    double way = 0;
    bool passed = false;
    for (const objQuestIcon& other : instances<objQuestIcon>()) {
        if (&other == this) {
            passed = true;
            continue;
        }
        if (lt(other.image_alpha, 0.2)) continue;
        const Vec2 apart = giver.position() - other.tgt;
        if (std::fabs(apart.x) >= width || std::fabs(apart.y) >= width) continue;
        const bool right = apart.x == 0 ? passed : apart.x > 0;
        way += (right ? 0.5 : -0.5) * (width - std::fabs(apart.x));
    }
    return way;
}

// While others near by speak, only theirs show.
static bool is_hushed(const objHuman& giver) {
    bool hushed = false;
    for (const objHumQuestion& question : instances<objHumQuestion>()) {
        const objHuman* speaker = get(question.giver);
        if (speaker == &giver) return false;
        hushed |= speaker && point_distance(speaker->position(), giver.position()) < 300;
    }
    return hushed;
}

void objQuestIcon::step() {
    const objHuman* giver = get_alive(target);
    if (!giver) return instance_destroy(*this);
    const double gs = game_speed().gs;
    tgt = giver->position();
    if (!seen && world_view().rect().contains(tgt)) {
        seen = true;
        quests().meet(giver->quest);
    }
    const Vec2 away = (giver->position() - camera()->position()) * 0.09;  // it hangs above the world
    aside += (beside(*giver) - aside) * eased(0.1, gs);
    x = tgt.x + away.x + aside;
    y = tgt.y + away.y - 64;
    const bool hushed = is_hushed(*giver);
    image_alpha += ((hushed ? 0 : 0.8) - image_alpha) * eased(hushed ? 0.2 : 0.05, gs);
    image_angle = 2 * look().sinn[5] - 2 * look().sinn[10];
    image_index += gs * indSpd;
}

void objQuestIcon::destroy() {
    if (!world_view().rect().grown(64).contains(position())) return;
    const auto burst = [this](SpriteId sprite, Color colour, const FadeLooks& looks) {
        ef_fade<objFadeEfSky>(position(), sprite, colour, looks);
    };
    if (fail) {
        sfx_play(x, y, snd::quest_fail, 1, 0.9 + random(0.2), {500, 2000});
        show_text({.text = "The person with this job has died", .x = tgt.x, .y = tgt.y, .time = 150});
        burst(spr::quest_goal_ring, mmapCol, {.alpha = 0.6, .size = 1.05, .growth = -0.1, .disSpd = 0.05});
        burst(sprite_index, image_blend,
              {.alpha = 0.9, .size = image_xscale, .growth = -0.003, .start = 35, .disSpd = 0.03});
        return;
    }
    burst(spr::quest_goal_ring, mmapCol, {.alpha = 0.8, .size = 0, .growth = 0.1});
    burst(spr::marker_disc, c_black, {.alpha = 0.8, .size = 0.35, .growth = -0.014, .disSpd = 0.04});
    burst(sprite_index, image_blend,
          {.frame = image_index, .size = image_xscale, .growth = -0.04 * image_xscale, .disSpd = 0.05});
}

// ---- Lost thing

void objItemLost::create() {
    objItemPar::create();
    image_angle = random(360);
    image_speed = 0;
}

void objItemLost::touch(objAllPar& other) {
    if (other.typePar == TypePar::fixed || other.typePar == TypePar::solid)
        move_outside_ev(*this, other, 64, 8, 4);
}

void objItemLost::contact(GameObject& by) {
    io = by;
    if (by.player < 0) return;
    quests().lost.get = true;
    quests().lost.carrier = by.player;
    be_taken(
        {.colour = c_yellow, .text = image_index == 0 ? "Necklace" : "Ring", .sound = snd::lost_item_pickup});
}

// Who presses the key beside it means the same as who walks over it.
void objItemLost::use(GameObject& by, objPlayerAction& probe) {
    if (by.player >= 0 && probe.claim(Turn::wanted, "Take")) contact(by);
}

// ---- The world

double wave(std::size_t number) { return look().sinn[number]; }

void mark(SpriteId sprite, Vec2 at, double size, Color colour, double alpha, double frame) {
    draw_sprite_ext(sprite, frame, at.x, at.y, size, size, 0, colour, alpha);
}

void mark_person(Ref<GameObject> one, Color colour, double alpha) {
    if (const GameObject* body = get(one))
        mark(spr::quest_goal_glow, body->position(), 0.2, colour, 2 * alpha);
}

void mark_car(const GameObject& car) {
    mark(spr::quest_goal_glow, car.position(), 0.4 + 0.03 * wave(15), c_aqua, 0.8);
}

void mark_giver(bool found, Color colour, bool halo) {
    const GameObject* giver = get(quests().questGiver);
    if (!giver) return;
    const Vec2 at = giver->position() + Vec2{0, 8 * wave(2) - 64};
    if (halo) mark(spr::quest_giver, at, 2, colour, 0.5, found);
    mark(spr::quest_giver, at, 0.8, colour, halo ? 0.8 : 0.7, found);
    mark(spr::quest_giver, at, 0.8, c_white, 1, found + 2);  // the sign alone
}

namespace {

void draw_arrow() {
    const Quests& now = quests();
    if (le(now.arrow.alpha, 0)) return;
    const Vec2 at = quest_arrow_at();
    const auto draw = [&](double size, Color colour, double alpha) {
        draw_sprite_ext(spr::quest_arrow, 0, at.x, at.y, size, size, now.arrow.dir, colour,
                        alpha * now.arrow.alpha);
    };
    draw(0.58, c_black, 0.6);
    draw(0.5, c_aqua, 0.7 + 0.1 * wave(10));
}

}  // namespace

// Where it would be outside the picture, or under what lies there, it stands beside whom it leads.
Vec2 quest_arrow_at() {
    constexpr double away = 128, half = 40;
    constexpr Rect map = Hud::map_on_screen;
    const Vec2 from = arrow_begins_at() + quests().arrow.comes,
               place = world_view().on_screen(from + polar(away, quests().arrow.dir));
    Vec2 seen{clamp(place.x, half, gui_width - half),
              clamp(place.y, Quests::Card::place.bottom + half, camera_room().y - half)};
    if (map.grown(half).contains(seen))
        seen.x - map.left < map.bottom - seen.y ? seen.x = map.left - half : seen.y = map.bottom + half;
    const Vec2 at = world_view().below(seen);
    const double near = point_distance(from, at);
    if (near >= away - 1) return at;
    const Vec2 aside = polar(std::sqrt(away * away - near * near), quests().arrow.dir + 90);
    return world_view().rect().grown(-half * world_view().scale()).contains(at + aside) ? at + aside
                                                                                        : at - aside;
}

void quests_draw() {
    if (!camera()) return;
    const Quests& now = quests();
    const Vec2 goal = now.goal;
    if (const auto draw = quest_rules(now.curQuest).draw) draw(goal);
    draw_arrow();
}
