// A package that somebody hid where a side path ends. Whoever finds them all has found them all.
#pragma once

#include "players/pickup.h"

class objHiddenPack final : public objItemPar {
public:
    void create() override;
    void contact(GameObject& by) override;
    void touch(objAllPar& other);

    int clearId = -1;  // its place in the list of objectives
};
