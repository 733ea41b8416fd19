#include "economy/quests.h"

#include "world/game_speed.h"

void Quests::fade_overlays() {
    const double gsDef = game_speed().gsDef;
    questIconA += ((inQuest ? 0 : 1) - questIconA) * 0.05;
    if (inQuest && lt(questBlack, 1)) questBlack += 0.05 * gsDef;
    if (!inQuest && gt(questBlack, 0)) questBlack -= 0.02 * gsDef;
}

void Quests::ease_arrow(double gs) { targetArrA += (targetArrAG - targetArrA) * 0.1 * gs; }
