// What there is to a person, also while it is not in the world: drivers and passengers, people indoors,
// people of a saved level, players before the game begins. Such a one is a HumanRecord. It is packed when the
// person leaves and unpacked when it comes back, with the same health, weapons, looks and pockets.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>

#include "combat/hand_weapons.h"
#include "players/item_slot.h"
#include "world/entity.h"

// What somebody on the street may ask players for.
enum class QuestKind : unsigned char { none, race, taxi, lostItem, escort, vehicleDelivery, count };

// What a person is about. Players decide themselves.
enum class AiState : unsigned char {
    wander,
    idle,
    flee,
    quest,
    follow,
    soldier,
    protect,
    escort,
    talk,
    ambulance,
    count
};
std::string_view name_of(QuestKind kind);
std::string_view name_of(AiState state);  // as saved people have it

struct HumanLook {
    // Most of the game reads this header: it names no picture, or each new one would compile it all again.
    static const SpriteId civilian_head, civilian_torso, human_legs;

    double scaleDef = 1;
    SpriteId head = civilian_head;  // faces in pairs of frames: eyes open, eyes closed
    double headInd = 0;
    Color headCol = c_white;
    SpriteId torso = civilian_torso;  // outfits in threes: arms at rest, strained, holding something
    double torsoInd = 0;
    Color torsoCol = c_white;
    SpriteId legDefSpr = human_legs;
    Color legCol = c_white;
};

inline constexpr Weapon players_weapon = Weapon::silencedPistol;  // that they arrive with
constexpr int full_ammo = -1;  // in a record: as many rounds as the weapon holds

// All that a person keeps of itself, apart from what every thing in the world has.
struct HumanTraits {
    HumanLook looks;
    Weapon wep = Weapon::none, wep2 = Weapon::none;  // in the hands, and the other one
    int ammo = 0, backup = 0, ammo2 = 0, backup2 = 0;
    double armor = 0;
    Ref<GameObject> carKey;  // of this vehicle
    bool keyCard = false;    // leaves one behind
    AiState aiState = AiState::wander;
    QuestKind quest = QuestKind::none;  // offers it
    int escortNo = -1;
    bool questStart = false;
    int charId = 0;
    bool crippled = false;
    bool criminal = false;
    int itemCur = 0, maxItems = 0;
    std::array<ItemSlot, 10> item{};
};

struct HumanRecord : HumanTraits {
    TypeId type;  // that the person comes back as
    double hp = 0, maxHp = 0;
    signed char player = -1;
    Team team = Team::civil;
    bool police = false, syndi = false;
};

void show_belongings(const HumanTraits& person, PlayerHud& panel);

class objHuman;
HumanRecord human_compress(const objHuman& person);
void human_extract(objHuman& person, const HumanRecord& record);

inline constexpr double players_hp = 15;
HumanRecord human_load(int player);  // a player at the start of a game

// For saved levels, as one line of text. Damaged text gives nobody; a key is lost with it, since its vehicle
// has no name there.
std::string human_to_text(HumanRecord record);
std::optional<HumanRecord> human_from_text(std::string_view text);
