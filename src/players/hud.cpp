#include "players/hud.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "economy/event_trigger.h"
#include "effects/camera.h"
#include "effects/world_view.h"
#include "engine/audio.h"
#include "engine/draw.h"
#include "engine/input.h"
#include "engine/maths.h"
#include "engine/view.h"
#include "people/aim.h"
#include "people/wanted.h"
#include "players/controls.h"
#include "players/hud_effects.h"
#include "players/profiles.h"
#include "players/resources.h"
#include "sounds/ui.h"
#include "sprites/ui.h"
#include "world/game_flow.h"
#include "world/game_speed.h"
#include "world/objectives.h"

namespace {

void play_slide(SoundId sound) { audio_play_sound(sound, false, settings().sfx, 0.9 + random(0.2)); }

// One menu slides out before the next one slides in.
void slide_menu(PlayerHud& player) {
    const double step = 16 * game_speed().gsDef;
    if (player.hudMenu != player.hudMenuG) {
        if (player.hudMenuY == 0) play_slide(snd::ui_menu_close);
        player.hudMenuY = std::min(player.hudMenuY + step, PlayerHud::hudMenuHidden);
        if (player.hudMenuY == PlayerHud::hudMenuHidden) player.hudMenu = player.hudMenuG;
    } else if (player.hudMenu != HudMenu::none) {
        if (player.hudMenuY == PlayerHud::hudMenuHidden) play_slide(snd::ui_menu_open);
        player.hudMenuY = std::max(player.hudMenuY - step, 0.0);
    }
}

// The bar rises from the panel, red and fading.
void flash_health(const PlayerHud& player) {
    const double frames = sprite_get_number(player.hudSprHp());
    ef_fade<objFadeEfHudBarA>(
        player.middle(), player.hudSprHp(), c_red,
        {.frame = frames - frames * player.hudHpP, .alpha = 0.4, .speed = {0, -2}, .disSpd = 0.01});
}

}  // namespace

std::vector<Vec2> players_on_screen() {
    std::vector<Vec2> all;
    for (const Player& player : players())
        if (const GameObject* body = get(player.obj)) all.push_back(world_view().on_screen(body->position()));
    return all;
}

static Rect in_world(const Rect& place) {
    const Vec2 corner = world_view().below({place.left, place.top}),
               other = world_view().below({place.right, place.bottom});
    return {corner.x, corner.y, other.x, other.y};
}

// With what they fight for, and the goal of their quest.
static std::vector<Vec2> fighters_below(const Rect& place) {
    std::vector<Vec2> all = players_on_screen();
    all.push_back(world_view().on_screen(hud().goal));
    for (const auto* spots : {&objectives().totPearl, &objectives().totCrystal})
        for (const ObjectiveSpot& one : *spots)
            if (!one.done) all.push_back(world_view().on_screen({one.x, one.y}));
    std::erase_if(all, [&place](Vec2 at) { return !place.contains(at); });
    const Rect below = in_world(place);
    for (objAllPar& one :
         collision_rectangle_list<objAllPar>(below.left, below.top, below.right, below.bottom))
        if (is_in_fight(one)) all.push_back(world_view().on_screen(one.position()));
    return all;
}

bool hides_a_fighter(const Rect& place) { return !fighters_below(place).empty(); }

static bool map_hides_a_fighter() {
    constexpr double figure = 60, reach = minimap_radius + figure;  // with its ring
    return std::ranges::any_of(fighters_below(square_around(minimap_middle, reach)),
                               [](Vec2 one) { return point_distance(one, minimap_middle) < reach; });
}

static bool names_hide_a_player() {
    constexpr double figure = 30;
    const std::vector<Vec2> all = players_on_screen();
    return std::ranges::any_of(Hud::names_on_screen, [&all](const Rect& names) {
        return std::ranges::any_of(all, [&names](Vec2 at) { return names.grown(figure).contains(at); });
    });
}

void let_through(double& solid, bool hides, double least) {
    solid += ((hides ? least : 1) - solid) * eased(0.1, game_speed().gsDef);
}

