/*
 * Shows the players how the current quest stands: the icon over its giver, the lost thing on the
 * ground, marks in the world, and a clock and patience bar on the screen. The icon follows its
 * giver, and when destroyed near the view it leaves a burst that tells success from failure. The
 * drawing reads the shared state in quests() and changes none of it; the lost thing does write
 * there, when a player picks it up. World marks go through quests_draw(), the screen parts through
 * quests_draw_gui().
 */
#include "economy/quests/marks.h"

#include <cmath>

#include "economy/quests/parts.h"
#include "engine/draw.h"
#include "engine/view.h"
#include "environment/sfx.h"
#include "fonts.h"
#include "people/human.h"
#include "render/camera.h"
#include "render/fade_effects.h"
#include "render/ink.h"
#include "render/look.h"
#include "render/world_view.h"
#include "sounds/economy.h"
#include "sprites/economy.h"
#include "sprites/render.h"
#include "ui/hud.h"
#include "vehicles/car.h"
#include "world/game_speed.h"
#include "world/placement.h"

// ---- Icon

void put_quest_icon(objHuman& giver) {
    struct Looks {
        SpriteId sprite;
        double size = 0;
        Color colour;
    };
    // The rows stand in the order of QuestKind, with an empty one first for none, so a new kind
    // needs its row at the matching place.
    static constexpr EnumTable<QuestKind, Looks> looks({{},
                                                        {spr::quest_icon_race, 0.3, c_yellow},
                                                        {spr::quest_icon_taxi, 0.3, quest_orange},
                                                        {spr::quest_icon_lost, 0.6, quest_purple},
                                                        {spr::quest_icon_escort, 0.5, c_aqua},
                                                        {spr::quest_icon_delivery, 0.5, c_blue}});
    const Looks& by = looks[giver.quest];
    auto& icon = instance_create<objQuestIcon>(giver.x, giver.y);
    icon.target = giver;
    icon.sprite_index = by.sprite;
    icon.image_xscale = icon.image_yscale = by.size;
    icon.mmapCol = by.colour;
    // The taxi icon alone is tinted. For the other kinds the colour just goes to mmapCol, from
    // which burst() tints its flashes.
    if (giver.quest == QuestKind::taxi) icon.image_blend = by.colour;
    giver.myQuest = icon;
}

void objQuestIcon::create() {
    // Starts unseen and fades in through step(), which also advances the frames so that they
    // follow the game speed.
    image_alpha = image_speed = 0;
    tgtx = x;
    tgty = y;
    set_alarm(0, 10);
}

void objQuestIcon::step() {
    const objHuman* giver = get_alive(target);
    if (!giver) return instance_destroy(*this);
    const double gs = game_speed().gs;
    tgtx = giver->x;
    tgty = giver->y;
    // The shift grows with the distance from the camera: a giver 200 to its right gets an icon 18
    // further right, one at the centre gets no shift.
    const Vec2 away = (giver->position() - camera()->position()) * 0.09;  // it hangs above the world
    x = tgtx + away.x;
    y = tgty + away.y - 64;
    // Moves by a share of the gap left to 0.8, so the fade slows down as it gets near.
    image_alpha += (0.8 - image_alpha) * eased(0.05, gs);
    image_angle = 2 * look().sinn[5] - 2 * look().sinn[10];
    image_index += gs * indSpd;
}

// The flash is an instance of its own and outlives the icon. The reference lets the caller change
// what the arguments do not cover, such as the tint, the spin or a different size per axis.
objFadeEf& objQuestIcon::burst(SpriteId sprite, double size, double alpha, double start, double disSpd,
                               double growth) {
    auto& flash = instance_create<objFadeEfSky>(x, y);
    flash.sprite_index = sprite;
    flash.image_blend = mmapCol;
    flash.image_alpha = alpha;
    flash.image_xscale = flash.image_yscale = size;
    flash.start = start;
    flash.disSpd = disSpd;
    flash.xsadd = flash.ysadd = growth;
    return flash;
}

void objQuestIcon::destroy() {
    // The margin of 64 keeps the effect for an icon just past the edge; further out there is
    // neither flash nor sound.
    if (!world_view().rect().grown(64).contains(position())) return;
    // This chooses the effect, so fail has to be set before the icon is destroyed.
    if (fail) {
        sfx_play(x, y, snd::quest_fail, 1, 0.9 + random(0.2), {500, 2000});
        burst(spr::quest_goal_ring, 1.05, 0.6, 0, 0.05, -0.1);
        // A copy of the icon fades in its place. burst() has tinted it with mmapCol, so the icon's
        // own tint is put back.
        burst(sprite_index, image_xscale, 0.9, 35, 0.03, -0.003).image_blend = image_blend;
        return;
    }
    burst(spr::quest_goal_ring, 0, 0.8, 0, 0.1, 0.1);
    objFadeEf& streak = burst(spr::px_centre, 80, 0.7, 40, 0.05, 0);
    streak.image_yscale = 4;
    streak.xsadd = -0.01;
    streak.spin = 11;
}

