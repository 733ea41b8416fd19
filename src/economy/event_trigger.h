// Spots on the floor where players act on a place: shops, houses, panels of the home base.
#pragma once

#include <initializer_list>
#include <string>

#include "people/human.h"
#include "world/countdown.h"

class objBuild;

// What a spot opens. The one for mechs in the hangar has nothing to offer.
enum class Opens : unsigned char {
    none,
    restaurant,
    hospital,
    weaponStore,
    toolStore,
    home,
    map,
    modShip,
    modMech
};

// It glows, and sends out rings while a player stands on it.
class objEventTrigger final : public GameObject {
public:
    void create() override;
    void step() override;
    void contact(GameObject& by) override;
    void use(GameObject& by, objPlayerAction& probe) override;
    double reached_from() const override { return 96; }  // from behind a car that is parked before it

    Opens trigger = Opens::none;
    Vec2 inside;  // where in the building its visitors go
    Ref<GameObject> building;
    double circM = 1;  // size of its rings

private:
    using Service = objHuman::Visit::Service;
    bool heals(const objHuman& person) const;
    bool is_blocked_for(const objHuman& person) const;
    bool is_offered_ride(const objHuman& person) const;
    void serve(objHuman& person);
    void enter(objHuman& person, Service service, SoundId sound);
    void chime(SoundId sound) const;

    int touchTmr = 0;  // steps for which rings go out from it
    Countdown efTmr;   // until the next ring
    int refused = 0;   // its last words
};

// "Restaurant left": to the nearest of these. Empty: none is near.
std::string way_to_shop(Vec2 from, std::initializer_list<Opens> kinds);

// Puts one before the front of a building, which takes it along when it falls.
void open_to_players(objBuild& house, Opens kind, Color colour);
