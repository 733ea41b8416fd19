// What falls to the ground for players to pick up: above all the five resources that they build and buy with.
#pragma once

#include <array>
#include <string_view>

#include "players/pickup.h"
#include "players/resources.h"

struct Resource {
    std::array<int, maxPlayers> Resources::*counter;
    Color colour;
    double flash;  // how bright it is when somebody takes one
    std::string_view unit;
    double drift;  // of its words
    std::array<SoundId, 2> sounds;
};

class ResourcePickup : public objItemPar {
public:
    void create() override;
    void contact(GameObject& by) override;

    int getam = 1;  // so much of it

protected:
    explicit ResourcePickup(const Resource& resource) : resource(resource) {}

private:
    const Resource& resource;
};

class objItemCash final : public ResourcePickup {
public:
    objItemCash();  // in thousands
};
class objItemWood final : public ResourcePickup {
public:
    objItemWood();
};
class objItemStone final : public ResourcePickup {
public:
    objItemStone();
};
class objItemTools final : public ResourcePickup {
public:
    objItemTools();
};

// A power cell. It glows, and nobody has ever too many.
class objItemCell final : public objItemPar {
public:
    void create() override;
    void contact(GameObject& by) override;
    void clean_up() override;

private:
    Ref<Instance> mylight;
};

// What broken things and fallen people leave behind.
void drop_cash(Vec2 at);
void drop_wood(Vec2 at, double angle);
void drop_stone(Vec2 at, Color colour);
void drop_tools(Vec2 at);
void drop_cell(Vec2 at);
