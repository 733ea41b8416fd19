// A column of words to choose from: what stands there, and what each row does.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/instance.h"
#include "ui/menu_input.h"

struct MenuRow {
    std::string words;
    std::function<void()> act;  // none: it cannot be chosen yet
};

class objMenu : public Instance {
public:
    virtual std::vector<MenuRow> rows() = 0;  // from top to bottom, as they read now
    virtual bool listens() const = 0;         // not while it comes or goes
    int chosen() const { return sel; }

protected:
    void move();  // by the keys and gamepads of this step
    void choose(int row);

    int sel = 0;
    MenuInput input;
};
