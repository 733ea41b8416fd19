// The developers' keys and mouse tools. They work for everybody whenever a game runs; those that would spoil
// what players have need the debug panel (F2) to be open. What is placed comes to the mouse.
#include "combat/bullets.h"
#include "economy/cash_reward.h"
#include "economy/item_box.h"
#include "effects/spin_floor.h"
#include "effects/wipes.h"
#include "engine/game_loop.h"
#include "engine/input.h"
#include "engine/room.h"
#include "engine/view.h"
#include "game/controller.h"
#include "people/items.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "players/hud.h"
#include "players/hud_effects.h"
#include "ui/debug_panel.h"
#include "vehicles/boat.h"
#include "vehicles/car.h"
#include "vehicles/wreck.h"
#include "world/developer_keys.h"
#include "world/rooms.h"

namespace {

void toggle(bool& value) { value = !value; }

void toggle_wind(Weather& weather) {
    if (!weather.wind) {
        weather.windDir = random(360);
        weather.windSpd = irandom(4) + 6;
    }
    toggle(weather.wind);
}

void toggle_people(bool& act) {
    toggle(act);
    for (objFadeEfTextHud& last : instances<objFadeEfTextHud>()) instance_destroy(last);
    auto& notice = instance_create<objFadeEfTextHud>(gui_width * 0.5, gui_height * 0.5);
    notice.text = act ? "HUMAN AI ON" : "HUMAN AI OFF";
    notice.start = 50;
    notice.hs = 2;
}

void shoot_anywhere(Vec2 from) {
    const double way = random(360);
    const Vec2 muzzle = from + polar(1, way), speed = polar(30, way);
    auto& bullet = instance_create<objEBullet>(muzzle.x, muzzle.y);
    bullet.hs = speed.x;
    bullet.vs = speed.y;
    bullet.image_angle = way;
    bullet.image_blend = c_yellow;
    bullet.image_xscale = 3;
    bullet.dmg = 5;
    bullet.team = Team::developers;
}

}  // namespace

void objMain::key_press(int key) {
    GameFlow& flow = parts.flow;
    if (flow.watched) return;
    DebugSwitches& debug = parts.debug;
    switch (key) {
        case key_of(Tool::controls):
            debug.ask_for_controls(0);
            break;
        case key_of(Tool::panel):
            toggle(debug.showdebug);
            break;
        case key_of(Tool::spawnList):
            debug.showspawn = (debug.showspawn + 1) % 4;
            break;
        case key_of(Tool::outlines):
            step_through(parts.look.outlM, {0, 0.1, 0.2, 0.3, 0.4, 0.5, 0.8});
            break;
        case key_of(Tool::rain):
            toggle(parts.weather.rain);
            break;
        case key_of(Tool::wind):
            toggle_wind(parts.weather);
            break;
        case key_of(Tool::people):
            toggle_people(debug.aiHumans);
            break;
        case key_of(Tool::freeZoom):
            randomize();
            break;
        case key_of(Tool::overlay):
            toggle(debug.debugoverlay);
            show_debug_overlay(debug.debugoverlay);
            break;
        case key_of(Tool::forgive):  // everybody is forgiven
            for (WantedEntry& entry : parts.wanted.wanted) entry.timer = 0;
            break;
        case vk::tab:
            if (!debug.showdebug) break;
            wanted_add(get(players()[0].obj), 30, 30);
            for (objBoat& boat : instances<objBoat>())  // to whoever touched them last
                if (objHuman* person = as<objHuman>(get(boat.io))) boat.seat_taken(*person);
            break;
        case vk::backspace:  // a new game, with the space bar for two
            if (!debug.showdebug) break;
            if (keyboard_check(vk::space)) players().count = 2;
            room_goto(rooms.game);
            break;
        case key_of(Tool::emptyPoliceCars):  // the crews of police cars get out; they will come back to them
            if (keyboard_check(vk::control)) break;
            for (objCarPopo& car : instances<objCarPopo>()) ai_eject_all(car, true);
            break;
        case key_of(Tool::shop): {
            HudMenu& menu = parts.hud[0].hudMenuG;
            if (menu == HudMenu::build)
                menu = HudMenu::weaponStore;
            else if (menu == HudMenu::weaponStore)
                menu = HudMenu::build;
            break;
        }
        case key_of(Tool::saveAndReturn):
            if (flow.gameMode == GameMode::world && flow.ready && flow.spawned && !flow.allDead && !wiping())
                flow.save = true;
            break;
    }
}

void objMain::key_held(int key) {
    if (key != key_of(Tool::farmer) || parts.flow.watched) return;
    if (parts.flow.gameMode == GameMode::base && !parts.debug.showdebug) return;  // T raises platforms there
    auto& farmer = instance_create<objCivilian>(mouse_x(), mouse_y());
    human_extract(farmer, new_human(human_civi_farm));
    farmer.aiState = AiState::idle;
}

void objMain::mouse_press(int button) {
    if (parts.flow.watched) return;
    if (button == mb_left) click_debug_panel();
    if (button == mb_left && keyboard_check(vk::alt)) {
        put_manned_vehicle(car_ambu, {mouse_x(), mouse_y()}, 0, nullptr);
    }
    if (button == mb_right && keyboard_check(vk::control))
        instance_create<objSprayCash>(mouse_x(), mouse_y()).hs = 32;
    if (button == mb_right && keyboard_check(vk::alt)) {
        auto& box = instance_create<objItemBox>(mouse_x(), mouse_y());
        for (int left = choose(1, 2); left > 0; --left)
            box.item.push_back(static_cast<ItemId>(1 + irandom(static_cast<int>(ItemId::count) - 2)));
    }
    if (button == mb_middle && keyboard_check(vk::control)) {
        auto& disc = instance_create<objSpinFloor>(mouse_x(), mouse_y());
        disc.image_xscale = disc.image_yscale = 5;
    }
}

void objMain::mouse_held(int button) {
    if (parts.flow.watched) return;
    if (button == mb_right && keyboard_check(key_of(Tool::shots)))
        for (int i = 0; i < 3; ++i) shoot_anywhere({mouse_x(), mouse_y()});
    if (button == mb_right && keyboard_check(key_of(Tool::emptyPoliceCars)) &&
        !collision_circle<objCarWreck>(mouse_x(), mouse_y(), 64)) {
        const VehicleKind& kind = *car_kinds()[static_cast<std::size_t>(irandom(9))];
        put_vehicle(kind, {mouse_x(), mouse_y()}, random(360)).set_alarm(objVehiclePar::explode_now, 2);
    }
    if (button == mb_middle && !keyboard_check(vk::control)) {
        for (const Player& player : players()) {
            GameObject* body = get(player.obj);
            if (!body) continue;
            body->x = mouse_x();
            body->y = mouse_y();
        }
    }
}
