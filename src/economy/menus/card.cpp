/*
 * Lays out and draws the cards of the players' menus. The constructor adds up the heights of the
 * rows it is told of, places the card by the panel and leaves the inside in room. Each drawing
 * method for a row then cuts its strip off the top of room, so they must be called in the order in
 * which the rows are to stand, and with the same rows as were announced. The keys are placed from
 * the bottom instead. Prices carry cost and stock together, and both the red marks and the reason
 * in place of a key come from comparing the two.
 */
#include "economy/menus/card.h"

#include <algorithm>
#include <vector>

#include "economy/hud_menus.h"
#include "effects/plate.h"
#include "engine/view.h"
#include "players/hud.h"
#include "sprites/ui.h"

namespace {

constexpr Color plain = make_colour_rgb(170, 180, 200);  // what only explains
constexpr Color too_little = make_colour_rgb(255, 60, 50), reason = make_colour_rgb(255, 178, 90);
// The constructor reserves keys_row for each card, so the keys are not listed among its rows.
constexpr double margin = 12, keys_row = 36;

}  // namespace

void draw_ware(const Ware& ware, Vec2 middle, Vec2 room, double alpha) {
    const double width = sprite_get_width(ware.picture), height = sprite_get_height(ware.picture);
    // The tighter side decides, and the shape is kept: a picture of 100 by 50 in a room of 80 by
    // 80 gets 0.8, not 1.6.
    const double size = std::min(room.x / width, room.y / height);
    // Sprites are drawn by their origin, which may lie anywhere, so this is the way from there to
    // the middle of the picture.
    const Vec2 off{width / 2 - sprite_get_xoffset(ware.picture),
                   height / 2 - sprite_get_yoffset(ware.picture)};
    // Being locked outweighs being too dear, which darkens the tint by no more than an eighth.
    const Color tint = ware.locked     ? Color{0x505050}
                       : ware.too_dear ? merge_colour(ware.tint, Color{0x404040}, 0.12)
                                       : ware.tint;
    draw_inked({.edge = 1, .line = 3, .colour = {0, 0, 0, alpha}},
               sprite_get_texture(ware.picture, ware.frame), size);
    draw_sprite_ext(ware.picture, ware.frame, middle.x - off.x * size, middle.y - off.y * size, size, size, 0,
                    tint, alpha);
    // Without this, whatever is drawn next would get the ink as well.
    shader_reset();
}

Price price_in(Resource resource, int cost, int player) {
    const ResourceKind& kind = resource_kinds()[resource];
    return {kind.icon, kind.tint, kind.upright, cost, resources()[player][resource], kind.source};
}

// Names the source of the first shortage in the order of the prices. Callers take an empty answer
// as "it can be done", so a resource with an empty source would seem to suffice. Having exactly
// the cost is enough.
std::string_view tell_what_is_short(std::span<const Price> prices) {
    const auto is_short = [](const Price& one) { return one.has < one.cost; };
    const auto first = std::ranges::find_if(prices, is_short);
    return first == prices.end() ? "" : first->source;
}

// ---- Keys

std::string key_words(int player, Control control, std::string_view deed) {
    return control_name(player, control) + " - " + std::string(deed);
}

void draw_keys(const Rect& row, std::initializer_list<KeyHint> keys, double alpha) {
    double widths = 0;
    for (const KeyHint& key : keys) widths += key_width(key.words);
    // At least one gap, so that a single key doesn't lead to a division by zero.
    const double room = row.right - row.left, gaps = std::max(1.0, static_cast<double>(keys.size()) - 1);
    // Keys keep their size while 14 stays free between them, and what is left over widens the
    // gaps. In a row of 400, three keys of 300 together get gaps of 50; with 600 together they
    // shrink to 0.62 and the gaps are 14.
    const double share = std::min(1.0, (room - 14 * gaps) / widths), gap = (room - share * widths) / gaps;
    double x = row.left;
    for (const KeyHint& key : keys) {
        const double width = share * key_width(key.words);
        write_key({x, (row.top + row.bottom) / 2}, key.words,
                  {.colour = x == row.left ? plain : key.colour,
                   .widest = width,
                   .alpha = (key.works ? 1 : 0.35) * alpha});
        x += width + gap;
    }
}

