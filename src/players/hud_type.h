// The kinds of panels that players have on the screen.
#pragma once

enum class HudType : unsigned char { human, car, mech, ship };
