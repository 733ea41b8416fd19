// The weapons that people carry: how each looks, where it hangs, what it holds and costs. firing.h has how
// they fire, hand_weapons.cpp all rows of both.
#pragma once

#include <span>

#include "engine/ids.h"

// Saved people name their weapons by these numbers.
enum class Weapon : unsigned char {
    none,
    pistol,
    assault,
    repeater,
    sawedOff,
    tacShotgun,
    rpg,
    uzi,
    sniper,
    blaster,
    revolver,
    silencedPistol,
    grenadeLauncher,
    ak47,
    multiRpg,
    count
};

struct HandWeapon {
    const char* name = "";
    SpriteId held;                 // in the hands; its frames are the shot, from the last to the first
    SpriteId pickup;               // on the ground, in shops, and in the hands while something is done to it
    SpriteId back;                 // on the back
    int magazine = 0, backup = 0;  // rounds when full
    double torsoBend = 0;          // the shoulders turn by so much while it is drawn
    double backDir = 11, backAngle = 90, backDistance = 16;  // where it hangs, seen from the back's middle
    double muzzle = 16;                                      // from the hands to where shots start
    double barrel = 0;        // to its end in the picture, where shots flash; 0: none can be seen
    bool openBehind = false;  // a tube: each shot also blows fire and dust out of its rear end
    double lookAhead = 0;     // how far players see along their aim
    int price = 10;
};

const HandWeapon& hwep(Weapon weapon);
std::span<const Weapon> weapons_in_shops();  // in the order of the shelf
Weapon weapon_for_crate();                   // another one each time
