// What players keep from game to game: their deeds, their level, what they have learned, their ship. Each of
// the 16 profiles may have a file, which is read when the program begins: it holds name, deeds and ship.
#pragma once

#include <array>
#include <string>
#include <string_view>

#include "engine/enum_table.h"
#include "engine/maths.h"
#include "world/entity.h"

inline constexpr int profile_count = 16;

// Deeds that are counted, in the order of the file.
enum class Stat : unsigned char {
    carsDestroyed,
    carsStolen,
    civiliansWasted,
    governmentsWasted,
    syndicatesWasted,
    visitorsWasted,
    peopleRanOver,
    maxWanted,
    maxWantedTime,
    structuresRazed,
    pearlsShattered,
    crystalsShattered,
    treesFallen,
    rocksSmashed,
    count
};
void stat_add(Stat stat, double amount, int player);

// ---- Skills stand in rows of five. Only the first row can be learned so far.
enum class Skill : unsigned char { toughSkin, extraMag, mechanic, builder, swimPro, count };
enum class SkillState : unsigned char { locked, available, learned };
inline constexpr int skill_rows = 3, skill_columns = static_cast<int>(Skill::count);

struct SkillText {
    std::string_view name, effect;
    SpriteId icon;
    std::string_view gain;  // by how much; empty while nobody can learn it
    int cost = 1;           // ability points
};
const SkillText& skill_text(int row, int column);
bool skill_learned(int player, Skill skill);  // nobody but players has any

// ---- How a player's ship is fitted out: rows of the tables of parts, places in the palette of paints
std::array<int, 2> matching_paints();  // by chance: any colour and one close to it
struct ShipSetup {
    int turret = 1, turretCol = 5;
    int repeater = 0, repeaterCol = 5;
    int chassi = 0;
    std::array<int, 2> chassiCol = matching_paints();
    struct ModuleSlot {
        int module = -1;  // -1: empty
        int open = 1;
    };
    std::array<ModuleSlot, 3> modules;
    std::array<int, 2> engineCol{choose(0x0000FF, 0xFFFF00, 0xFF0000),
                                 choose(0x0000FF, 0xFFFF00, 0xFF0000)};  // colours
};

struct Profile {
    std::string profName;
    int profLv = 1;
    double profXp = 0;  // since the last level
    int profAb = 0;     // ability points to spend
    EnumTable<Stat, double> profStat;
    ShipSetup profShip;
    std::array<std::array<SkillState, skill_columns>, skill_rows> skills{};
};

Profile& profile(int number);
Profile& profile_of(int player);  // the one that the player of this slot plays with

void prof_init();                          // all of them as new
void prof_load(int number);                // from its file, if there is a sound one
[[nodiscard]] bool prof_save(int number);  // Spare

// ---- Experience
double level_progress(int player);                         // the share of the way to the next level
int next_point(const Profile& one);                        // the level that brings the next ability point
void xp_add(int player, double amount, GameObject& body);  // a new level shows on the body
int lvl_get(int player, const GameObject& struck);         // Spare: 0 unless a player has struck it
