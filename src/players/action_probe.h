// The reach of an action key. Whoever acts creates one around itself; in its only step it asks everything
// near what the key would do there, and the best answer gets it, so that one action does one thing. Players
// read that answer beforehand.
#pragma once

#include <string>
#include <vector>

#include "world/entity.h"

enum class ActionKind : unsigned char { use, drag };

// Who comes first, however near the others are. Among equals it is the nearest, seen from a step ahead.
enum class Turn : unsigned char {
    doors,      // on whose ring one stands, and not beside a car that waits for him
    people,     // who can be answered, or given what they wait for
    wanted,     // what a quest asks players to take, and what heals who needs it
    things,     // to be used, taken or entered
    others,     // what is shut, or a step away
    greetings,  // from who has nothing else to say
    leftovers,  // what lies about
    friends     // stand about wherever something is to be had
};

// Before any car. Who is scratched may want to flee.
inline bool needs_healing(const GameObject& who) { return lt(who.hp, who.maxHp * 0.6); }

class objPlayerAction final : public GameObject {
public:
    void step() override;

    // For `use`: whoever would act on it calls this first, with what players read beside their key, and acts
    // only if it is true. Otherwise it was no more than a question, or something else has answered.
    bool claim(Turn turn, std::string deed = {});

    struct Answer {
        GameObject* by = nullptr;  // null: nobody
        Turn turn = Turn::friends;
        std::string deed;  // empty: nothing worth telling
    };
    Answer best_answer();

    Ref<GameObject> owner;        // who acts
    Ref<GameObject> specificObj;  // the only one that is asked, if set
    ActionKind typ = ActionKind::use;
    bool actionUsed = false;  // somebody has answered

private:
    struct Near {
        GameObject* one;
        double way;  // so far the hand must reach
    };
    std::vector<Near> all_near();  // the nearest first
    bool reaches(const GameObject& one, Vec2 from, double reach);
    double way_to(const GameObject& one);
    bool may_ask(const GameObject& one) const;

    bool asks = false;
    Answer heard;
};

// `size`: 2 for people, 0.5 for vehicles.
objPlayerAction& act_around(GameObject& owner, ActionKind typ = ActionKind::use, double size = 2);

// What the key of this person would do now.
objPlayerAction::Answer answer_around(GameObject& owner);
