// One tuning for every frame rate, and slow motion. Speeds, timers and easing steps are multiplied by a
// factor `gs`; alarms count frames and are not.
#pragma once

#include "world/entity.h"

struct GameSpeed {
    double hz = 60;          // steps a second that the game runs at: 30, 60 or 144
    double gsDef = 1;        // the factor at normal speed, 60 / hz
    double gs = 1;           // the world's factor now
    double gsCustomTmr = 0;  // 60ths of a second for which an effect still holds `gs`
    bool holdsPlayers = true;

    void set_hz(double steps_a_second);
    // Slow motion or a standstill, at a share of normal speed for some 60ths of a second. The newest wins.
    // The players may stay as quick as ever: then their keys do at once what they mean.
    void hold(double factor, double steps, bool players_too = true);
    void step();  // ends an effect and eases back to normal speed

    // Players get their full speed back at once when an effect ends, the world slowly.
    double gsPlayer() const { return holdsPlayers && gt(gsCustomTmr, 0) ? gs : gsDef; }
};

GameSpeed& game_speed();

// The share of the way to a goal that a step makes, where 60 steps a second make `rate` each. Things arrive
// at the same time and stop at the same place at every frame rate: x += (goal - x) * eased(0.1, gs).
constexpr double eased(double rate, double gs) { return rate * gs / (1 - rate + rate * gs); }

// Gives the instance its factor: at creation, and at the start of each Step.
void gs_init(GameObject& me);
void gs_step(GameObject& me);
void gs_step_driven(GameObject& me);  // for people, vehicles, mechs and ships, which players may drive
