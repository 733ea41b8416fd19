// Helicopters. They fly only while the rotor turns at full speed, and stay at their height until the pilot
// changes it. Low ones cut down whoever stands below, and run into things; high ones pass over them.
#pragma once

#include "vehicles/craft.h"

class objHeli final : public objCraftPar {
public:
    void create() override;
    void seat_taken(GameObject& by) override;

    bool is_flying() const { return gt(z, 0); }
    int above() const { return static_cast<int>(z * 0.7); }  // 0: on the ground; up to 2 among people
    void touch(objAllPar& other);
    void stand_still();  // on the ground, wherever it was

    double propSpd = 0;                                      // of the rotors, in degrees a step
    double turning() const { return propSpd / propSpdMax; }  // share of its full speed
    double propAng = 0;
    static constexpr double propSpdMax = 24, zMax = 40;

protected:
    void meet_ground() override;
    void sound_engine() override {}  // the rotor is heard as long as it turns
    void follow_controls() override;
    void obey_controls() override;
    void move() override;

private:
    void spin_rotors();
    void climb(double direction);
    double lowest() const;
    Vec2 landing_place() const;
    void raise_dust();
    void cut(Vec2 hub);
    bool spares(const objAllPar& other) const;
    void blow_about();

    double zs = 0;  // climbs so much in a step
    Countdown dustTmr, cutTmr, windTmr;
    Loop roars;
};
