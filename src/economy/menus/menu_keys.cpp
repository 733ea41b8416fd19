#include "economy/menus/menu_keys.h"

#include <algorithm>

#include "engine/input.h"
#include "people/human.h"
#include "sounds/ui.h"
#include "world/players.h"
#include "world/sfx.h"

void play_menu_sound(SoundId sound) { sfx_play_general(sound, 1, 0.9 + random(0.3)); }

static int push_towards(int pad, Control way) {
    if (way == Control::right) return gamepad_stick_pushed(pad, gp::axislh);
    if (way == Control::down) return gamepad_stick_pushed(pad, gp::axislv);
    return way == Control::up ? -gamepad_stick_pushed(pad, gp::axislv) : 0;
}

// Who plays alone has the arrow keys as well.
static bool is_pressed(int player, Control way) {
    const int arrow = control_key(1, way);
    return control_pressed(player, way) || (players().count == 1 && keyboard_check_pressed(arrow));
}

int menu_way(int player, Control back, Control on) {
    const int pressed = is_pressed(player, on) - is_pressed(player, back);
    return std::clamp(pressed + push_towards(players()[player].pad, on), -1, 1);
}

void select(int& selected, int count, int player, Control back, Control on) {
    const int way = menu_way(player, back, on);
    if (way == 0) return;
    play_menu_sound(snd::ui_move);
    int next = selected + way;
    if (on == Control::right) next = (next + count) % count;
    if (next < 0 || next >= count || next == selected) return;
    selected = next;
    take_press(player, way > 0 ? on : back);
}

bool has_chosen(const GameObject& customer) {
    const bool pressed = take_press(customer.player, Control::action);
    const objHuman* person = as<objHuman>(&customer);
    if (!person || person->visit.service == objHuman::Visit::Service::none) return pressed;
    constexpr double sees_the_menu = 20;
    const objHuman::Visit& visit = person->visit;
    const bool walks_in = point_distance(person->position(), visit.inside) >= 16;
    const double since = objHuman::Visit{}.patience.steps() - visit.patience.steps();
    return pressed && !(walks_in && since < sees_the_menu);
}
