// The kinds of people, as constant rows.
#pragma once

#include "people/human_record.h"

TypeId civilian();

struct HumanKind {
    std::string_view name;
    double hp = 4;
    Weapon (*wep)() = nullptr;               // drawn anew for each one; none: empty hands
    Weapon (*wep2)(Weapon first) = nullptr;  // the other one
    Team team = Team::civil;
    bool police = false, syndi = false, criminal = false;
    TypeId (*type)() = civilian;
    AiState aiState = AiState::wander;
    SpriteId head = HumanLook::civilian_head, torso = HumanLook::civilian_torso, legs = HumanLook::human_legs;
    int headInd = -1, torsoInd = -1;  // always this face and outfit; -1: any of them
    Color legCol = c_white;
};

extern const HumanKind human_popo, human_mili, human_enfo, human_syndi, human_crim, human_hunters, human_ambu;
extern const HumanKind human_civi_suburb, human_civi_industry, human_civi_rich, human_civi_farm;

HumanRecord new_human(const HumanKind& kind);
