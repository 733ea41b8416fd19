#include "vehicles/traffic.h"

void Traffic::cool_down(double gs) {
    if (gt(popoSpawnCool, 0)) popoSpawnCool -= gs;
    if (gt(ambuSpawnCool, 0)) ambuSpawnCool -= gs;
}
