// The key of a vehicle, where its owner fell. Players take it with the action key: the vehicle is theirs
// then. Nobody holds more than one.
#pragma once

#include "players/pickup.h"

class objItemCarKey final : public objItemPar {
public:
    void use(GameObject& by, objPlayerAction& probe) override;

    Ref<GameObject> car;
};

void drop_car_key(Vec2 at, GameObject& car);
