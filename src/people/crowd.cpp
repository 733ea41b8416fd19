#include "people/crowd.h"

#include "environment/day_clock.h"

void Crowd::count() {
    const DayClock& clock = day_clock();
    civMax = clock.night ? civHumMax * clock.humanSpawnM : civHumMax;
    civCur = civilians_about();
}
