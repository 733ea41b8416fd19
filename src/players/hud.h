// What each player's panel on the screen shows, and its menus.
#pragma once

#include <array>
#include <span>
#include <vector>

#include "engine/color.h"
#include "engine/surface.h"
#include "engine/view.h"
#include "players/hud_type.h"
#include "players/item_slot.h"
#include "world/players.h"

class objCamera;

enum class HudMenu : unsigned char { none, build, weaponStore, skills, home };

struct HudIcon {
    SpriteId sprite;
    double frame = 0;
    double cooldown = 0;
};

struct StoreEntry {
    enum Kind : unsigned char { weapon, item } kind;
    int id;  // row of its table
    bool operator==(const StoreEntry&) const = default;
};

// In pixels of the screen. What lies over players turns transparent, and over whom they fight.
std::vector<Vec2> players_on_screen();
bool hides_a_fighter(const Rect& place);

// What lies over somebody turns transparent: players want to see who comes. It stays `least` solid.
void let_through(double& solid, bool hides, double least = 0.35);
void let_through(double& solid, const Rect& place, double least = 0.35);

// In the upper right corner.
inline constexpr double minimap_radius = 150;
inline constexpr Vec2 minimap_middle{gui_width - 16 - minimap_radius, 16 + minimap_radius};

struct Objective;

// What there is to find has its signs on a ring round it. What a world has none of has none.
struct ObjectiveSign {
    Objective* of;
    Vec2 at;
};
std::vector<ObjectiveSign> objective_signs();

// Filled in each step by what the player controls: GameObject::feed_hud.
struct PlayerHud {
    int slot = 0;                                               // whose it is
    HudType hudType = HudType::ship, hudTypeG = HudType::ship;  // shown, and to be shown
    bool flyReady = false;
    HudType layout() const;     // that of a person for all, when space is dear
    SpriteId hudSpr() const;    // the panel of this kind
    SpriteId hudSprHp() const;  // and its health
    Vec2 middle() const;        // on the screen
    Color rim() const;          // in the player's own colour, and red when health is low
    HudIcon hudTur, hudRep;
    static constexpr double low_health = 0.5;
    double hudHpP = 0, hudEnergyP = 0, hudArmorP = 0, hudSpdP = 0, hudOverChargeP = 0;  // 0 to 1
    bool ofVehicle = false;  // the health is that of what he sits in, not his own
    double lostFrom = 0;     // the health before the last hits: what they took shows for a moment
    Countdown lostTmr;
    int danger = 0;  // the words that he is nearly dead
    int lesson = 0;  // those that he may learn a skill
    Color hudEnergyC = c_white;
    std::vector<ItemSlot> hudItm;
    int hudItms = 0, hudItmCur = 0;
    int hudWep1 = 0, hudWep2 = 0;  // in hand, and the other one: rows of the weapon table
    int hudCurWep = 0;             // place of the one in hand
    bool hudWepEquip = false;
    int hudAmmo1 = 0, hudBackup1 = 0;
    // What lies in the lower half of a person's panel, as it was in the last step.
    struct Belongings {
        std::vector<ItemSlot> items;
        int chosen = 0;
        std::vector<int> stock;
        int level = 0;
        bool operator==(const Belongings&) const = default;
    } belongings;
    Countdown openTmr;  // it still shows for so long, when space is dear
    double hudShake = 0;
    double flashed = -100;  // when a hit last lit up its rim
    int place() const;      // of the panel: 0 left, 1 right, 2 and 3 between them
    double hudX() const;    // and on the screen, 0 to 1
    double hudY = 0.9;
    Vec2 stars;  // the middle of the wanted ones
    Rect stars_on_screen(int count) const;
    double starsSolid = 1;  // below 1 while somebody is under them
    double hudSolid = 1;    // below 1 while a player stands behind the panel
    double risen = 0;       // how far it has come up from behind a menu, to show whose that is and how he is
    Surface hudSurf;        // the painted panel

