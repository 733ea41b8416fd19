// What falls to the ground for players to pick up: above all the resources that they build and buy with.
#pragma once

#include "players/pickup.h"
#include "players/resources.h"

class ResourcePickup : public objItemPar {
public:
    void create() override;
    void contact(GameObject& by) override;
    void go_to(int player);  // whoever stands there

    const ResourceKind& kind;
    int getam = 1;     // so much of it
    double pitch = 0;  // of its sound; 0: a bit different each time

protected:
    explicit ResourcePickup(Resource resource) : kind(resource_kinds()[resource]) {}
};

template <Resource resource>
class ItemOf final : public ResourcePickup {
public:
    ItemOf() : ResourcePickup(resource) {}
};

// A power cell. It glows, and nobody has ever too many.
template <>
class ItemOf<Resource::itmCells> final : public ResourcePickup {
public:
    ItemOf() : ResourcePickup(Resource::itmCells) {}
    void create() override;
    void contact(GameObject& by) override;
    void clean_up() override;

private:
    Ref<Instance> mylight;
};

using objItemCash = ItemOf<Resource::itmCash>;  // in thousands
using objItemTools = ItemOf<Resource::itmTools>;
using objItemCell = ItemOf<Resource::itmCells>;

// What broken things and fallen people leave behind: drop<Resource::itmWood>(position())
template <Resource resource>
ResourcePickup& drop(Vec2 at) {
    return instance_create<ItemOf<resource>>(at.x, at.y);
}
