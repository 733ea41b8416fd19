#include <utility>

#include "combat/firing.h"
#include "economy/construction/placement.h"
#include "effects/text_boxes.h"
#include "people/aim.h"
#include "people/human.h"
#include "people/human_weapons.h"
#include "people/items.h"
#include "players/action_probe.h"
#include "players/controls.h"
#include "players/hud.h"
#include "players/profiles.h"
#include "sounds/ui.h"
#include "vehicles/crew.h"
#include "world/game_speed.h"
#include "world/grid.h"
#include "world/sfx.h"

void objHuman::follow_controls() {
    const double look_ahead = wepEquip ? hwep(wep).lookAhead : 16;
    cam.lookAhead += (look_ahead - cam.lookAhead) * eased(0.1, gs);
    looksAhead = (wep == Weapon::none || !wepEquip) && !gren.swing.running();
    if (!looksAhead && !has_mouse(player) && meant_by(*this)) aimStays = aim_stays;  // in a fight
    control_step(*this, !seated());  // on a seat the menus are the vehicle's

    const PlayerHud& panel = hud()[player];
    const bool menu_open = panel.hudMenuG != HudMenu::none;
    if (!menu_open) {  // the same keys work the menus
        choose_item();
        if (control_pressed(player, Control::action)) {
            actionHoldTmr = 30;
            pressedFor = prompt.shown();
        }
        if (control_released(player, Control::action) || actsOnLanding) hum_action();
        actsOnLanding = false;
        if (!seated()) show_prompt();
    }

    // On a gamepad a click starts running, standing still ends it.
    if (control_key_held(player, Control::run)) hum_run();
    if (players()[player].device == Device::gamepad && control_pressed(player, Control::run))
        runToggle = !runToggle;
    if (hmove == 0 && vmove == 0) runToggle = false;
    if (runToggle) hum_run();

    if (!menu_open && control_pressed(player, Control::boost)) vault_fence();
    if (control_held(player, Control::boost)) {
        if (!swim)
            jumpOverReady = true;
        else if (world_grid().look(onW, onH).water)
            cover.take();
    }
    if (!gren.swing.running() && canAim) use_hands();
    lock_on();
    // On a gamepad the button that dives is the one that throws.
    const bool dives =
        swim && (control_held(player, Control::boost) || control_released(player, Control::boost));
    if (!menu_open && canAim && !dives) {
        const ItemId chosen = item[static_cast<std::size_t>(itemCur)].id;
        if (control_held(player, Control::skill)) use_item(*this, chosen, ItemUse::held);
        if (control_pressed(player, Control::skill)) use_item(*this, chosen, ItemUse::pressed);
        if (control_released(player, Control::skill)) use_item(*this, chosen, ItemUse::released);
        if (control_pressed(player, Control::skill) && !item_kind(chosen).use)
            show_hint(control_name(player, Control::itemRight) + " - Other item", 60);
    }
    if (canMove && visit.service == Visit::Service::none) player_human_step();
}

// To the next slot that holds something, round and round. Who was about to throw thinks better of it.
void objHuman::choose_item() {
    const int way = control_pressed(player, Control::itemRight) - control_pressed(player, Control::itemLeft);
    const int first_empty = find_item(*this, ItemId::none), full = first_empty < 0 ? maxItems : first_empty;
    if (way == 0 || full == 0) return;
    itemCur = itemCur < full ? (itemCur + way + full) % full : way > 0 ? 0 : full - 1;
    take_control(player, Control::skill);
    gren.strength = 0;
    hud().refresh();
    const Item& chosen = item_kind(item[static_cast<std::size_t>(itemCur)].id);
    show_hint((chosen.use ? control_name(player, Control::skill) + " - " : "") + std::string(chosen.name),
              60);
    sfx_play_general(snd::item_switch, 1, 0.9 + random(0.3));
}