// ---- Lost thing

void objItemLost::create() {
    objItemPar::create();
    image_angle = random(360);
    // The frame tells necklace from ring, so it must not run on by itself.
    image_speed = 0;
}

void objItemLost::touch(objAllPar& other) {
    if (other.typePar == TypePar::fixed || other.typePar == TypePar::solid)
        move_outside_ev(*this, other, 64, 8, 4);
}

void objItemLost::contact(GameObject& by) {
    io = by;
    // Someone without a player is noted in io but takes nothing, so the search goes on.
    if (by.player < 0) return;
    // The pickup does not end the quest: take_lost_item() looks at this flag when the giver is
    // spoken to.
    quests().lostItemGet = true;
    be_taken(
        {.colour = c_yellow, .text = image_index == 0 ? "Necklace" : "Ring", .sound = snd::lost_item_pickup});
}

// ---- The world

namespace {

double wave(std::size_t number) { return look().sinn[number]; }

void mark(SpriteId sprite, Vec2 at, double size, Color colour, double alpha, double frame = 0) {
    draw_sprite_ext(sprite, frame, at.x, at.y, size, size, 0, colour, alpha);
}

// The alpha is doubled, so 0.3 is drawn as 0.6. Someone who is gone is skipped.
void mark_person(Ref<GameObject> one, Color colour, double alpha) {
    if (const GameObject* body = get(one))
        mark(spr::quest_goal_glow, body->position(), 0.2, colour, 2 * alpha);
}

// Bobs over the one who waits: a question mark, or a tick when all is found.
void mark_giver(bool found, Color colour, bool halo = true) {
    const GameObject* giver = get(quests().questGiver);
    if (!giver) return;
    const Vec2 at = giver->position() + Vec2{0, 8 * wave(2) - 64};
    // found serves as the frame: false gives 0 and true 1, with the white signs in the same order
    // at 2 and 3.
    if (halo) mark(spr::quest_giver, at, 2, colour, 0.5, found);
    mark(spr::quest_giver, at, 0.8, colour, halo ? 0.8 : 0.7, found);
    mark(spr::quest_giver, at, 0.8, c_white, 1, found + 2);  // the sign alone
}

void draw_gathering() {
    const Quests& race = quests();
    const Vec2 start = race.raceCheck.front();
    draw_set_colour(c_aqua);
    draw_set_alpha(0.2);
    for (const Ref<GameObject> one : race.racer)
        if (const GameObject* body = get(one)) draw_line_width(start.x, start.y, body->x, body->y, 4);
    // Colour and alpha are shared drawing state, so they are put back before anything else is
    // drawn.
    draw_set_alpha(1);
    draw_set_colour(c_white);
    for (const Ref<GameObject> one : race.racer) mark_person(one, c_white, 0.2);
    const double size = 0.8 + 0.2 * wave(5);
    mark(spr::quest_goal_glow, start, size, c_aqua, 0.3);
    mark(spr::quest_goal_ring, start, size, c_aqua, 0.5);
}

void draw_route() {
    const Quests& race = quests();
    for (const Ref<GameObject> one : race.racer) mark_person(one, c_white, 0.3);
    const int finish = static_cast<int>(race.raceCheck.size()) - 1;
    // Shows up to three checkpoints from the current one on, without the finish, which has its own
    // mark below. With 32 checkpoints finish is 31, so at raceCurCheck 30 just number 30 is drawn
    // here, and at 31 none.
    for (int i = race.raceCurCheck; i < std::min(race.raceCurCheck + 3, finish); ++i) {
        const Vec2 at = race.raceCheck[static_cast<std::size_t>(i)];
        if (i > race.raceCurCheck) {
            mark(spr::quest_goal_glow, at, 0.2, c_aqua, 0.4);
            continue;
        }
        mark(spr::quest_goal_glow, at, 0.3 + 0.05 * wave(5), c_aqua, 0.6);
        mark(spr::quest_goal_glow, at, 0.7, c_aqua, 0.2);
    }
    mark(spr::quest_finish, race.raceCheck.back(), 1.2 + 0.1 * wave(5), c_white, 0.8, look().time * 0.5);
}

void draw_ride(Vec2 goal) {
    const Quests& ride = quests();
    // A negative x stands for no goal. quests_draw_gui() uses the same test.
    if (ride.questGoalX >= 0) {
        mark(spr::quest_goal_glow, goal, 1, c_aqua, 0.3);
        mark(spr::quest_goal_ring, goal, 1 + 0.1 * wave(15), c_aqua, 0.5);
    }
    mark_person(ride.taxiCar, c_aqua, 0.3);
    mark_giver(true, quest_orange, false);
}

// All vehicles of the kind glow.
void draw_wanted_vehicles() {
    const double pulse = 0.2 * wave(15);
    // Draws the car's sprite once more in blue, with the pulse in both size and alpha. Damaged
    // cars glow too; take_vehicle() is where the condition counts.
    for (const objCarParent& car : instances<objCarParent>())
        if (car.kind == quests().vehBring)
            draw_sprite_ext(car.sprite_index, car.kind->chassiInd, car.x, car.y, car.image_xscale + pulse,
                            car.image_yscale + pulse, car.image_angle, c_blue, 0.4 + pulse);
    mark_giver(false, c_blue);
}

void draw_arrow() {
    const Quests& now = quests();
    if (!gt(now.targetArrA, 0)) return;
    const Vec2 at = camera()->position() + polar(128, now.targetArrDir);
    // Both terms scale with targetArrA, so the throb fades along with the arrow: at 0.5 the base
    // is 0.35 and the sway is halved.
    draw_sprite_ext(spr::quest_arrow, 0, at.x, at.y, 0.5, 0.5, now.targetArrDir, c_aqua,
                    0.7 * now.targetArrA + 0.1 * wave(10) * now.targetArrA);
}

}  // namespace