// ---- The card

MenuCard::MenuCard(Vec2 panel, int player, std::initializer_list<double> rows) : player(player) {
    PlayerHud& own = hud()[player];
    // Fades the card out as it slides down: at hudMenuHidden nothing of it is left.
    alpha = hud().hudA * (1 - own.hudMenuY / PlayerHud::hudMenuHidden);
    double height = keys_row + 2 * margin;
    // Name, facts and cost, for example, make 44 + 52 + 44 and three gaps of 4, which is 152, and
    // with the keys and both margins 212.
    for (const double row : rows) height += row + gap;
    constexpr double half_panel = Hud::hudSurfH / 2.0;
    double bottom = panel.y - half_panel - Hud::tab(), half_width = Hud::hudSurfW / 2.0 - 10;
    if (menu_covers_panel(player)) {
        bottom = panel.y + half_panel - 6;
        // A card on the panel has to hide it even with few rows. The spare height ends up between
        // the last row and the keys.
        height = std::max(height, 2 * half_panel - 6);
        half_width = width / 2;
    }
    bottom += own.hudMenuY;
    const Rect card{panel.x - half_width, bottom - height, panel.x + half_width, bottom};
    // Kept relative to the middle of the panel, so a card that reaches above it gives a negative
    // number.
    own.menuTop = card.top - panel.y;
    shader_reset();
    // Backgrounds also thin out with hudSolid, while writing and pictures keep the full alpha.
    plates = alpha * own.hudSolid;
    draw_plate(card, plates);
    draw_rim(card.grown(2), alpha, own.rim());
    room = card.grown(-margin);
}

// Takes the row and the gap after it out of room. Nothing stops it at the keys, so a row that was
// not announced to the constructor may run into them.
Rect MenuCard::next_row(double height) {
    const Rect row{room.left, room.top, room.right, room.top + height};
    room.top += height + gap;
    return row;
}

void MenuCard::draw_head(const Ware& chosen, std::string_view name, std::string_view text, Color colour) {
    const Rect row = next_row(head);
    const Rect tile{row.left, row.top, row.left + head, row.bottom};
    draw_plate(tile, plates, plate_niche);
    draw_ware(chosen, {row.left + head / 2, row.top + head / 2}, {head - 16, head - 16}, alpha);
    const double left = tile.right + 16, widest = row.right - left, middle = row.top + head / 2;
    const Letters title{.colour = colour, .widest = widest, .font = fnt::font_talk, .alpha = alpha};
    // Without a text the name stands alone, larger and in the middle of the height.
    if (text.empty()) {
        Letters alone = title;
        alone.size = 1.25;
        return write({left, middle}, name, alone);
    }
    write({left, row.top + 20}, name, title);

    // What is too long for one line goes on in a second one.
    const Letters line{.widest = widest, .alpha = alpha};
    // string_width measures in the font that is set, so this must come before the loop.
    draw_set_font(line.font);
    std::size_t end = text.size();
    // Drops one word after the other from the end until the rest fits, or until no space is left
    // to break at. The space at the break belongs to neither line, hence end + 1 below.
    while (string_width(text.substr(0, end)) > widest && text.rfind(' ', end - 1) != text.npos)
        end = text.rfind(' ', end - 1);
    write({left, row.top + 54}, text.substr(0, end), line);
    if (end < text.size()) write({left, row.top + 82}, text.substr(end + 1), line);
}

