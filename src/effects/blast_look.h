// What players see of an explosion. What it does is objExplosion's (combat/explosion.h).
#pragma once

#include "engine/draw.h"
#include "engine/instance.h"

// How large a blast looks beside that of a car, and how long its fire burns.
struct BlastLook {
    double size = 1, time = 1;
    bool high = false;  // over the roofs, and the dust above them
};
inline constexpr BlastLook grenade_blast{0.7, 0.65}, shell_blast{0.85, 0.8}, house_blast{1.5, 1.5, true};

// A fire ball with sparks, flames, smoke, light and a burn on the ground.
void ef_explode(Vec2 at, BlastLook looks = {});
void burn_ground(Vec2 at, double size = 1);  // leaves no mark on open water
void ef_dust(const Rect& ground);            // rolls away from a house that has fallen

// The ball of fire: it bursts, rolls, darkens and goes off as smoke. It lights up all around.
class objBlastFire final : public Instance {
public:
    void create() override { image_speed = 0; }
    void step() override;

    double share() const { return age / life; }  // of its time that is over
    double sparks_share() const { return age / 28; }
    DrawRecord light() const;

    double age = 0, life = 60;  // steps; below 0 it is still to come
    double size = 1;
    bool high = false;
    bool leads = true;  // the first of several that belong together: sparks and light come from it
};

// The shock wave: a ring that grows to the reach of the blast, then runs out.
class objEfExplosion final : public Instance {
public:
    void create() override;
    void step() override;

    double xsgoal = 1;
};