// Also people, whatever drives, shops and their doors, and what one may pick up. Who fights is seen whole,
// with his gun.
void let_through(double& solid, const Rect& place, double least) {
    constexpr double arms = 30;
    bool hides = hides_a_fighter(place.grown(arms));
    const Rect below = in_world(place);
    for (objAllPar& one :
         collision_rectangle_list<objAllPar>(below.left, below.top, below.right, below.bottom))
        hides |= one.typeAiTarget || one.typePar == TypePar::pickup;
    for (const objEventTrigger& door : instances<objEventTrigger>()) {
        const GameObject* shop = get(door.building);
        hides |= below.contains(door.position()) || (shop && below.overlaps(shop->bbox()));
    }
    let_through(solid, hides, least);
}

std::vector<ObjectiveSign> objective_signs() {
    std::vector<ObjectiveSign> signs;
    for (Objective& row : objectives().totOb)
        if (row.total > 0) signs.push_back({&row, {}});
    double direction = 270;
    for (ObjectiveSign& sign : signs) {
        sign.at = minimap_middle + polar(minimap_radius + 64, direction);
        direction -= 135.0 / static_cast<double>(signs.size());
    }
    return signs;
}

HudType PlayerHud::layout() const { return Hud::crowded() ? HudType::human : hudType; }

SpriteId PlayerHud::hudSpr() const {
    switch (layout()) {
        case HudType::human:
            return spr::hud_panel_human;
        case HudType::car:
            return spr::hud_panel_car;
        case HudType::mech:
            return spr::hud_panel_mech;
        case HudType::ship:
            break;
    }
    return spr::hud_panel_ship;
}
SpriteId PlayerHud::hudSprHp() const {
    if (layout() == HudType::human) return spr::hud_health;
    return hudType == HudType::car ? spr::hud_dial : spr::hud_bar_steps;
}

Rect PlayerHud::stars_on_screen(int count) const {
    constexpr double half = 32, top = 30, foot = 66;  // of a star; with the words below them
    return {stars.x - half * count, stars.y - top, stars.x + half * count, stars.y + foot};
}

// From left to right they stand in the order of their players.
int PlayerHud::place() const {
    if (slot == 0) return 0;
    return slot == players().count - 1 ? 1 : slot + 1;
}
double PlayerHud::hudX() const {
    return std::array{0.15, 0.85, 0.383, 0.617}[static_cast<std::size_t>(place())];
}

Vec2 PlayerHud::middle() const { return {gui_width * hudX() + aside, gui_height * hudY}; }
Color PlayerHud::rim() const { return lt(hudHpP, low_health) ? c_red : player_colour(slot); }

Hud::Hud() {
    for (int slot = 0; slot < maxPlayers; ++slot) player[slot].slot = slot;
}

double Hud::names_of_finds() const { return clamp(objectives().news.steps() / 60, 0, 1) * newsSolid; }

void Hud::step(double gs) {
    constexpr double still_read = 0.8;  // a menu, over a friend who stands there
    constexpr double large_map = 0.9;   // else cars and stones would look like its signs
    constexpr double faint = 0.2;       // it has many colours, and they are small
    let_through(mapSolid, map_hides_a_fighter(), faint);
    for (const ObjectiveSign& sign : objective_signs())
        let_through(sign.of->solid, square_around(sign.at, 42));
    if (who_holds_map() >= 0)
        let_through(helpSolid, hides_a_fighter(friends_map.grown(40)), large_map);
    else
        let_through(helpSolid, hides_a_fighter(help_on_screen.grown(20)));
    const bool in_danger = wanted().in_danger(),
               in_fight = wanted().fight.running() || wanted().hunts_players();
    danger += ((in_danger ? 1 : 0) - danger) * eased(0.1, game_speed().gsDef);
    const bool news_wait = in_danger || names_hide_a_player();
    let_through(newsSolid, news_wait, 0);
    if (!news_wait) objectives().news.count(game_speed().gsDef);
    if (!lowHpTmr.holds(game_speed().gsDef)) lowHpTmr = 20;
    const bool panels_shown = game_flow().gameMode == GameMode::world && !game_flow().allDead;
    for (int slot = 0; slot < players().count; ++slot) {
        PlayerHud& one = player[slot];
        slide_menu(one);
        GameObject* body = get(players()[slot].obj);
        const bool reads_in_peace = one.hudMenu != HudMenu::none && !in_fight;
        let_through(one.hudSolid, hides_a_fighter(panel_on_screen(slot)), reads_in_peace ? still_read : 0.35);
        wanted().forget_slowly(slot, gs);
        if (one.lostTmr.ends(game_speed().gsDef)) refresh();
        if (!body) continue;
        one.hudShake -= one.hudShake * eased(0.1, game_speed().gsDef);
        show_body(one, *body);
        const bool shown = panels_shown && one.hudMenu == HudMenu::none;
        if (shown && !lowHpTmr.running() && gt(body->hp, 0) && lt(one.hudHpP, PlayerHud::low_health))
            flash_health(one);
    }
    if (objCamera* eye = camera()) keep_menus_off_players(*eye);
}