// What is locked is small, dim and no button, and rows of nothing else leave their room to the others.
void MenuCard::draw_grid(int columns, std::span<const Ware> wares, int chosen) {
    constexpr double slim = 42;
    const auto across = static_cast<std::size_t>(columns);
    // The wares must fill whole rows, since a remainder would not be drawn.
    const std::size_t rows = wares.size() / across;
    const auto is_slim = [&](std::size_t row) {
        return std::ranges::all_of(wares.subspan(row * across, across), &Ware::locked);
    };
    double slim_rows = 0;
    for (std::size_t row = 0; row < rows; ++row) slim_rows += is_slim(row);
    // A slim row gives its 18 to the others: of four rows with one slim, three are 60 + 18 / 3 =
    // 66 high. Together they still make 240, so the height from grid() stays right. At least one
    // row must hold something open, or this divides by zero.
    const double high = cell + slim_rows * (cell - slim) / (static_cast<double>(rows) - slim_rows);
    const Rect all = next_row(grid(static_cast<int>(rows)));
    // From one cell to the next, gap included. One gap is added to the row because the last cell
    // has none after it.
    const double width = (all.right - all.left + gap) / columns;

    Rect marked;
    // Built from the bottom up, which puts row 0 lowest.
    double bottom = all.bottom;
    for (std::size_t row = 0; row < rows; ++row) {
        const double top = bottom - (is_slim(row) ? slim : high);
        for (std::size_t i = row * across; i < (row + 1) * across; ++i) {
            const double left = all.left + static_cast<double>(i % across) * width;
            const Rect at{left, top, left + width - gap, bottom};
            const bool is_chosen = i == static_cast<std::size_t>(chosen), shut = wares[i].locked;
            if (is_chosen) marked = at;
            // The chosen picture fills its cell more than the others, with 2 to spare instead of
            // 8.
            const double size = std::min(width - gap, bottom - top) - (is_chosen ? 2 : 8);
            if (!shut) draw_plate(at, plates, is_chosen ? plate_chosen : plate_niche);
            draw_ware(wares[i], {(at.left + at.right) / 2, (top + bottom) / 2},
                      shut ? Vec2{22, 22} : Vec2{size, size}, (shut ? 0.3 : 1) * alpha);
        }
        bottom = top - gap;
    }
    // Comes after all cells, so that no neighbour's plate covers the rim.
    draw_rim(marked.grown(3), alpha, wares[static_cast<std::size_t>(chosen)].rim);
}

// On pale cards, since guns are dark.
void MenuCard::draw_shelf(std::span<const Ware> wares, int chosen) {
    constexpr double large = 212, small = 92;
    const Rect row = next_row(shelf);
    const Vec2 middle{(row.left + row.right) / 2, (row.top + row.bottom) / 2};
    const int count = static_cast<int>(wares.size());
    for (const int side : {-1, 1, 0}) {
        const int i = chosen + side;
        // The shelf doesn't go round: beside the first and the last ware one side stays empty.
        if (i < 0 || i >= count) continue;
        const Ware& ware = wares[static_cast<std::size_t>(i)];
        // The middles lie 158 apart; less the halves of 106 and 46, that leaves 6 between the
        // cards.
        const Vec2 at = middle + Vec2{side * (large + small + 12) / 2, 0};
        const Vec2 half = side == 0 ? Vec2{large / 2, shelf / 2} : Vec2{small / 2, shelf / 2 - 22};
        const Rect card{at.x - half.x, at.y - half.y, at.x + half.x, at.y + half.y};
        // Takes alpha instead of plates, so these cards stay as solid as the pictures on them.
        draw_plate(card, alpha, side == 0 ? make_colour_rgb(235, 240, 255) : Color{0x909090});
        draw_ware(ware, at, {2 * half.x - 20, 2 * half.y - 20}, alpha);
        if (side == 0) draw_rim(card.grown(2), alpha, ware.rim);
    }
}

void MenuCard::draw_name(std::string_view words) {
    const Rect row = next_row(name);
    write({(row.left + row.right) / 2, (row.top + row.bottom) / 2}, words,
          {.side = HAlign::centre, .widest = row.right - row.left, .font = fnt::font_talk, .alpha = alpha});
}

