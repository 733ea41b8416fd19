// Things that players have to destroy or open, who waits for a taxi, a hiding place, the line to a friend who
// is too far away and what is found for the pockets tell what they are for, once in each world: at the first
// of its kind, and only while nobody fights or has a quest that hurries him. It waits until nobody else
// speaks. Over a player's panel it then stays.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "world/entity.h"

struct Lesson;

class FirstMeetings {
public:
    void step();

private:
    bool may_tell(const Lesson* lesson) const;
    void put_off();
    void explain_pockets();
    void say(GameObject& about, const Lesson* lesson, std::string_view what, std::string words);

    std::vector<std::string_view> said;
    struct {
        Ref<GameObject> of;
        const Lesson* lesson = nullptr;  // null: about something in his pockets
        int words = 0;
    } latest;
};
