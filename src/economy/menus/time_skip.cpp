#include "economy/menus/time_skip.h"

#include <algorithm>

#include "effects/lettering.h"
#include "engine/draw.h"
#include "engine/view.h"
#include "people/player_people.h"
#include "vehicles/car.h"
#include "vehicles/crew.h"
#include "world/day_clock.h"
#include "world/game_speed.h"
#include "world/players.h"

void objFadeTimeOfDay::step() {
    for (int slot = 0; slot < players().count; ++slot) hold_player(slot);
    game_speed().hold(0.02, 2);  // nobody dies in the dark because a friend sleeps
    arrowdir += 8;
    constexpr double fading = 0.05;
    if (!shifted) {
        if (lt(alpha, 1)) {
            alpha += fading;
        } else {
            shifted = true;
            pass_hours();
        }
    } else if (chill > 0) {
        --chill;
    } else if (gt(alpha, 0)) {
        alpha -= fading;
    } else {
        constexpr double a_minute = 3600;
        if (players().count > 1) day_clock().awake = a_minute;
        instance_destroy(*this);
    }
}

// Also who sits in a car.
static void heal(int slot) {
    const auto make_well = [](auto* one) {
        if (one) one->hp = one->maxHp;
    };
    const auto [record, rider] = aboard(slot);
    make_well(as<objHuman>(get(players()[slot].obj)));
    make_well(record);
    make_well(rider);
}

void objFadeTimeOfDay::pass_hours() {
    tod_set((day_clock()._hour + 6) % 24);
    for (Player& player : players())  // the syndicate has looked for them in vain
        if (GameObject* body = get(player.obj)) body->acting().syndiEnemy = 0;
    for (int slot = 0; slot < players().count; ++slot) heal(slot);
    for (objCarParent& car : instances<objCarParent>())
        if (car.active && !car.parked && !car.carries_players()) instance_destroy(car);
    if (const GameObject* host = get(players()[sleeper].obj)) bring_back_the_fallen(host->position());
}

void objFadeTimeOfDay::draw_gui() {
    const Vec2 middle{gui_width / 2, gui_height / 2};
    draw_set_alpha(alpha);
    draw_set_colour(c_black);
    draw_rectangle(0, 0, gui_width, gui_height, false);
    const auto disc = [middle](double radius, Color colour) {
        draw_set_colour(colour);
        draw_circle(middle.x, middle.y, radius, false);
    };
    disc(78, make_colour_rgb(84, 92, 110));
    disc(70, make_colour_rgb(24, 27, 34));
    disc(64, Color{0xC0C0C0});
    draw_set_colour(Color{0x404040});
    for (int hour = 0; hour < 12; ++hour) {
        const Vec2 from = middle + polar(hour % 3 ? 56 : 50, hour * 30), to = middle + polar(60, hour * 30);
        draw_line_width(from.x, from.y, to.x, to.y, hour % 3 ? 2 : 4);
    }
    const auto hand = [middle](double length, double direction) {
        const Vec2 tip = middle + polar(length, direction);
        draw_line_width(middle.x, middle.y, tip.x, tip.y, 4);
        draw_arrow(middle.x, middle.y, tip.x, tip.y, 16);
    };
    hand(48, arrowdir);
    hand(24, arrowdir * 0.5);
    if (players().count > 1)  // the others wonder why it is dark
        write(middle + Vec2{0, 120}, player_name(sleeper) + " sleeps",
              {.colour = player_colour(sleeper), .side = HAlign::centre, .size = 1.3, .alpha = alpha});
    draw_set_alpha(1);
}