void MenuCard::draw_facts(std::span<const Fact> known) {
    const Rect row = next_row(facts);
    // Equal columns, however long the words are; widest keeps each text within its own.
    const double column = (row.right - row.left) / static_cast<double>(known.size());
    double x = row.left + column / 2;
    for (const Fact& one : known) {
        write({x, row.top + 15}, one.value, {.side = HAlign::centre, .widest = column - 12, .alpha = alpha});
        write({x, row.bottom - 12}, one.name,
              {.colour = plain, .side = HAlign::centre, .size = 0.85, .widest = column - 12, .alpha = alpha});
        x += column;
    }
}

void MenuCard::draw_facts(std::string_view words) {
    const Rect row = next_row(facts);
    write({(row.left + row.right) / 2, (row.top + row.bottom) / 2}, words,
          {.colour = plain, .side = HAlign::centre, .widest = row.right - row.left, .alpha = alpha});
}

// A column for each thing to pay with. What is short stands on red.
void MenuCard::draw_price(std::span<const Price> prices, std::string_view note) {
    constexpr double labels = 72;
    // The row is taken even if there are no prices, so what follows stays in its place.
    const Rect row = next_row(price);
    if (prices.empty()) return;
    const double cost_y = row.top + 21, has_y = row.bottom - 19;
    draw_plate(row, 0.8 * plates, plate_niche);
    const Letters label{.colour = plain, .widest = labels - 12, .alpha = alpha};
    if (std::ranges::any_of(prices, &Price::cost)) write({row.left + 10, cost_y}, "Cost", label);
    write({row.left + 10, has_y}, "Have", label);
    const double column =
        (row.right - row.left - labels - 4) / std::max<double>(4, static_cast<double>(prices.size()));
    double x = row.left + labels;
    for (const Price& one : prices) {
        const bool enough = one.has >= one.cost;
        if (!enough) draw_plate({x - 2, row.top + 4, x + column - 4, row.top + 39}, alpha, too_little);
        // Without a cost the icon moves down to the stock, the only number that is then shown.
        draw_sprite_ext(one.icon, 0, x + 14, one.cost ? cost_y : has_y, 0.9, 0.9, one.upright, one.tint,
                        alpha);
        const Letters number{.size = 1.15, .widest = column - 34, .alpha = alpha};
        if (one.cost) write({x + 30, cost_y}, one.cost, number);
        Letters stock = number;
        stock.colour = enough ? c_aqua : too_little;
        write({x + 30, has_y}, one.has, stock);
        x += column;
    }
    if (!note.empty())
        write({row.right - 12, (row.top + row.bottom) / 2}, note,
              {.colour = c_yellow, .side = HAlign::right, .widest = row.right - 20 - x, .alpha = alpha});
}

void MenuCard::draw_cost(std::span<const Price> prices) {
    const Rect row = next_row(cost);
    const double y = (row.top + row.bottom) / 2;
    draw_plate(row, 0.8 * plates, plate_niche);
    const double column =
        (row.right - row.left - 8) / std::max<double>(4, static_cast<double>(prices.size()));
    double x = row.left + 6;
    for (const Price& one : prices) {
        if (one.has < one.cost)
            draw_plate({x - 1, row.top + 4, x + column - 3, row.bottom - 4}, alpha, too_little);
        draw_sprite_ext(one.icon, 0, x + 16, y, 0.9, 0.9, one.upright, one.tint, alpha);
        write({x + 34, y}, one.cost, {.size = 1.15, .widest = column - 38, .alpha = alpha});
        x += column;
    }
}

void MenuCard::draw_keys(std::string_view deed, std::string_view why_not, std::string_view more) {
    // Measured from the bottom of room, which next_row leaves alone, so the keys stay put whatever
    // rows were drawn. They reach 6 into the margin.
    const Rect row{room.left + 4, room.bottom - keys_row + 6, room.right - 4, room.bottom + 6};
    const KeyHint close{key_words(player, Control::unequip, "Close")},
        act = why_not.empty() ? KeyHint{key_words(player, Control::action, deed)}
                              : KeyHint{.words = std::string(why_not), .colour = reason};
    if (more.empty())
        ::draw_keys(row, {close, act}, alpha);
    else
        ::draw_keys(row, {close, {std::string(more)}, act}, alpha);
}
