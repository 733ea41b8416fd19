// Four masks that stand for what the world is full of.
#pragma once
#include <filesystem>

#include "engine/sprite_data.h"

constexpr int bench_picture_count = 4;

// House corners, people, trunks, fences: half of the masks are precise polygons, and most are turned.
inline void load_bench_pictures() {
    SpriteTable table;
    const auto add = [&](MaskShape mask) {
        SpriteInfo& info = table.sprites.emplace_back();
        info.frames.push_back({{}, std::move(mask)});
    };
    const MaskPolygon octagon{
        8, {{{-10, -24}, {10, -24}, {24, -10}, {24, 10}, {10, 24}, {-10, 24}, {-24, 10}, {-24, -10}}}};
    const MaskPolygon bar{4, {{{-40, -6}, {40, -6}, {40, 6}, {-40, 6}}}};
    const MaskPolygon leg{4, {{{-40, 6}, {-28, 6}, {-28, 40}, {-40, 40}}}};
    add({MaskShape::Kind::polygons, -24, -24, 24, 24, {octagon}});
    add({MaskShape::Kind::polygons, -40, -6, 40, 40, {bar, leg}});
    add({MaskShape::Kind::circle, -12, -12, 12, 12, {}});
    add({MaskShape::Kind::box, -40, -6, 40, 6, {bar}});
    const auto folder = std::filesystem::temp_directory_path() / "collision_bench";
    std::filesystem::create_directories(folder);
    write_sprite_table(folder, table);
    load_sprite_data(folder);
    std::filesystem::remove_all(folder);
}
