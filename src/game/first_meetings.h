// Things that players have to destroy or open, who waits for a taxi, a hiding place and what is found for the
// pockets tell what they are for, once in each world: at the first of its kind, and only while nothing else
// is said.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "world/entity.h"

class FirstMeetings {
public:
    void step();

private:
    void put_off();
    void explain_pockets();
    void say(GameObject& about, std::string_view what, std::string words);

    std::vector<std::string_view> said;
    struct {
        Ref<GameObject> of;
        int words = 0;
    } latest;
};
