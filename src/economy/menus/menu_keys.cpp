#include "economy/menus/menu_keys.h"

#include <algorithm>

#include "sounds/ui.h"
#include "world/sfx.h"

void play_menu_sound(SoundId sound) { sfx_play_general(sound, 1, 0.9 + random(0.3)); }

void select(int& selected, int count, int player, Control back, Control on) {
    const int way = menu_way(player, back, on);
    if (way == 0) return;
    play_menu_sound(snd::ui_move);
    const int next = std::clamp(selected + way, 0, count - 1);
    if (next == selected) return;
    selected = next;
    take_press(player, way > 0 ? on : back);
}
