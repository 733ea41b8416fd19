// The card at the top of the screen: which quest runs and what its giver wants. Below it, the time that is
// left.
#include <algorithm>
#include <cmath>

#include "combat/hand_weapons.h"
#include "economy/event_trigger.h"
#include "effects/camera.h"
#include "effects/lettering.h"
#include "effects/plate.h"
#include "effects/text_boxes.h"
#include "people/human.h"
#include "players/controls.h"
#include "players/resources.h"
#include "quests/marks.h"
#include "quests/parts.h"
#include "sprites/economy.h"
#include "sprites/effects.h"

std::string tell_what_cash_buys() {
    const Weapon gun = quests().card.gun;
    if (gun == Weapon::none) return "Spend it in shops, or build: " + control_names(Control::buildMenu);
    const std::string name(hwep(gun).name);
    if (cash_of_all() < hwep(gun).price) return "Next gun: " + name;
    const std::string way = way_to_shop(camera()->position(), {Opens::weaponStore});
    return way.empty() ? "Buy it: " + name : name + after_colon(way);
}

namespace {

constexpr Rect place = Quests::Card::place;
constexpr double upper_line = 36, lower_line = 76;

// Of all that is written or drawn on the card and below it.
double letters() { return letters_on(quests().card.solid); }

// A dial whose hand goes round.
void draw_dial(Vec2 at, Color colour, double alpha) {
    draw_set_alpha(alpha);
    draw_set_colour(c_black);
    draw_circle(at.x, at.y, 20, false);
    draw_set_colour(colour);
    draw_circle(at.x, at.y, 17, false);
    draw_set_colour(c_black);
    draw_circle(at.x, at.y, 13, false);
    draw_set_colour(colour);
    const Vec2 tip = at + polar(11, 90 - 6 * quests().questTimer);
    draw_line_width(at.x, at.y, tip.x, tip.y, 3);
    draw_set_colour(c_white);
    draw_set_alpha(1);
}

// The nearest who is on the small map.
const objQuestIcon* next_work() {
    const objQuestIcon* best = nullptr;
    const auto away = [](const objQuestIcon& one) { return point_distance(camera()->position(), one.tgt); };
    for (const objQuestIcon& one : instances<objQuestIcon>())
        if (one.showMMap && get(one.target) && (!best || away(one) < away(*best))) best = &one;
    return best;
}

// At the end of a quest it tells first what that has brought, then who else has work.
struct Words {
    QuestKind kind;
    std::string title, next;
    const objQuestIcon* leads_to = nullptr;
    bool of_reward = false;
};

// Now and then, of what has gone on for minutes.
bool tells_how_to_give_up(double lasts) {
    constexpr double long_time = 3 * 3600, again = 1500, reads = 300;
    return lasts > long_time && std::fmod(lasts - long_time, again) < reads;
}

Words words_now() {
    const Quests& now = quests();
    const Quests::Card& card = now.card;
    const bool looks_on = card.col == c_lime && card.stays.steps() < Quests::Card::work;
    if (const objQuestIcon* work = looks_on ? next_work() : nullptr) {
        const QuestKind kind = get(work->target)->quest;
        return {kind, "Work for you", quest_rules(kind).wish, work};
    }
    if (looks_on) return {card.kind, "Work for you", "Look for round signs"};
    if (card.col == c_lime) {
        const char* each = players().count > 1 ? " cash each" : " cash";
        return {card.kind, "+" + std::to_string(card.earned) + each, tell_what_cash_buys(), nullptr, true};
    }
    return {card.kind, std::string(name_of(card.kind)) + " | " + std::to_string(now.tier(card.kind) + 1),
            tells_how_to_give_up(card.lasts) ? "Stuck? Pause and abandon it" : card.next};
}

// Bundle by bundle the cash comes closer to the price of the next gun.
void draw_reward(const Rect& plate) {
    const Quests::Card& card = quests().card;
    draw_sprite_ext(spr::item_cash, 0, plate.left + 40, plate.top + 34, 2, 2, 0, c_white, letters());
    const int has = cash_of_all();
    const double x = plate.right - 74;
    if (card.gun == Weapon::none)
        return write({x, upper_line + plate.top - place.top}, has,
                     {.colour = c_lime, .side = HAlign::centre, .font = fnt::font_talk, .alpha = letters()});
    const HandWeapon& gun = hwep(card.gun);
    const double size = std::min(110.0 / sprite_get_width(gun.pickup), 46.0 / sprite_get_height(gun.pickup));
    draw_sprite_ext(gun.pickup, 0, x, plate.top + 30, size, size, 0, c_white, letters());
    write({x, plate.top + lower_line - place.top}, std::to_string(has) + " | " + std::to_string(gun.price),
          {.colour = has >= gun.price ? c_lime : c_white,
           .side = HAlign::centre,
           .size = 1.18,
           .alpha = letters()});
}

}  // namespace