    HudMenu hudMenu = HudMenu::none, hudMenuG = HudMenu::none;  // open, and to be opened
    double hudMenuY = hudMenuHidden;                            // how far it is still hidden, in pixels
    static constexpr double hudMenuHidden = 80;
    double menuTop = 0;            // of its card, from the middle of the panel
    double asideG = 0, aside = 0;  // so far to the right of its place, rather than over a player
    double hidesHim = 0;           // for so many steps
    int hudMenuSelW = 0, hudMenuSelH = 0, hudMenuSkSelW = 0, hudMenuSkSelH = 0;
    int hudHomeSel = 0, hudWepStoreSel = 0;
    std::span<const StoreEntry> hudWepStore;  // what the shop sells
};

struct Hud {
    std::array<PlayerHud, maxPlayers> player;
    Hud();
    PlayerHud& operator[](int slot) { return player[slot]; }

    static constexpr int hudSurfW = 368, hudSurfH = 256;
    // Its pixels for each of the screen.
    static int fine() { return window_area().width > gui_width ? 2 : 1; }
    static constexpr int roomAbove = 112;  // over the panel, where the ship's turret leaves copies behind
    static constexpr double hudYDef = 0.88;
    // Three or four panels leave room for the world: all have the layout of people's, and fold items and
    // materials away until something changes there.
    static bool crowded() { return players().count > 2; }
    static constexpr int head = 56;                     // rows with his own head and his health
    static constexpr int foldFrom = 118, foldTo = 214;  // rows of the panel between which it folds
    static constexpr int foot = 40;                     // the last ones, with level and experience
    static double folded(const PlayerHud& one);         // so many of them are hidden
    // Where people's panels tell the rounds: speed or heat of a vehicle.
    static constexpr Vec2 gauge{65, -39};
    static constexpr double gauge_width = 0.66;
    // How far the tab that tells friends whose panel it is stands out above.
    static double tab() { return players().count > 1 ? 32 : 0; }
    // Menus of one or two players have room to be read from afar.
    static double menu_size() { return crowded() ? 1 : 1.2; }
    int hudSurfU = 0;      // the panel that was painted last
    double hudA = 0;       // opacity of everything
    Vec2 goal;             // of a quest: panels let it through, too
    double mapSolid = 1;   // below 1 while somebody is under the minimap
    double helpSolid = 1;  // or under the list of controls, or the map that a friend looks at
    double danger = 0;     // 1 while players fight or are hunted: a ring shows who plays alone, and news wait
    double newsSolid = 1;  // of the names of finds: 0 in danger, and while a player is under them
    Countdown lowHpTmr;    // until panels of hurt players flash again
    Surface mmapSurf;      // the minimap

    // Where words of the world would be hidden, in pixels of the screen.
    static constexpr Rect map_on_screen{1500, 0, gui_width, 440};  // with the clock and the signs round it
    static constexpr std::array<Rect, 2> names_on_screen{
        {{1320, 60, 1545, 355}, {1545, 355, 1865, 530}}};   // of the signs, while they are new
    static constexpr Rect help_on_screen{0, 90, 480, 820};  // while a player reads his controls
    static constexpr Rect friends_map{16, 152, 640, 776};   // while somebody holds its key
    Rect panel_on_screen(int slot) const;                   // and its open menu
    std::vector<Rect> panels_on_screen() const;             // that are shown

    void refresh() { outdated = maxPlayers; }  // paints every panel anew, one a step
    int next_to_paint();                       // the panel whose turn it is, -1 for none

    double names_of_finds() const;  // how clearly the signs round the minimap have theirs

    void step(double gs);  // once the players are there

private:
    void show_body(PlayerHud& one, GameObject& body);
    void keep_menus_off_players(objCamera& eye);
    Rect menu_on_screen(int slot) const;
    bool menu_hides(int slot) const;
    double place_beside_players(int slot) const;
    double rest_of(PlayerHud& one);
    int outdated = maxPlayers;  // so many panels are to be painted
};

Hud& hud();

// Friends don't wait for who has touched nothing for 20 seconds (5 while one who has to wait is hunted, or a
// quest's clock runs), unless he reads a menu, nor for who plays with a gamepad that went out.
bool is_away(int slot);
bool is_resting(int slot);  // away, and on foot nothing hurts him, unless a friend has fallen
bool has_left(int slot);    // for a minute, or 20 seconds if friends can't go on: his menu closes
