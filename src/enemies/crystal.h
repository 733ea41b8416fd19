// A crystal of the visitors, guarded by the syndicate.
#pragma once

#include "world/entity.h"

class objVisCrystal final : public objAllPar {
public:
    void create() override;
    void step() override;
    void contact(GameObject& by) override;
    void hurt(GameObject& by) override;
    void death(GameObject& by) override;

    int clearId = 0;  // its place in the list of objectives
    double cola = 0;
    double lightSpin = 0;  // angle of its glow

private:
    void throw_shards(int count, double slowest, double speed, bool far) const;
};
