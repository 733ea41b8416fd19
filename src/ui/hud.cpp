#include "ui/hud.h"

Hud::Hud() {
    player[1].hudX = 0.85;
    player[2].hudX = 0.38;
    player[3].hudX = 0.62;
}