// Its figures are large enough to be read through: players look for what lies below. The last minutes throb
// in red.
void draw_time_left(Color colour) {
    constexpr Vec2 at{gui_width * 0.5, gui_height * 0.15};
    const double minutes = std::max(0.0, std::ceil(quests().questTimer));
    const bool short_of_time = le(quests().questTimer, 20);
    const double size = short_of_time ? 2.5 : 2;
    if (short_of_time) colour = c_red;
    draw_set_font(fnt::font_main);
    const double half = string_width(minutes) * size / 2;
    const double solid = quests().card.solid,
                 alpha = short_of_time ? letters() * (0.8 + 0.2 * wave(19)) : solid;
    draw_plate({at.x - half - 64, at.y - 29, at.x + half + 16, at.y + 29}, 0.8 * solid);
    write(at, minutes, {.colour = colour, .side = HAlign::centre, .size = size, .alpha = alpha});
    draw_dial(at - Vec2{half + 32, 0}, colour, alpha);
}

// What is left of it. It shakes when the customer has had enough.
void draw_patience() {
    const double left = 100 - clamp(quests().taxi.patience, 0, 100), half = 50, solid = quests().card.solid;
    Vec2 at{gui_width * 0.5 - half, gui_height * 0.2};
    if (lt(left, half)) at = at + Vec2{look_random().real(8) - 4, look_random().real(8) - 4};
    draw_plate({at.x - 96, at.y - 12, at.x + 2 * half + 8, at.y + 20}, 0.8 * solid);
    write({at.x - 8, at.y + 4}, "Patience",
          {.side = HAlign::right, .size = 0.8, .widest = 80, .alpha = letters()});
    draw_sprite_ext(spr::px_white, 0, at.x, at.y, 2 * half, 8, 0, c_black, 0.8 * solid);
    draw_sprite_ext(spr::px_white, 0, at.x, at.y, left, 8, 0, lt(left, half) ? c_red : c_lime, letters());
}

double quests_foot() {
    const Quests& now = quests();
    return std::max(place.bottom, now.inQuest ? quest_rules(now.curQuest).foot : 0.0);
}

// It comes down over the upper edge, takes the colour of the quest's end, and leaves.
void quests_draw_gui() {
    const Quests::Card& card = quests().card;
    if (le(card.black, 0)) return;
    const double y = (std::min(2 * card.black, 1.0) - 1) * (place.bottom - place.top);
    const Rect plate{place.left, place.top + y, place.right, place.bottom + y};
    const Words words = words_now();
    const QuestRules& rules = quest_rules(words.kind);
    const bool ended = card.col != c_black && !words.leads_to;
    draw_plate(plate, 0.92 * card.solid, ended ? card.col : Color{0x404040});
    draw_rim(plate, card.solid, ended ? card.col : merge_colour(rules.colour, c_white, 0.35));

    const double left = place.left + 78;
    if (words.of_reward)
        draw_reward(plate);
    else
        draw_sprite_ext(rules.icon, 0, place.left + 40, upper_line + 4 + y, rules.iconSize * 1.2,
                        rules.iconSize * 1.2, 0, rules.iconTinted ? rules.colour : c_white, letters());
    write({left, upper_line + y}, words.title, {.widest = 300, .font = fnt::font_talk, .alpha = letters()});
    const bool shows_gun = words.of_reward && card.gun != Weapon::none;
    const double beside = shows_gun ? 140 : words.leads_to ? 92 : 16;
    // Who is under the card shows through, but what to do is read on any ground.
    draw_plate({left - 10, lower_line - 20 + y, plate.right - 6, plate.bottom - 4}, 0.9 * (1 - card.solid));
    write({left, lower_line + y}, words.next,
          {.colour = ended ? c_white : quest_orange, .size = 1.18, .widest = place.right - left - beside});
    constexpr double beside_him = 160;  // there is nothing to point at
    if (words.leads_to && point_distance(camera()->position(), words.leads_to->tgt) > beside_him)
        draw_sprite_ext(spr::quest_arrow, 0, place.right - 48, (plate.top + plate.bottom) / 2, 0.4, 0.4,
                        point_direction(camera()->position(), words.leads_to->tgt), c_aqua, letters());
    if (const auto draw = quest_rules(quests().curQuest).draw_gui) draw();
}
