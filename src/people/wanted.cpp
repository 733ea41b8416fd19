#include "people/wanted.h"

void Wanted::forget_slowly(int slot, double gs) {
    if (le(notorAm[slot], 0) || pwanted[slot] != -1) return;
    notorTmr[slot] -= gs;
    if (gt(notorTmr[slot], 0)) return;
    notorTmr[slot] = notorTmrDef;
    notorAm[slot] -= 1;
}
