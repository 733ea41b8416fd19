// Words that hang in the world for a while: what people say, what just happened.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "world/entity.h"

// How far words on the screen make way for panels, players and each other.
struct Aside {
    Vec2 by;
    bool known = false;   // from their first picture on
    bool silent = false;  // for good: something else had to be read
};

struct TextBox {
    std::string text;
    double x = 0, y = 0;
    bool fromEye = false;                   // they count from the middle of the picture, which it stays in
    Color top = c_white, bottom = c_white;  // colours of the letters, from their top to their bottom
    double alpha = 1;
    double shake = 0, scaleShake = 0;
    double time = 80;                         // until it fades
    Ref<GameObject> follow;                   // keeps over this one
    double driftSpeedX = 0, driftSpeedY = 0;  // in pixels a step
    double scale = 0.5;
    double yOffset = 0;
    bool slowed = true;  // stays longer in slow motion
    bool warns = false;
    bool chat = false;  // talk and names: nobody reads them while somebody is warned
    int panel = -1;  // of which player it stands over, and not over the world, where it could hide somebody
    bool marks = false;  // whom it follows, with corners: a key would take that, not what stands beside it

    double driftX = 0, driftY = 0;
    Aside aside;
    int number = 0;  // names this text for good
};

struct TextBoxes {
    std::vector<TextBox> stext;
    int latest = 0;
    double undrawn = 0;  // steps since the last picture

    void step(double gs);
};

TextBoxes& text_boxes();

// Gives the number of the new text. `replaces` ends an older one at once: a speaker keeps the number of what
// it said and hands it back here with the next words.
int show_text(TextBox text, int replaces = 0);
// Of a danger that comes if he goes on, in place of what he was warned of before. White is for all, else it
// has the colour of who has to read it.
int show_warning(const GameObject& whom, std::string words, Color top, double time = 150);
std::string after_colon(std::string_view words);  // "Buy it" goes on as ": buy it", nothing as nothing
void end_text(int number);
bool is_shown(int number);
bool keep_text(int number);  // for one more step; false if it has ended
