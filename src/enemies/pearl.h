// The heart of a visitors' nest. Plates of armour turn around it; they can be broken once all eggs are gone.
// Where it shatters a giant worm rises.
#pragma once

#include <array>
#include <vector>

#include "effects/lights.h"
#include "enemies/visitors.h"
#include "world/players.h"
#include "world/sfx.h"

class objVisPearlShield;

class objVisPearl final : public objAllPar {
public:
    void create() override;
    void on_alarm(int) override;  // raises its fort
    void step() override;
    void hurt(GameObject& by) override;
    void death(GameObject& by) override;
    void clean_up() override;
    void egg_lost();                             // or cut off
    void remind();                               // a player shot at armour that holds
    bool has_told() const { return words > 0; }  // what to do first

    int clearId = 0;        // its place in the list of objectives
    bool spawnFort = true;  // none stands yet
    int eggsSpawned = 0, eggsDestroyed = 0;
    std::vector<Ref<objVisPearlShield>> shield;
    double cola = 0;

private:
    void tell_what_is_left();
    bool is_covered_from(const GameObject& blast) const;
    void open_armour();

    std::array<bool, maxPlayers> hasHurtMe{};
    int words = 0;  // the latest
    Ref<objLight> myLight;
    Loop music{Loop::Volume::music};
};

// The pearl, bursting.
class objVisPearlDestEf final : public GameObject {
public:
    void create() override;
    void step() override;

    int clearId = 0;

private:
    Countdown start = 20;
};
