// The card at the top of the screen: which quest runs, what its giver wants, and the time that is left.
#include <cmath>

#include "effects/lettering.h"
#include "effects/plate.h"
#include "engine/view.h"
#include "quests/parts.h"
#include "sprites/effects.h"

namespace {

constexpr Vec2 middle{gui_width * 0.5, 52};
constexpr double half_width = 254, half_height = 46, upper_line = 36, lower_line = 76;
constexpr double left = middle.x - half_width, right = middle.x + half_width;

// A dial whose hand goes round.
void draw_dial(Vec2 at, Color colour) {
    draw_set_colour(colour);
    draw_circle(at.x, at.y, 14, false);
    draw_set_colour(c_black);
    draw_circle(at.x, at.y, 11, false);
    draw_set_colour(colour);
    const Vec2 tip = at + polar(9, 90 - 6 * quests().questTimer);
    draw_line_width(at.x, at.y, tip.x, tip.y, 3);
    draw_set_colour(c_white);
}

}  // namespace

// The last minutes throb in red.
void draw_time_left(Color colour) {
    const double minutes = quests().questTimer;
    const bool short_of_time = le(minutes, 20);
    if (short_of_time) colour = merge_colour(c_red, c_white, 0.15 + 0.15 * wave(19));
    const double size = short_of_time ? 1.25 + 0.1 * wave(19) : 1.1;
    write({right - 52, upper_line}, std::ceil(minutes),
          {.colour = colour, .side = HAlign::right, .size = size, .font = fnt::font_talk});
    draw_dial({right - 30, upper_line}, colour);
}

// It shakes when the customer has had enough of it.
void draw_patience() {
    const double used = std::min(quests().taxi.patience, 100.0), width = 2 * half_width - 32;
    Vec2 at{left + 16, middle.y + half_height - 10};
    if (gt(used, 50)) at = at + Vec2{look_random().real(8) - 4, look_random().real(8) - 4};
    draw_sprite_ext(spr::px_white, 0, at.x, at.y, width, 8, 0, c_black, 0.8);
    draw_sprite_ext(spr::px_white, 0, at.x, at.y, width * used / 100, 8, 0, c_red, 0.8);
}

// It comes down over the upper edge, and leaves in the colour of the quest's end.
void quests_draw_gui() {
    const Quests& now = quests();
    const Quests::Card& card = now.card;
    if (le(card.black, 0)) return;
    const double y = (std::min(2 * card.black, 1.0) - 1) * 2 * half_height;
    const Rect plate{left, middle.y - half_height + y, right, middle.y + half_height + y};
    const QuestRules& rules = quest_rules(card.kind);
    const bool ended = card.col != c_black;
    draw_plate(plate, 0.92, ended ? card.col : Color{0x404040});
    draw_rim(plate, 1, ended ? card.col : merge_colour(rules.colour, c_white, 0.35));

    draw_sprite_ext(rules.icon, 0, left + 40, upper_line + 4 + y, rules.iconSize * 1.2, rules.iconSize * 1.2,
                    0, rules.iconTinted ? rules.colour : c_white, 1);
    const std::string title =
        std::string(name_of(card.kind)) + " | " + std::to_string(now.tier(card.kind) + 1);
    write({left + 78, upper_line + y}, title, {.widest = 300, .font = fnt::font_talk});
    write({left + 78, lower_line + y}, card.task, {.colour = quest_orange, .widest = 2 * half_width - 94});
    if (const auto draw = quest_rules(now.curQuest).draw_gui) draw();
}
