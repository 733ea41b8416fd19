// A thing for somebody's pocket, on the ground or on its way there.
#pragma once

#include "combat/supply_box.h"
#include "people/items.h"
#include "players/pickup.h"

// Players take it by walking over it or, with full pockets, change it for the chosen thing there with the
// action key.
class objItemItem final : public objItemPar {
public:
    void create() override;
    void contact(GameObject& by) override;
    void use(GameObject& by, objPlayerAction& probe) override;

    void hold(ItemId id, int count);
    ItemId getitem{};
    int getam = 0;

private:
    void be_pocketed();
};

class objEjectItem final : public Ejected {
public:
    ItemId item = ItemId::grenade;
    int am = 1;

private:
    SpriteId picture() const override;
    void land() override;
};

objItemItem& drop_item(Vec2 at, ItemId id, int count = 1);
// A player's weapons, and his key cards: no more of these may come to open a cage.
void leave_belongings(HumanTraits& fallen, int player, Vec2 at);
