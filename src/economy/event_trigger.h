// Spots on the floor where players act on a place: shops, houses, panels of the home base.
#pragma once

#include <string_view>

#include "world/entity.h"

class objEventTrigger final : public GameObject {
public:
    void create() override {
        image_xscale = image_yscale = 0.5;  // the area that a player must touch
        image_blend = c_yellow;
        image_alpha = 0.4;
    }

    std::string_view trigger;  // what it opens: "restau", "hospital", "wepstore1", "toolstore1", "home" ...
    Vec2 inside;               // where in the building its visitors go
    Ref<GameObject> building;
    double circM = 1;  // size of its rings
};
