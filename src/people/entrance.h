// The door of a house. People who live in the district come out of it into the street, and others go home
// through it.
#pragma once

#include <vector>

#include "engine/maths.h"
#include "world/countdown.h"
#include "world/entity.h"

struct HumanKind;
class objBuild;

class objEntrance final : public Instance {
public:
    void create() override;
    void step() override;
    void open();  // the leaf swings, and shuts again

    Ref<objBuild> owner;                     // `image_angle` leads out of it
    std::vector<const HumanKind*> spawnObj;  // who lives here; nobody in particular: whom the district sends

private:
    static constexpr double spawnTmrDef = 50, spawnTmrRnd = 300;
    Countdown spawnTmr = spawnTmrDef + random(spawnTmrRnd);

    const HumanKind* next_person() const;
};

// The leaf of a house door: it opens by itself, softly, and shuts again. `hinge` turns with the owner.
void open_house_door(Instance& owner, Vec2 hinge, Color colour);
