// What players meet for the first time in a world tells what it is for or what to do about it, and so does
// what they have found for their pockets. It waits until nobody else speaks, and mostly until nobody fights
// or has a quest that hurries him. Over a player's panel it then stays.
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
    void say(GameObject& about, GameObject& teller, const Lesson* lesson, std::string_view what,
             std::string words);

    std::vector<std::string_view> said;
    struct {
        Ref<GameObject> of;
        const Lesson* lesson = nullptr;  // null: about something in his pockets
        int words = 0;
    } latest;
};
