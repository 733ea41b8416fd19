/*
 * Keeps a list of floating texts that are known by their numbers. show_text adds one; step moves
 * it, counts its time down, fades it and removes it, unless end_text does so earlier.
 */
#include "effects/text_boxes.h"

#include <algorithm>
#include <cctype>

#include "world/game_speed.h"

namespace {

void keep_over_followed(TextBox& box) {
    if (const GameObject* followed = get(box.follow)) {
        box.x = followed->x;
        box.y = followed->y;
    }
}

}  // namespace

std::string after_colon(std::string_view words) {
    if (words.empty()) return "";
    return ": " + std::string(1, static_cast<char>(std::tolower(words[0]))) + std::string(words.substr(1));
}

void TextBoxes::step(double gs) {
    undrawn += game_speed().gsDef;
    for (TextBox& box : stext) {
        box.driftX += box.driftSpeedX * gs;
        box.driftY += box.driftSpeedY * gs;
        keep_over_followed(box);
        const double pace = box.slowed ? gs : game_speed().gsDef;
        box.time -= pace;
        // At a pace of 1, a full alpha is gone ten steps after the time ran out.
        if (le(box.time, 0)) box.alpha -= 0.1 * pace;
    }
    std::erase_if(stext, [](const TextBox& box) { return le(box.alpha, 0); });
}

void end_text(int number) {
    std::erase_if(text_boxes().stext, [number](const TextBox& box) { return box.number == number; });
}

bool is_shown(int number) {
    return std::ranges::find(text_boxes().stext, number, &TextBox::number) != text_boxes().stext.end();
}

bool keep_text(int number) {
    for (TextBox& box : text_boxes().stext) {
        if (box.number != number) continue;
        // The next step takes its pace off before it looks: at a pace of 1, a time of 1 would
        // already begin to fade.
        box.time = std::max(box.time, 2.0);
        box.alpha = 1;
        return true;
    }
    return false;
}

int show_text(TextBox text, int replaces) {
    TextBoxes& all = text_boxes();
    // Numbers given out here begin at 1, so the default 0 ends nothing.
    end_text(replaces);
    text.number = ++all.latest;
    // Sets the place now, so that it is right even before the next step.
    keep_over_followed(text);
    all.stext.push_back(std::move(text));
    return all.latest;
}

int show_warning(const GameObject& whom, std::string words, Color top, double time) {
    // Stays 0 if he has no warning yet.
    int before = 0;
    for (const TextBox& box : text_boxes().stext)
        if (box.warns && get(box.follow) == &whom) before = box.number;
    return show_text({.text = std::move(words),
                      .top = top,
                      .bottom = c_red,
                      .shake = 2,
                      .time = time,
                      .follow = whom,
                      .yOffset = -64,
                      .warns = true},
                     before);
}
