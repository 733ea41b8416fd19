// A column of words to choose from: what stands there, and what each row does.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/instance.h"
#include "ui/menu_input.h"

struct MenuRow {
    std::string words;
    std::function<void()> act;   // none: it cannot be chosen yet
    std::string note = {};       // what it is, or why it can't be chosen
    const char* ends = nullptr;  // what it ends for all who play: so it has to be pressed twice
};

// Where the rows of a menu stand: centred, one below the other.
struct MenuColumn {
    double size;  // of their words
    double x, first, last, row;
    MenuColumn(Vec2 middle, std::size_t rows, double size,
               double apart = 0);  // or as far apart as larger words
    double y(int item) const { return first + row * item; }
    Rect page(double widest) const;  // the plate under all of them, for words of this width
};
// The bright plate under the chosen row. Among several players it shows whose choice it is.
void draw_chosen_plate(const Rect& page, const MenuColumn& column, int chosen, double alpha, int leads = -1);

class objMenu : public Instance {
public:
    virtual std::vector<MenuRow> rows() = 0;  // from top to bottom, as they read now
    virtual bool listens() const = 0;         // not while it comes or goes
    int chosen() const { return sel; }
    bool asks_again() const { return asked; }

protected:
    void move();  // by the keys and gamepads of this step
    void choose(int row);
    Rect draw_rows(Vec2 middle, double alpha, Color plain = c_white);  // gives their plate

    int sel = 0;
    MenuInput input;

private:
    bool asked = false;  // the chosen row was pressed once
};
