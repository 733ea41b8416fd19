// What players take up by walking or driving over it. It lies still; shots and movers pass.
#pragma once

#include <string>

#include "engine/maths.h"
#include "sounds/economy.h"
#include "world/entity.h"

class objItemPar : public objAllPar {
public:
    void create() override;

protected:
    // How it shows that it was taken: a flash, and words that rise.
    struct Taking {
        Color colour = c_white;
        double flash = 0.9;  // how bright
        std::string text;
        double size = 1.3, drift = -0.5, above = 0;  // of the words
        SoundId sound = snd::item_pickup;
        double pitch = 0.8 + random(0.5), heard = 1000;
    };
    void be_taken(const Taking& taking);  // and is gone
};
