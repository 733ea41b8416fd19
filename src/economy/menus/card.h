// How the players' menus look. Each lies on a card of its own: what is chosen stands there large, with what
// it costs above what the player has, and below it the keys that matter now.
#pragma once

#include <initializer_list>
#include <span>
#include <string>

#include "effects/lettering.h"
#include "players/controls.h"
#include "players/resources.h"

// What one can choose, as a picture in its niche.
struct Ware {
    SpriteId picture;
    double frame = 0;
    Color tint = c_white;
    bool locked = false;  // yet
    bool too_dear = false;
    Color rim = c_aqua;  // when it is chosen
};
// As large as there is room, by its middle.
void draw_ware(const Ware& ware, Vec2 middle, Vec2 room, double alpha);

struct Price {
    SpriteId icon;
    Color tint = c_white;
    double upright = 90;           // the angle at which the icon stands so
    int cost = 0, has = 0;         // no cost: it can't be bought
    std::string_view source = {};  // where one gets more
};
std::string_view tell_what_is_short(std::span<const Price> prices);  // where one gets that, or nothing
Price price_in(Resource resource, int cost, int player);

// What one should know of a thing, in a word and a number.
struct Fact {
    std::string_view name;
    std::string value;
};

// What a key does: "E - Buy". Pale while it would do nothing, or in its place the reason.
struct KeyHint {
    std::string words;
    bool works = true;
    Color colour = c_white;
};
std::string key_words(int player, Control control, std::string_view deed);
void draw_keys(const Rect& row, std::initializer_list<KeyHint> keys, double alpha);

// The card on a player's panel, or above it, as wide, while the panel is to be read. It is filled row by row,
// from above.
class MenuCard {
public:
    static constexpr double width = 432;
    static constexpr double head = 96, shelf = 132, name = 44, facts = 52, price = 76,
                            cost = 44;  // heights of rows
    static constexpr double grid(int rows) { return rows * (cell + gap) - gap; }
    MenuCard(Vec2 panel, int player, std::initializer_list<double> rows);  // by the panel's middle

    void draw_head(const Ware& chosen, std::string_view name, std::string_view text = {},
                   Color colour = c_white);
    void draw_grid(int columns, std::span<const Ware> wares, int chosen);  // the first row lowest
    void draw_shelf(std::span<const Ware> wares, int chosen);  // it passes by, the chosen one in the middle
    void draw_name(std::string_view name);
    void draw_facts(std::span<const Fact> facts);
    void draw_facts(std::string_view words);
    void draw_price(std::span<const Price> prices, std::string_view note = {});
    void draw_cost(std::span<const Price> prices);  // alone: the panel below shows what there is
    void draw_keys(std::string_view deed, std::string_view why_not = {}, std::string_view more = {});

private:
    static constexpr double cell = 60, gap = 4;
    Rect next_row(double height);

    int player;
    double alpha, plates;  // these let through who is below
    Rect room;             // that is left
};
