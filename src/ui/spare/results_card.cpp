#include "ui/spare/results_card.h"

#include "effects/camera.h"
#include "effects/look.h"
#include "engine/draw.h"
#include "fonts.h"
#include "players/profiles.h"
#include "vehicles/paint.h"

namespace {
constexpr EnumTable<Stat, const char*> deeds{
    {"Cars Destroyed", "Cars Stolen", "Civilians Wasted", "Goverments Wasted", "Syndicates Wasted",
     "Visitos Wasted", "People Ran Over", "Max Wanted", "Max Wanted Time", "Structures Razed",
     "Pearls Shattered", "Crystals Shattered", "Trees Fallen", "Rocks Smashed"}};
}

void objResultsCards::create() {
    depth = -9999;
    set_alarm(0, 1);
}

void objResultsCards::on_alarm(int) {
    const ShipSetup& ship = profile_of(player).profShip;
    col1 = get_custom_col(ship.chassiCol[0]);
    col2 = get_custom_col(ship.chassiCol[1]);
    ready = true;
}

// Its width swings a little.
void objResultsCards::step() {
    image_xscale = 1 + 0.03 * look().sinn[5];
    if (const objCamera* eye = camera()) x = eye->x, y = eye->y;
}

void objResultsCards::paint() {
    constexpr double w = cardWidth, h = cardHeight;
    cardsurf = Surface(cardWidth, cardHeight);
    surface_set_target(cardsurf);
    draw_clear_alpha(c_black, 0);
    draw_rectangle_colour(0, 0, w, h, col1, col1, col2, col2, false);
    draw_set_colour(c_black);
    for (const double side : {0.95, 0.05}) draw_arrow(0.5 * w, 0.08 * h, side * w, 0.08 * h, 38);
    draw_set_font(fnt::font_main);
    draw_set_valign(VAlign::middle);
    draw_set_halign(HAlign::centre);
    draw_text(0.5 * w, 0.05 * h, "RESULTS");

    constexpr double size = 0.75;
    double row = 0.15 * h;
    for (std::size_t i = 0; i < deeds.count; ++i) {
        const auto deed = static_cast<Stat>(i);
        draw_set_halign(HAlign::left);
        draw_set_colour(c_black);
        draw_text_transformed(0.05 * w, row, std::string(deeds[deed]) + ": ", size, size, 0);
        draw_set_halign(HAlign::right);
        draw_set_colour(c_white);
        draw_text_transformed(0.95 * w, row, string(profile_of(player).profStat[deed]), size, size, 0);
        row += string_height("A") * size;
    }
    draw_set_halign(HAlign::left);
    draw_set_valign(VAlign::top);
    surface_reset_target();
}

void objResultsCards::draw_gui() {
    if (!ready) return;
    draw_set_alpha(1);
    if (!surface_exists(cardsurf)) paint();
    const double half = cardWidth / 2.0 * image_xscale, top = cardY - cardHeight;
    draw_surface_ext(cardsurf, cardX - half, top, image_xscale, 1, 0, c_white, 1);
    constexpr double frame = 32, corner = frame / 2;
    draw_set_colour(col1);
    draw_set_alpha(0.6);
    for (const double side : {cardX - half, cardX + half})
        draw_line_width(side, cardY - corner, side, top + corner, frame);
    for (const double edge : {cardY, top})
        draw_line_width(cardX - half - corner, edge, cardX + half + corner, edge, frame);
    draw_set_alpha(1);
    draw_set_colour(c_white);
}
