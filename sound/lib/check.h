// Nobody can listen to every sound after every change, so this measures them. The limits lie between what
// real noises measure and what made-up beeps and bursts do.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "sound/lib/signal.h"
#include "sound/lib/table.h"

struct Measures {
    std::vector<std::string> all;     // each with its figure and limit
    std::vector<std::string> faults;  // those that are over the limit
    void at_most(const std::string& what, double figure, double limit) {
        note(what, figure, limit, figure <= limit);
    }
    void at_least(const std::string& what, double figure, double limit) {
        note(what, figure, limit, figure >= limit);
    }

private:
    void note(const std::string& what, double figure, double limit, bool good);
};
Measures measure(const Sound& sound, const SoundRow& row);

// The first 0.3 s as the ear sorts it: 24 bands, in decibels below the loudest.
using Opening = std::vector<std::array<float, 24>>;
Opening opening(const Sound& sound);
double difference(const Opening& a, const Opening& b);

// The least difference that two sounds of the table must have; 0 if they needn't differ.
double wanted_difference(const SoundRow& a, const SoundRow& b);
