// What happens when the trigger of a weapon is pulled, as constant rows. What a row leaves out is as a pistol
// has it. All times are steps.
#pragma once

#include "combat/bullets.h"
#include "combat/hand_weapons.h"
#include "engine/audio.h"
#include "sounds/combat.h"

enum class Trigger : unsigned char { held, pressed, released };  // when it fires

struct Firing {
    Trigger weppress = Trigger::pressed;
    // People who act by themselves come closer than farDis, keep away closeDis and fire from shootDis on.
    double farDis = 350, closeDis = 250, shootDis = 500;

    struct Shot {
        TypeId (*type)() = type_of<objBullet>;
        double speed = 33, speedVaries = 0;
        double dmg = 2;
        double start = -1;  // steps that it flies, -1 for no limit
        double spread = 1;  // degrees to either side
        Color colour = c_yellow;
        SpriteId sprite;               // if it is not the type's
        double length = 0, width = 0;  // its scales, if they are not the type's
        SoundId hitSnd;
        int pellets = 1;
        double fanStart = 0, fan = 0;  // pellets: the first one's way from the aim, and from each to the next
    } shot;
    int rounds = 1;  // that it takes
    double wepCool = 15, dryCool = 15;

    // Felt by who fires
    double shake = 4;
    double push = 0;  // backwards
    double moveM = 0.8;
    double torsoKick = 8, headKick = 0;  // degrees, to one side or the other

    struct Noise {
        SoundId sound = snd::shot_pistol;
        double gain = 0.5, pitch = 0.9, pitchVaries = 0.2;
        Falloff falloff{250, 1000};
    } noise;
    SoundId drySnd = snd::wep_dry, cockSound = snd::wep_cock, reloadSnd = snd::wep_reload;

    double reload = 60, reloadBend = 33;  // how long it takes, and how far the weapon is turned for it
};

const Firing& firing(Weapon weapon);