// The picture glides aside, so that nobody is behind them. Where friends are too far away for that, a menu
// makes way for its own player.
void Hud::keep_menus_off_players(objCamera& eye) {
    constexpr double air = 20, long_enough = 60;
    eye.menus.clear();
    for (int slot = 0; slot < players().count; ++slot) {
        PlayerHud& one = player[slot];
        if (one.hudMenu != HudMenu::none) eye.menus.push_back(panel_on_screen(slot).grown(air));
        if (one.hudMenuG == HudMenu::none) one.asideG = 0;
        const bool hides_him = one.hudMenuG != HudMenu::none && menu_hides(slot);
        one.hidesHim = hides_him ? one.hidesHim + game_speed().gsDef : 0;
        if (gt(one.hidesHim, long_enough)) one.asideG = place_beside_players(slot);
        one.aside += (one.asideG - one.aside) * eased(0.15, game_speed().gsDef);
    }
}

namespace {
constexpr double figure = 50;
bool hides(const Rect& menu, Vec2 at) { return menu.grown(figure - 1).contains(at); }
}  // namespace

// Where it is about to be.
Rect Hud::menu_on_screen(int slot) const {
    const PlayerHud& one = player[static_cast<std::size_t>(slot)];
    return panel_on_screen(slot).moved({one.asideG - one.aside, 0});
}
bool Hud::menu_hides(int slot) const {
    const GameObject* own = get(players()[slot].obj);
    return own && hides(menu_on_screen(slot), world_view().on_screen(own->position()));
}

// The nearest place for a menu where nobody stands. It stays there while only friends run about below it.
double Hud::place_beside_players(int slot) const {
    constexpr double edge = 8;
    const Rect now = menu_on_screen(slot);
    const std::vector<Vec2> people = players_on_screen();
    double best = 1e9;
    for (const Vec2 beside : people)
        for (const double way : {beside.x + figure - now.left, beside.x - figure - now.right}) {
            const Rect there = now.moved({way, 0});
            if (std::abs(way) >= std::abs(best) || there.left < edge || there.right > gui_width - edge)
                continue;
            bool free = std::ranges::none_of(people, [&](Vec2 at) { return hides(there, at); });
            for (int other = 0; other < players().count; ++other)
                free &= other == slot || !there.overlaps(panel_on_screen(other));
            if (free) best = way;
        }
    return player[static_cast<std::size_t>(slot)].asideG + (best < 1e9 ? best : 0);
}

