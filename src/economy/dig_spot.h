// Loose earth over buried loot: each blow of a shovel lays more of it bare, the fourth brings it up.
#pragma once

#include "engine/draw.h"
#include "world/entity.h"

class objHuman;

inline constexpr Color earth_colour = make_colour_rgb(70, 50, 30);

class objDigSpot final : public objAllPar {
public:
    void create() override;
    void on_alarm(int number) override;
    void use(GameObject& by, objPlayerAction& probe) override;  // whoever has a shovel begins to dig

    void dig();               // one blow
    DrawRecord loot() const;  // what shows of it

    int clearId = -1;  // its place in the list of objectives
    enum class Buried : unsigned char { treasure, ammo, weapon };
    Buried digGet = choose(Buried::treasure, Buried::ammo, Buried::weapon);

private:
    enum Alarm : int { glitter };
    void bring_up();
};

// What the shovel of this person gets to, whichever way he faces.
objDigSpot* buried_near(const objHuman& person);