void quests_draw() {
    if (!camera()) return;
    const Quests& now = quests();
    const Vec2 goal{now.questGoalX, now.questGoalY};
    switch (now.curQuest) {
        case QuestKind::race:
            // raceStart 1 is the gathering; the count-down and the race itself, 2 and 3, show the
            // route.
            now.raceStart == 1 ? draw_gathering() : draw_route();
            break;
        case QuestKind::taxi:
            draw_ride(goal);
            break;
        case QuestKind::lostItem:
            mark_giver(now.lostItemGet, quest_purple);
            break;
        case QuestKind::escort:
            mark(spr::quest_goal_glow, goal, 1, c_aqua, 0.5);
            for (const Ref<GameObject> one : now.escort) mark_person(one, c_aqua, 0.3);
            break;
        case QuestKind::vehicleDelivery:
            draw_wanted_vehicles();
            break;
        case QuestKind::none:
        case QuestKind::count:
            break;
    }
    draw_arrow();
}

// ---- The screen

namespace {

// The last minutes throb in red.
void draw_time_left(Color colour) {
    const double left = quests().questTimer;
    const bool short_of_time = le(left, 20);
    draw_set_colour(short_of_time ? c_red : colour);
    draw_set_alpha(short_of_time ? 0.8 + 0.2 * wave(19) : 1);
    const double size = short_of_time ? 2.5 : 2;
    // Rounded up, so 0.2 left still reads 1.
    draw_text_transformed(gui_width * 0.5, gui_height * 0.15, string(std::ceil(left)), size, size, 0);
    draw_set_alpha(1);
}

// It shakes when the customer has had enough of it.
void draw_patience() {
    const double used = quests().taxiPatience;
    Vec2 at{gui_width * 0.5 - 50, gui_height * 0.2};
    // Over 50 the bar jumps by up to 4 either way. Ground and filling share this point, so they
    // shake as one.
    if (gt(used, 50)) at = at + Vec2{look_random().real(8) - 4, look_random().real(8) - 4};
    draw_sprite_ext(spr::px_white, 0, at.x, at.y, 100, 8, 0, c_black, 0.8);
    // The red grows as patience is used up, and the cap keeps it within the black ground of 100.
    draw_sprite_ext(spr::px_white, 0, at.x, at.y, std::min(used, 100.0), 8, 0, c_red, 0.8);
}

}  // namespace

void quests_draw_gui() {
    const Quests& now = quests();
    const bool ride = now.curQuest == QuestKind::taxi && now.questGoalX >= 0;
    if (!ride && now.curQuest != QuestKind::lostItem) return;
    draw_set_font(fnt::font_main);
    draw_set_halign(HAlign::centre);
    draw_set_valign(VAlign::middle);
    if (ride) draw_patience();
    // Comes after the bar, so that the ink shader covers just the text until shader_reset().
    draw_inked({.edge = 0, .line = 2}, font_get_texture(fnt::font_main));
    draw_time_left(ride && now.taxiType == TaxiType::fast ? c_blue : c_aqua);
    shader_reset();
    draw_set_colour(c_white);
    draw_set_halign(HAlign::left);
    draw_set_valign(VAlign::top);
}
