// A player who fights with the hands of a human being: they react late, and never aim quite well.
#pragma once
#include "engine/maths.h"
#include "world/entity.h"

enum class Hand : unsigned char { mouse, clumsy, stick, lock };  // a clumsy one has a mouse, too
inline constexpr Hand hands[] = {Hand::mouse, Hand::clumsy, Hand::stick, Hand::lock};
constexpr const char* name_of(Hand hand) {
    constexpr const char* names[] = {"mouse", "clumsy", "stick", "locked"};
    return names[static_cast<int>(hand)];
}

class Fighter {
public:
    explicit Fighter(Hand device);

    // Each for one step
    void fight(const GameObject* enemy);
    void run_about(Vec2 home, bool goes_there);
    bool needs_gun();  // is out of rounds, and goes to get some from a weapon that lies there
    void leave(const GameObject* enemy, bool runs);
    // Past who shoots at him, and elsewhere where something stands in the way, or the syndicate's ground
    // begins.
    void dodge(const GameObject* enemy);

    void let_go();

    bool loots = false;  // takes a better gun that somebody has left, too

private:
    bool has_mouse() const { return hand == Hand::mouse || hand == Hand::clumsy; }
    bool is_stuck(Vec2 here);
    void run(double where, bool runs = true);
    void point_at(Vec2 at);

    Hand hand;
    Ref<const GameObject> foe;
    int watched = 0, steady = 0, straight = 0, fleeing = 0, walked = 0;
    Vec2 was;         // some steps ago
    Vec2 slip;        // of the mouse, in pixels
    double turn = 0;  // of the thumb, in degrees
    double way = 0;
    bool clicks = false;
};

struct HumanKind;
Vec2 free_place(double distance);  // from him; 0: anywhere in the picture
void send_officer(Vec2 at, const HumanKind& kind);
