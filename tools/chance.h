// Chance for the tools that try things out: the same seed does the same on every machine.
#pragma once
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <iterator>
#include <random>
#include <string>
#include <vector>

class Chance {
public:
    explicit Chance(unsigned seed) : numbers(seed) {}
    int below(int limit) { return static_cast<int>(numbers() % static_cast<unsigned>(limit)); }
    std::size_t below(std::size_t limit) { return limit == 0 ? 0 : numbers() % limit; }
    bool one_in(int times) { return below(times) == 0; }
    template <class List>
    const auto& of(const List& list) {
        return list[below(std::size(list))];
    }
    std::string of(std::initializer_list<const char*> list) { return list.begin()[below(list.size())]; }

private:
    std::mt19937 numbers;
};

// The number after a name on the command line, as in --games 20.
inline int number_after(const std::string& name, int otherwise, const std::vector<std::string>& arguments) {
    const auto found = std::ranges::find(arguments, name);
    return found == arguments.end() || found + 1 == arguments.end() ? otherwise
                                                                    : std::atoi((found + 1)->c_str());
}

// So that each run tries something new.
inline int any_seed() { return static_cast<int>(std::random_device()() % 1000000000); }

// What the game tells of its worlds is of no use among many of them.
inline void silence(std::FILE* stream) {
    if (!std::freopen("/dev/null", "w", stream)) std::abort();
}
