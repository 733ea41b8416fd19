// Electric barriers of the syndicate maze: a generator and the beam that it feeds.
#pragma once

#include "enemies/syndi_machine.h"

// The beam. It throws back whatever touches it, as long as it is on.
class objSyndiElec final : public objAllPar {
public:
    void create() override;
    void step() override;
    void contact(GameObject& by) override;

    bool on = true;
    bool flickers = false;  // it is about to come back
    bool destr = false;     // fades and is gone
    double spin = 0;        // degrees a step

private:
    void hum();

    Loop humming;
    double pitch = 1;
};

class ElecGenerator : public SyndiMachine {
public:
    void create() override;
    void on_alarm(int) override;  // now it has its place and length
    void step() override;
    void hurt(GameObject& by) override;
    void destroy() override;

    double elecLengthM = 1;  // of the beam, in its usual length

protected:
    virtual Vec2 beam_place() const { return position(); }
    virtual double beam_spin() const { return 0; }
    virtual bool switches() const { return false; }
    virtual bool shielded() const { return true; }  // only blasts hurt it
    void blow_up() override;

private:
    Ref<objSyndiElec> myElec;
    bool on = true;
    Countdown shiftTmr;
    double shiftOnTime = 50, shiftOffTime = 50;
};

// Spare: its beam begins at its emitter.
class objSyndiElecGen final : public ElecGenerator {
public:
    bool typ = false;  // goes on and off, and is shielded

protected:
    Vec2 beam_place() const override { return position() + polar(112 * elecLengthM, image_angle); }
    bool switches() const override { return typ; }
    bool shielded() const override { return typ; }
};

// Spare: its beam turns around it.
class objSyndiElecSpin final : public ElecGenerator {
protected:
    double beam_spin() const override { return choose(1, 2) * choose(1, -1); }
};
