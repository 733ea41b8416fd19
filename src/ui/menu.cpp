#include "ui/menu.h"

#include <algorithm>

void objMenu::move() {
    sel = std::clamp(sel + input.down - input.up, 0, static_cast<int>(rows().size()) - 1);
}

void objMenu::choose(int row) {
    if (const MenuRow chosen = rows()[static_cast<std::size_t>(row)]; chosen.act) chosen.act();
}
