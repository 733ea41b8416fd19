/*
 * Keeps the profiles in one static array and lets players reach theirs through the prof number of
 * their slot. prof_init wipes every profile, so it has to run before prof_load, which replaces
 * only what the file holds and takes the rest from the profile as it stands. Reading and writing
 * run through the same pass(). Experience goes in through xp_add, which raises the level, hands
 * out points and shows both on the player's body.
 */
#include "players/profiles.h"

#include <limits>

#include "effects/text_boxes.h"
#include "engine/files.h"
#include "engine/layout.h"
#include "engine/log.h"
#include "players/controls.h"
#include "players/hud.h"
#include "players/hud_effects.h"
#include "players/ship_choices.h"
#include "sprites/ui.h"
#include "world/players.h"

Profile& profile(int number) {
    static std::array<Profile, profile_count> all;
    return all[static_cast<std::size_t>(number)];
}

Profile& profile_of(int player) { return profile(players()[player].prof); }

// Neighbours in the palette are alike.
std::array<int, 2> matching_paints() {
    constexpr int last = 60;
    // A step that leaves 0 to 60 is mirrored to the other side of one: from 59 a step of +3 gives
    // 62, so 2 * 59 - 62 = 56 is taken. The two are thus always 2 or 3 places apart.
    const int one = irandom(last), other = one + choose(-3, -2, 2, 3);
    return {one, other < 0 || other > last ? 2 * one - other : other};
}

void prof_init() {
    for (int number = 0; number < profile_count; ++number) {
        // The assignment builds a fresh ship too, so its paints and engine colours are drawn by
        // chance again. Skills begin as locked, the zero value, and only the first row is opened
        // below.
        Profile& one = profile(number) = {};
        one.profName = "profile" + std::to_string(number);
        one.skills[0].fill(SkillState::available);
    }
}

// ---- Its file

namespace {

std::string file_of(int number) { return "profile" + std::to_string(number) + ".prf"; }

// One list of fields serves both directions, so its order is the file's format: moving, adding or
// dropping a line makes files written before unreadable or wrong. Level, experience, points and
// skills are not passed.
template <class File>
void pass(File& file, Profile& one) {
    constexpr double any = std::numeric_limits<float>::max();
    file.text(one.profName);
    for (double& amount : one.profStat) file.real(amount, -any, any);

    ShipSetup& ship = one.profShip;
    file.whole(ship.turret, 0, custom_turrets - 1);
    file.whole(ship.turretCol, 0, custom_colours - 1);
    file.whole(ship.repeater, 0, custom_repeaters - 1);
    file.whole(ship.repeaterCol, 0, custom_colours - 1);
    file.whole(ship.chassi, 0, custom_chassis - 1);
    for (int& paint : ship.chassiCol) file.whole(paint, 0, custom_colours - 1);
    for (ShipSetup::ModuleSlot& slot : ship.modules) {
        file.whole(slot.module, -1, custom_modules - 1);
        file.whole(slot.open, 0, 1);
    }
    for (int& colour : ship.engineCol) file.whole(colour, 0, 0xFFFFFF);
}

}  // namespace

// A damaged file changes nothing. A ship keeps its usual part in place of one that does not exist.
void prof_load(int number) {
    std::optional<BufferReader> bytes = BufferReader::load(file_of(number));
    if (!bytes) return;
    Reading file(std::move(*bytes));
    // Reading goes into a copy, which replaces the profile only when the whole file has been read
    // without damage and no bytes are left over.
    Profile read = profile(number);
    pass(file, read);
    if (file.is_damaged() || !file.medium.at_end())
        show_debug_message(file_of(number) + " is damaged: the profile begins anew");
    else
        profile(number) = std::move(read);
}

bool prof_save(int number) {
    Writing<BufferWriter> file;
    pass(file, profile(number));
    return file.medium.save(file_of(number));
}

// ---- Deeds

void stat_add(Stat stat, double amount, int player) { profile_of(player).profStat[stat] += amount; }

