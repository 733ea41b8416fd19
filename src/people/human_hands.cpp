#include "combat/firing.h"
#include "effects/look.h"
#include "effects/text_boxes.h"
#include "people/human.h"
#include "people/human_weapons.h"
#include "people/items.h"
#include "players/controls.h"
#include "players/hud.h"
#include "sounds/people.h"
#include "world/players.h"
#include "world/sfx.h"

void objHuman::handle_weapon() {
    reeling.count(gs);
    hmove *= canMove;
    vmove *= canMove;
    if (reload.holds(gs)) reload_on();
    if (wepSwap != Swap::none) swap_on();
    if (gren.swing.holds(gs)) chassiDir += 4 * gs;
    wepInd = std::max(0.0, wepInd - gs);
    wepCool.count(gs);
}

// The hands work on the weapon in front of the chest. At the end the magazine is filled from the pockets.
void objHuman::reload_on() {
    const double slow = std::abs(look().sinn[5]), quick = std::abs(look().sinn[12]);
    wepDraSpr = hwep(wep).pickup;
    wepDisM = 1.8 - 0.4 * slow;
    wepDirBend = 48 * quick - 48 * slow;
    chassiDir += 3 * quick * gs;
    headDir += (8 - 4 * quick) * gs;

    if (reload.running()) return;
    audio_stop_sound(rldSnd);
    sfx_play(x, y, firing(wep).cockSound, 1, 0.9 + random(0.2), {250, 1000});
    const int rounds = std::min(hwep(wep).magazine - std::max(ammo, 0), backup);
    ammo += rounds;
    backup -= rounds;
}

// Its name, or the key that loads it. What others hold is theirs.
static void tell_of_drawn_weapon(objHuman& person) {
    if (person.by_ai()) return;
    const std::string name(hwep(person.wep).name);
    if (person.ammo <= 0 && (person.backup > 0 || find_item(person, ItemId::ammunition) >= 0))
        return person.show_hint(control_name(person.player, Control::reload) + " - Load " + name, 150,
                                c_yellow);
    show_text({.text = name,
               .x = person.x,
               .y = person.y,
               .bottom = c_yellow,
               .alpha = 0.4,
               .shake = 1,
               .time = 30,
               .driftSpeedY = 0.1,
               .scale = 0.4,
               .yOffset = 64,  // below him: he may shoot at once
               .chat = true});
}

// The weapon goes down to the hip. What comes up again is the other one, or nothing.
void objHuman::swap_on() {
    wepDirBendReset = false;
    wepDraSpr = hwep(wep).pickup;
    wepDisM = 1.3 - 0.4 * std::abs(look().sinn[5]);
    if (wepSwap == Swap::lowering) {
        if (lt(wepDirBend, 90)) {
            wepDirBend += 11 * gs;
            chassiDir += 8 * gs;
            return;
        }
        if (wepSwapTo) {
            hum_swap(*this, *wepSwapTo);
            wepDraSpr = hwep(wep).pickup;
            wepSwap = Swap::raising;
            sfx_play(x, y, snd::weapon_draw, 1, 0.8 + random(0.4));
        } else {
            wepEquip = false;
            wepSwap = Swap::none;
        }
    } else {
        if (gt(wepDirBend, 0)) {
            wepDirBend -= 11 * gs;
            chassiDir -= 8 * gs;
            return;
        }
        sfx_play(x, y, firing(wep).cockSound, 1, 0.9 + random(0.2), {250, 1000});
        wepSwap = Swap::none;
        wepEquip = true;
        justSwapped = 8;
        wepDirBend = 0;
        tell_of_drawn_weapon(*this);
    }
    hud().refresh();
}

void objHuman::draw_weapon() {
    wepSwap = Swap::raising;
    wepDirBend = 90;
    sfx_play(x, y, snd::weapon_draw, 1, 0.8 + random(0.4));
}

void objHuman::show_hint(std::string words, double time, Color bottom) {
    hint = show_text({.text = std::move(words),
                      .top = words_for(player),
                      .bottom = bottom,
                      .time = time,
                      .follow = *this,
                      .yOffset = 64},
                     hint);
}

void objHuman::tell_of_other_weapon() {
    show_hint(control_name(player, Control::swap) + " - Draw " + std::string(hwep(wep2).name), 150, c_yellow);
}

// Gives up a reload.
void objHuman::lower_weapon(std::optional<int> then) {
    wepSwap = Swap::lowering;
    wepSwapTo = then;
    stop_reload();
}

void objHuman::stop_reload() {
    reload = 0;
    audio_stop_sound(rldSnd);
}

void objHuman::put_weapon_away() {
    lower_weapon({});
    sfx_play(x, y, snd::weapon_holster, 0.8, 0.8 + random(0.4));
}

void hum_swap_start(objHuman& person, int slot) {
    if (person.wepSwap != objHuman::Swap::none) return;
    end_text(person.hint);
    if (person.wepEquip) return person.lower_weapon(slot);
    person.stop_reload();
    if (person.wep2 != Weapon::none) hum_swap(person, slot);
    person.draw_weapon();
}

void hum_swap(objHuman& person, int slot) {
    if (person.reload.running() || person.curWep == slot) return;
    person.curWep = slot;
    std::swap(person.wep, person.wep2);
    std::swap(person.ammo, person.ammo2);
    std::swap(person.backup, person.backup2);
    person.equip();
}
