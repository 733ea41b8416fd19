// Buildings: stacks of storeys that break down one by one under fire. Where they stand and what they look
// like is for the districts to say, in making/biomes/:
//
//     auto& shop = put_building<objRestau>(at.to(0, 0), {.sprite = spr::build_restaurant, .layers = 4,
//                                                        .colour = ..., .roof = ..., .blueprint =
//                                                        &bp_restau});
//     shop.attach(lamp);   // sinks with its roof, and goes with it
#pragma once

#include <optional>

#include "sprites/world.h"
#include "world/layered.h"

class objBuild;

// Furnishes a building once, in the frame after it was put there: turns it towards its road, sets up lamps,
// benches and doors around it. The blueprints of the game are in blueprints.h.
struct Blueprint {
    std::string_view name;
    void (*furnish)(objBuild& house);
};

struct BuildingLooks {
    SpriteId sprite;  // frame 0: a storey, 1: the lowest one, 2: the roof
    int layers = 8;
    double height = 0.03;  // of a storey
    double growth = 0.03;  // how much wider than the one below each storey is; below 0 they taper
    Color colour, roof;    // from the foot to the top
    bool eaves = false;    // frame 3 is its wall below the roof, without windows
    int ruin = 1;          // it falls altogether when no more than so many storeys are left
    const Blueprint* blueprint = nullptr;
    std::optional<double> angle;  // where its front points; else one of the four, by chance
};

BuildingLooks family_house();  // one of many, in any light colour

class objBuild : public Layered {
public:
    void create() override;
    void on_alarm(int number) override;
    void hurt(GameObject& by) override;
    void destroy() override;

    void dress(const BuildingLooks& looks);
    void build();             // anew, with the looks and the angle that it has by now
    double battered() const;  // 0: whole, 1: about to fall altogether

    // Hands it something to take along: a lamp, a roof detail, the spot before its door.
    template <class Part>
    void attach(Part& part) {
        double* height = nullptr;
        if constexpr (requires { part.plx; }) height = &part.plx;
        parts.push_back({part, height});
    }

    // Ordered by players: bare walls that nobody bumps into. They rise, and get a roof of wood, until the
    // builder is done.
    void start_construction();
    void rise(double share);
    virtual void finish_construction();

    const Blueprint* propScript = nullptr;
    int layerDest = 1;
    double layerHpDef = 15;  // damage that breaks one storey
    bool eaves = false;      // its highest storey has no windows
    bool hasDoor = true;     // a blueprint may give it one
    bool spawnHere = false;  // players come back to life here
    bool constructed = true;
    double risen = 1;             // share of its height
    Ref<GameObject> myFloorMask;  // keeps the ground free until it is constructed

protected:
    virtual double loss_by(const GameObject& by) const;  // of its health, by a hit
    void break_storeys(double damage);                   // they fall one after the other

private:
    struct Part {
        Ref<Instance> part;
        double* height;  // its own, valid as long as it lives
    };
    enum Alarm { furnish, fall, smoulder };

    void lose_storey();
    void smoke_on();
    void raze();

    std::vector<Part> parts;
    double layerBreakStack = 0;  // storeys that it still has to lose
    signed char hitter = -1;     // the player who hit it last
    Color finColTop, finColBot;  // its colours and the height of a storey, while it is under construction
    double finHeight = 0;
};

template <class House>
House& put_building(Vec2 at, const BuildingLooks& looks) {
    House& house = instance_create<House>(at.x, at.y);
    house.dress(looks);
    return house;
}

struct objBuildPlain final : objBuild {};   // ordinary houses; they fade when seen from far away
struct objBuildTall final : objBuild {};    // they stand above people
struct objBuildModule final : objBuild {};  // the city's garage
struct objHospital final : objBuild {};
struct objPoliceStation final : objBuild {};

// Spare: a small house on stilts at the shore.
struct objShoreApp final : objBuild {
    void create() override;
};

// Places to go to, with a sign that turns on the roof.
class objSignedBuild : public objBuild {
public:
    void create() override;

    const SpriteId sign;
    const Color signCol;
    double signInd = 0, signAng = 0;  // its look, and the angle that it turns from

protected:
    objSignedBuild(SpriteId sign, Color colour) : sign(sign), signCol(colour) {}
};
struct objRestau final : objSignedBuild {
    objRestau() : objSignedBuild(spr::sign_restaurant, c_white) {}
};
struct objWepStore final : objSignedBuild {
    objWepStore() : objSignedBuild(spr::sign_weapon_store, c_orange) {}
};
struct objToolStore final : objSignedBuild {
    objToolStore() : objSignedBuild(spr::sign_tool_store, c_orange) {}
};
