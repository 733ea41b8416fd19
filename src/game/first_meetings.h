// Things that players have to destroy or open, and who waits for a taxi, tell how it is done, once in each
// world: when somebody comes near the first of its kind, and not while he reads what a key does.
#pragma once

#include <string_view>
#include <vector>

#include "world/entity.h"

class FirstMeetings {
public:
    void step();

private:
    void put_off();

    std::vector<std::string_view> said;
    struct {
        Ref<GameObject> of;
        int words = 0;
    } latest;
};
