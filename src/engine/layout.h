// How a file is laid out, told once for both ways: by a function that hands each value, in the order of the
// file, to a Writing or to a Reading.
//
//     template <class File>
//     void pass(File& file, Ship& ship) {
//         file.text(ship.name);
//         file.whole(ship.hull, 0, 2);
//     }
//
// The medium is whatever takes and gives numbers and texts: a BufferWriter and a BufferReader, for example.
#pragma once

#include <cmath>
#include <string>
#include <string_view>
#include <vector>

#include "engine/color.h"

// Finds the value of an enum by the name that name_of() gives it. Others have a find_name() of their own.
template <class Enum>
requires std::is_enum_v<Enum>
bool find_name(std::string_view name, Enum& found) {
    for (int i = 0; i < static_cast<int>(Enum::count); ++i)
        if (name_of(static_cast<Enum>(i)) == name) return found = static_cast<Enum>(i), true;
    return false;
}

template <class Medium>
class Writing {
public:
    static constexpr bool reads = false;

    void real(double value, double = 0, double = 0) { medium.number(value); }
    template <class Whole>
    void whole(Whole value, int, int) {
        medium.number(static_cast<double>(value));
    }
    void colour(Color value) { medium.number(value.packed()); }
    void text(std::string_view value) { medium.text(value); }
    template <class Named>
    void name(const Named& value) {
        medium.text(name_of(value));
    }
    int count(std::size_t items) {
        medium.number(static_cast<double>(items));
        return 0;
    }
    template <class Item, class Each>
    void each(std::vector<Item>& items, int, Each each) {
        for (Item& item : items) each(item);
    }

    Medium medium;
};

// What doesn't lie within its bounds changes nothing, and is remembered.
template <class Medium>
class Reading {
public:
    static constexpr bool reads = true;

    explicit Reading(Medium from) : medium(std::move(from)) {}

    template <class Real>
    void real(Real& value, double low = -1e6, double high = 1e6) {
        const double read = medium.number();
        if (demand(read >= low && read <= high)) value = static_cast<Real>(read);
    }
    template <class Whole>
    void whole(Whole& value, int low, int high) {
        const double read = medium.number();
        if (demand(read >= low && read <= high && read == std::floor(read)))
            value = static_cast<Whole>(static_cast<int>(read));
    }
    void colour(Color& value) {
        int packed = value.packed();
        whole(packed, 0, 0xFFFFFF);
        value = packed;
    }
    void text(std::string& value) { value = medium.text(); }
    template <class Named>
    void name(Named& value) {
        demand(find_name(medium.text(), value));
    }
    int count(std::size_t) {
        int items = 0;
        whole(items, 0, 1 << 24);
        return items;
    }
    // A wrong count ends with the file.
    template <class Item, class Each>
    void each(std::vector<Item>& items, int count, Each each) {
        while (count-- > 0 && !is_damaged()) each(items.emplace_back());
    }

    bool demand(bool sound) {
        odd |= !sound;
        return sound;
    }
    bool is_damaged() const { return medium.failed(); }         // it ends early, or is no such file
    bool makes_sense() const { return !odd && !is_damaged(); }  // and each value is one that can be

    Medium medium;

private:
    bool odd = false;
};
