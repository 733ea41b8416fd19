// A table with an element for each value of an enum that ends with `count`.
#pragma once

#include <algorithm>
#include <array>
#include <cstddef>

//     constexpr EnumTable<FloorEf, std::string_view> names({"", "grass", ...});
//     names[FloorEf::grass]
// A list that is too long or too short does not compile. Rows may begin with their value, as `id`: then a row
// in the wrong place does not compile either.
template <class Enum, class T>
class EnumTable {
public:
    static constexpr std::size_t count = static_cast<std::size_t>(Enum::count);

    constexpr EnumTable() = default;
    template <std::size_t rows>
    constexpr explicit EnumTable(const T (&list)[rows]) {
        static_assert(rows == count, "the list needs a row for each value of the enum");
        std::copy(list, list + rows, all.begin());
        if constexpr (requires { all[0].id; }) {
            for (std::size_t i = 0; i < count; ++i)
                if (all[i].id != static_cast<Enum>(i)) throw "the rows stand in the order of the enum";
        }
    }

    constexpr T& operator[](Enum value) { return all[static_cast<std::size_t>(value)]; }
    constexpr const T& operator[](Enum value) const { return all[static_cast<std::size_t>(value)]; }

    constexpr auto begin() { return all.begin(); }
    constexpr auto end() { return all.end(); }
    constexpr auto begin() const { return all.begin(); }
    constexpr auto end() const { return all.end(); }

    // The value that has this element, the first value if none has it.
    constexpr Enum find(const T& element) const {
        const auto found = std::find(all.begin(), all.end(), element);
        return static_cast<Enum>(found == all.end() ? 0 : found - all.begin());
    }

private:
    std::array<T, count> all{};
};