void objHuman::use_hands() {
    const PlayerHud& panel = hud()[player];
    const bool menu_open = panel.hudMenuG != HudMenu::none;
    if (control_pressed(player, Control::reload) && !reload.running())
        wantsRounds = ammo < hwep(wep).magazine ? 30 : 0;
    if (wantsRounds.holds(gs) && hum_reload(*this)) wantsRounds = 0;
    // On a seat the button that puts the weapon away lets players with a gamepad off.
    const bool gets_off = seated() && players()[player].device == Device::gamepad;
    if (control_released(player, Control::swap) && (wep2 != Weapon::none || (gets_off && !wepEquip)))
        hum_swap_start(*this, 1 - curWep);

    const Trigger weppress = firing(wep).weppress;
    const bool held = control_held(player, Control::shoot1);
    if (menu_open)
        pulled = 0;
    else if (control_pressed(player, Control::shoot1))
        pulled = 30;
    else if (!held)
        pulled.count(gs);
    const bool fires = weppress == Trigger::released
                           ? control_released(player, Control::shoot1)
                           : pulled.running() || (weppress == Trigger::held && held);
    if ((pulled.running() || wantsRounds.running()) && !wepEquip && wep != Weapon::none &&
        wepSwap == Swap::none)
        draw_weapon();
    else if (fires && !menu_open && hum_shoot(*this))
        pulled = 0;
    const bool waits = held && weppress == Trigger::pressed && wepEquip && ammo > 0 && !menu_open;
    if (waits && !reload.running())
        keepsPressing.count(gs);
    else
        keepsPressing = pressesOnce;
    objConPar* placed = get(constructing);
    if (placed && panel.hudMenuG == HudMenu::build && weppress == Trigger::pressed &&
        take_press(player, Control::shoot1))
        placed->confirm();
    if (!gets_off) holster_or_drop();
}

// A tap puts the weapon away or draws it, holding the key lets it fall.
void objHuman::holster_or_drop() {
    if (wantsWeapon.running() && !wepEquip && wep != Weapon::none && wepSwap == Swap::none) draw_weapon();
    wantsWeapon = 0;
    if (control_pressed(player, Control::unequip)) unequipTmr = 20;
    if (control_held(player, Control::unequip) && unequipTmr.ends(gs)) {
        hwep_unequip(*this);
        take_control(player, Control::unequip);
    }
    if (!control_released(player, Control::unequip)) return;
    if (wepEquip)
        put_weapon_away();
    else if (wepSwap == Swap::none)
        draw_weapon();
}

// The aim stays on whom it has found until he lets go of the key. When that one is gone or hides, or nobody
// was there yet, it moves on by itself, but to nobody who does no harm. From such a one it goes to the first
// enemy. Who presses once too often after a fight means the enemy who has just fallen.
void objHuman::lock_on() {
    constexpr double calms_down = 240, runs_past = 20;
    inFight.count(gs);
    if (is_attacked(*this)) inFight = calms_down;
    const GameObject* aimed_at = get(lockOn);
    if (aimed_at && can_be_hit(*this, *aimed_at)) lockStays = runs_past;
    if (control_released(player, Control::shoot2) || !aimed_at || has_fallen(*aimed_at) ||
        !lockStays.holds(gs))
        lockOn = nullptr;
    const bool pressed = control_pressed(player, Control::shoot2);
    if (lockOn.empty() && (pressed || control_held(player, Control::shoot2)))
        lockOn = find_lock(*this, pressed && !inFight.running());
    if (objAllPar* locked = as<objAllPar>(get(lockOn)); locked && is_harmless(*this, *locked))
        if (objAllPar* enemy = find_lock(*this, false)) lockOn = enemy;
}

// ---- Single actions

void objHuman::hum_run() {
    if (reload.running() || gren.swing.running() || wepSwap != Swap::none || seated()) return;
    if (!by_ai() && swim && !skill_learned(player, Skill::swimPro)) return;
    run = true;
}

void objHuman::hum_action() {
    if (seated()) return;
    if (dragging.empty())
        act_around(*this, ActionKind::use).specificObj = std::exchange(pressedFor, nullptr);
    else if (!dragThisPress)
        dragging = nullptr;
    dragThisPress = false;
    actionHoldTmr = 0;
}

bool objHuman::reaches_for(const GameObject& thing) const {
    return !by_ai() && get(pressedFor) == &thing && control_held(player, Control::action);
}

void objHuman::show_prompt() {
    justOut.count(gs);
    const objPlayerAction::Answer answer =
        dragging.empty() ? answer_around(*this) : objPlayerAction::Answer{};
    prompt.show(player, Control::action, answer.by, answer.deed, gs);
}
