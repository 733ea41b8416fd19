/*
 * Turns rows that describe kinds of people into fresh records. A row states only what differs from
 * the defaults of HumanKind, and holds functions for weapons and type, so that these are asked for
 * whenever somebody is made. new_human copies the fixed fields, draws at random what the row
 * leaves open and numbers the record from the crowd's counter. The result only names its object
 * type; no object is created here.
 */
#include "people/kinds.h"

#include "enemies/syndi.h"
#include "engine/draw.h"
#include "people/crowd.h"
#include "people/persons.h"
#include "sprites/people.h"

namespace {

// Two of three go unarmed.
Weapon citizens_gun() {
    // The gun is drawn first and then stands against two empty hands, so each of the three guns
    // goes to one citizen in nine.
    const Weapon gun = choose(Weapon::silencedPistol, Weapon::pistol, Weapon::uzi);
    return choose(Weapon::none, Weapon::none, gun);
}
Weapon enforcers_gun() { return choose(Weapon::tacShotgun, Weapon::sawedOff, Weapon::assault); }
Weapon criminals_gun() { return choose(Weapon::ak47, Weapon::silencedPistol, Weapon::uzi, Weapon::sawedOff); }
Weapon hunters_gun() { return choose(Weapon::silencedPistol, Weapon::uzi); }

}  // namespace

// constinit gives these their values before any dynamic initialisation, so a row in any source
// file can take them as defaults, whichever file is initialised first.
constinit const SpriteId HumanLook::civilian_head = spr::head_civilian;
constinit const SpriteId HumanLook::civilian_torso = spr::torso_civilian;
constinit const SpriteId HumanLook::human_legs = spr::leg_human;

const HumanKind human_popo{.name = "human_popo",
                           .hp = 6,
                           .wep = [] { return Weapon::pistol; },
                           .team = Team::police,
                           .police = true,
                           .type = type_of<objGov>,
                           .aiState = AiState::soldier,
                           .head = spr::head_police,
                           .torso = spr::torso_police};
const HumanKind human_mili{
    .name = "human_mili",
    .hp = 10,
    .wep = [] { return Weapon::ak47; },
    .wep2 = [](Weapon) { return choose(Weapon::rpg, Weapon::tacShotgun, Weapon::assault); },
    .team = Team::police,
    .police = true,
    .type = type_of<objGov>,
    .aiState = AiState::soldier,
    .head = spr::head_soldier,
    .torso = spr::torso_soldier};
const HumanKind human_enfo{.name = "human_enfo",
                           .hp = 8,
                           .wep = enforcers_gun,
                           .wep2 =
                               [](Weapon first) {
                                   // Starting with the first weapon makes the loop run at least
                                   // once, and it ends because enforcers_gun offers three
                                   // different ones. After sawedOff, another sawedOff is drawn
                                   // again; tacShotgun or assault is kept.
                                   Weapon other = first;
                                   while (other == first) other = enforcers_gun();
                                   return other;
                               },
                           .team = Team::police,
                           .police = true,
                           .type = type_of<objGov>,
                           .aiState = AiState::soldier,
                           .head = spr::head_enforcer,
                           .torso = spr::torso_enforcer};
const HumanKind human_syndi{.name = "human_syndi",
                            .hp = 15,
                            .wep = [] { return Weapon::repeater; },
                            .team = Team::syndicate,
                            .syndi = true,
                            .type = type_of<objSyndi>,
                            .aiState = AiState::soldier,
                            .head = spr::head_syndicate,
                            .torso = spr::torso_syndicate,
                            .legs = spr::leg_syndicate};
// The second draw ignores the first, so somebody may carry the same weapon twice.
const HumanKind human_crim{.name = "human_crim",
                           .wep = criminals_gun,
                           .wep2 = [](Weapon) { return criminals_gun(); },
                           .criminal = true,
                           .type = type_of<objCriminal>,
                           .head = spr::head_criminal};
// headInd and torsoInd count frames, not looks: with 2 frames to a head and 3 to a torso, 4 begins
// the third head and 9 the fourth torso.
const HumanKind human_hunters{.name = "human_hunters",
                              .wep = hunters_gun,
                              .wep2 = [](Weapon) { return hunters_gun(); },
                              .criminal = true,
                              .type = type_of<objCriminal>,
                              .head = spr::head_criminal,
                              .headInd = 4,
                              .torsoInd = 9,
                              .legCol = 0x404040};
const HumanKind human_ambu{
    .name = "human_ambu", .aiState = AiState::ambulance, .torso = spr::torso_paramedic};

const HumanKind human_civi_suburb{.name = "human_civi_suburb", .wep = citizens_gun};
const HumanKind human_civi_rich{.name = "human_civi_rich", .wep = citizens_gun};
const HumanKind human_civi_industry{
    .name = "human_civi_industry", .hp = 3, .head = spr::head_worker, .torso = spr::torso_worker};
const HumanKind human_civi_farm{.name = "human_civi_farm", .wep = [] {
                                    const Weapon gun = choose(Weapon::sawedOff, Weapon::pistol);
                                    return choose(Weapon::none, Weapon::none, gun);
                                }};

TypeId civilian() { return type_of<objCivilian>(); }

HumanRecord new_human(const HumanKind& kind) {
    // The first frame of one of the looks, which are `frames` long.
    const auto any_look = [](SpriteId sheet, int frames) {
        // irandom can return its upper bound, hence the - 1: 8 frames with 2 to a look give 0 to
        // 3, so frame 0, 2, 4 or 6.
        return irandom(sprite_get_number(sheet) / frames - 1) * frames;
    };
    HumanRecord record;
    record.hp = record.maxHp = kind.hp;
    if (kind.wep) record.wep = kind.wep();
    record.ammo = record.backup = record.ammo2 = record.backup2 = full_ammo;
    record.team = kind.team;
    record.looks.head = kind.head;
    record.looks.headInd = kind.headInd < 0 ? any_look(kind.head, 2) : kind.headInd;
    record.looks.torso = kind.torso;
    record.looks.torsoInd = kind.torsoInd < 0 ? any_look(kind.torso, 3) : kind.torsoInd;
    record.looks.legDefSpr = kind.legs;
    record.looks.legCol = kind.legCol;
    record.police = kind.police;
    record.syndi = kind.syndi;
    record.criminal = kind.criminal;
    record.type = kind.type();
    // Has to come after record.wep is drawn: the function of human_enfo compares with it, and
    // would otherwise let the same weapon through twice.
    if (kind.wep2) record.wep2 = kind.wep2(record.wep);
    record.aiState = kind.aiState;
    // The record keeps the old value and the counter moves on, so a record that is never used
    // still takes up a number.
    record.charId = crowd().charId++;
    return record;
}