// ---- Skills

const SkillText& skill_text(int row, int column) {
    static constexpr EnumTable<Skill, SkillText> skills({
        {"Tough skin", "Increase max hp", spr::icon_skill_tough, "+15"},
        {"Extra Mag", "Always have backup magazine", spr::icon_skill_mag, "+1"},
        {"Mechanic", "Repair vehicle when stopped", spr::icon_skill_mechanic, "4 hp a second"},
        {"Builder", "Construct structures faster", spr::icon_skill_builder, "x4"},
        {"Swim Pro", "Swim faster in water", spr::icon_skill_swim, "+50%"},
    });
    static constexpr SkillText unknown{"???", "", spr::icon_locked};
    // Only row 0 looks at the column, which must then be 0 to 4.
    return row == 0 ? skills[static_cast<Skill>(column)] : unknown;
}

bool skill_learned(int player, Skill skill) {
    // The test for a negative player comes first because profile_of would use it as an index.
    return player >= 0 &&
           profile_of(player).skills[0][static_cast<std::size_t>(skill)] == SkillState::learned;
}

// ---- Levels

namespace {

constexpr int levels_for_point = 2;

// Level 1 needs 100, level 2 needs 150, level 3 needs 200.
double xp_needed(const Profile& one) { return 100 + (one.profLv - 1) * 50; }

// Two wings of light open over the player, and the level rises between them.
void lvl_up(const GameObject& body, int level, bool point) {
    // The sign of side mirrors the wing: width, sideways growth, angle and spin all turn round.
    for (const double side : {1, -1}) {
        auto& wing = ef_fade<objFadeEfPlayer>(body.position(), spr::fx_level_up, c_yellow,
                                              {.alpha = 0.9,
                                               .angle = -30 * side,
                                               .size = {side, 1},
                                               .growth = {0.025 * side, 0.025},
                                               .spin = side,
                                               .start = 30,
                                               .disSpd = 0.02,
                                               .indspd = 1});
        wing.player = body.player;
    }
    const auto show = [&body](std::string text, double drift) {
        show_text({.text = std::move(text),
                   .x = body.x,
                   .y = body.y,
                   .top = c_yellow,
                   .bottom = c_orange,
                   .alpha = 0.8,
                   .shake = 1,
                   .driftSpeedY = drift,
                   .scale = 0.7,
                   .yOffset = 40 * drift});  // apart from the start, so that both can be read
    };
    show(std::to_string(level), -0.5);
    if (point) show("+1", 0.5);
}

}  // namespace

// Whole division makes this the next even level above the present one: 1 gives 2, while 2 and 3
// both give 4.
int next_point(const Profile& one) { return (one.profLv / levels_for_point + 1) * levels_for_point; }

double level_progress(int player) {
    const Profile& one = profile_of(player);
    return one.profXp / xp_needed(one);
}

// One level at a time: what is left over is lost. Every second one brings a point.
void xp_add(int player, double amount, GameObject& body) {
    if (player < 0) return;
    Profile& one = profile_of(player);
    one.profXp += amount;
    if (lt(one.profXp, xp_needed(one))) return;
    // The level rises before the point is decided, so reaching level 2 brings the first one. A
    // gain of 400 at level 1 still gives a single level, with profXp back at 0.
    ++one.profLv;
    one.profXp = 0;
    const bool point = one.profLv % levels_for_point == 0;
    one.profAb += point;
    lvl_up(body, one.profLv, point);
    if (point)
        hud()[player].lesson =
            show_text({.text = control_name(player, Control::skillMenu) + " - Learn a skill",
                       .top = words_for(player),
                       .bottom = c_yellow,
                       .time = 240,
                       .follow = body,
                       .yOffset = -64,
                       .panel = player});
}

int lvl_get(int player, const GameObject& struck) {
    const GameObject* shooter = get(struck.shooter);
    return shooter && shooter->player >= 0 ? profile_of(player).profLv : 0;
}