// The panel slides away, changes, and comes back when the player drives something else.
void Hud::show_body(PlayerHud& one, GameObject& body) {
    const double gsDef = game_speed().gsDef;
    const auto feed = [&one, &body] {
        one.ofVehicle = one.hudType != HudType::human || body.crew();
        body.feed_hud(one);
    };
    if (one.hudType == one.hudTypeG) {
        const auto gauges = [&one] {
            return std::tuple(one.hudHpP, one.ofVehicle, one.hudEnergyP, one.hudEnergyC, one.hudOverChargeP,
                              one.hudTur.frame, one.hudTur.cooldown > 0, one.hudRep.cooldown > 0);
        };
        const auto before = gauges();
        const double health = one.hudHpP;
        feed();
        if (gauges() != before) refresh();
        if (lt(one.hudHpP, health)) {
            if (!one.lostTmr.running()) one.lostFrom = health;
            one.lostTmr = 20;
        }
        one.hudY += (rest_of(one) - one.hudY) * eased(0.2, gsDef);
    } else if (lt(one.hudY, 1.2)) {
        one.hudY += 0.05 * gsDef;
    } else {
        one.hudType = one.hudTypeG;
        feed();  // what another body has less is no loss
        refresh();
    }
}

// A panel that folds sinks by as much, while its foot stays. Then that goes below the edge of the screen.
double Hud::folded(const PlayerHud& one) {
    if (!crowded()) return 0;
    return clamp((one.hudY - hudYDef) * gui_height, 0, foldTo - foldFrom);
}

// How far down it stands. It opens for three seconds.
double Hud::rest_of(PlayerHud& one) {
    constexpr double fold = double(foldTo - foldFrom + foot) / gui_height, open = 180;
    const auto& stock = resources()[one.slot];
    PlayerHud::Belongings& seen = one.belongings;
    one.openTmr.count(game_speed().gsDef);
    PlayerHud::Belongings now{
        one.hudItm, one.hudItmCur, {stock.begin(), stock.end()}, profile_of(one.slot).profLv};
    if (now != seen) {
        one.openTmr = open;
        seen = std::move(now);
    }
    const bool folds =
        crowded() && one.hudMenuG == HudMenu::none && one.hudMenu == HudMenu::none && !one.openTmr.running();
    return folds ? hudYDef + fold : hudYDef;
}

Rect Hud::panel_on_screen(int slot) const {
    constexpr double menu_width = 436, menu_height = 440;  // of the largest one
    const PlayerHud& one = player[static_cast<std::size_t>(slot)];
    const Vec2 at = one.middle();
    const bool menu = one.hudMenu != HudMenu::none;
    const double half = (menu ? menu_width * menu_size() : hudSurfW) / 2;
    const double top = menu ? gui_height - menu_height * menu_size() - head : at.y - hudSurfH / 2.0;
    return {at.x - half, top, at.x + half, gui_height};
}

std::vector<Rect> Hud::panels_on_screen() const {
    std::vector<Rect> all;
    if (game_flow().gameMode != GameMode::world || le(hudA, 0)) return all;
    for (int slot = 0; slot < players().count; ++slot) all.push_back(panel_on_screen(slot));
    return all;
}

int Hud::next_to_paint() {
    if (outdated <= 0) return -1;
    --outdated;
    return hudSurfU = (hudSurfU + 1) % players().count;
}

namespace {
double idle_seconds(int slot) {
    const Player& player = players()[slot];
    const bool went_out =
        player.device == Device::gamepad && player.pad >= 0 && !gamepad_is_connected(player.pad);
    return went_out ? 1e9 : player.idle * game_speed().gsDef / 60;
}

bool somebody_waits_for(int slot) {
    const GameObject* body = get(players()[slot].obj);
    return std::ranges::any_of(players(), [body](const Player& one) { return one.waits_for(body); });
}
bool reads_menu(int slot) { return hud()[slot].hudMenuG != HudMenu::none || is_held(slot); }
}  // namespace

bool is_away(int slot) {
    const bool reads = reads_menu(slot);
    const bool presses = std::ranges::any_of(players(), [slot](const Player& one) {
        return one.waits_for(get(players()[slot].obj)) && (players().hurried || one.waits.in_danger);
    });
    const Player& player = players()[slot];  // who rests does so until he touches something
    return !reads && idle_seconds(slot) >= (presses || player.left_behind || player.sits_out ? 5 : 20);
}
bool is_resting(int slot) {
    return players().count > 1 && is_away(slot) && std::ranges::all_of(players(), &Player::lives);
}
bool has_left(int slot) {
    return players().count > 1 && idle_seconds(slot) >= (somebody_waits_for(slot) ? 20 : 60);
}
