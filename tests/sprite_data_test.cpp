// The sprite data that the build made, as the game reads it.
#include "engine/sprite_data.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <fstream>

#include "engine/files.h"
#include "sprites/environment.h"
#include "sprites/people.h"
#include "sprites/vehicles.h"
#include "test_folder.h"

namespace {

// The build's data folder, from which these tests only read; what they damage are files in their
// own test folder.
const std::string data = program_data_folder();

// Takes the cross product of each side with the point, and one negative result puts the point
// outside. This needs a convex polygon with its corners in the order that makes the inside
// positive: for a side from (0, 0) to (10, 0), the point (5, 3) gives 30 and (5, -3) gives -30.
// Points on a side count as covered, and fewer than three corners cover nothing.
bool covers(const MaskPolygon& polygon, float x, float y) {
    for (int i = 0; i < polygon.corner_count; ++i) {
        const MaskPoint a = polygon.corners[std::size_t(i)];
        const MaskPoint b = polygon.corners[std::size_t((i + 1) % polygon.corner_count)];
        if ((b.x - a.x) * (y - a.y) - (b.y - a.y) * (x - a.x) < 0) return false;
    }
    return polygon.corner_count > 2;
}

// A mask may be made of several convex parts, and being in one of them is enough. Only polygons
// are looked at, not the radius of a circle.
bool covers(const MaskShape& mask, float x, float y) {
    for (const MaskPolygon& polygon : mask.polygons)
        if (covers(polygon, x, y)) return true;
    return false;
}

TEST(SpriteData, EverySpriteOfTheTableIsThereWithFramesAndPlaces) {
    load_sprite_data(data);
    ASSERT_FALSE(sprite_data().sprites.empty());
    for (const SpriteInfo& sprite : sprite_data().sprites) {
        // An entry without a name must have no frames, and a named one must have some, so gaps in
        // the table stay recognisable.
        EXPECT_EQ(sprite.frames.empty(), sprite.name.empty()) << sprite.name;
        for (const FrameInfo& frame : sprite.frames) {
            EXPECT_LT(frame.quad.page, int(sprite_data().pages.size())) << sprite.name;
            EXPECT_GE(frame.quad.u0, 0) << sprite.name;
            EXPECT_LE(frame.quad.v1, 1) << sprite.name;
        }
    }
    EXPECT_EQ(sprite_by_name("leg_human"), spr::leg_human);
    EXPECT_EQ(sprite_info(spr::leg_human).companion, spr::leg_human_i);
    // An unknown name gives an id that tests as false, and the default id still leads to an entry,
    // one without frames.
    EXPECT_FALSE(sprite_by_name("no_such_sprite"));
    EXPECT_TRUE(sprite_info(SpriteId{}).frames.empty());
}

TEST(SpriteData, FramesWrapInBothDirections) {
    load_sprite_data(data);
    const SpriteInfo& legs = sprite_info(spr::leg_human);
    const int count = int(legs.frames.size());
    // Indices round down, not towards zero: -0.5 is the last frame, not the first. Whole rounds
    // drop out, so count + 2.4 is frame 2.
    for (const auto& [index, frame] :
         {std::pair{0.9, 0}, {-0.5, count - 1}, {count + 2.4, 2}, {-3.0 * count, 0}})
        EXPECT_EQ(&sprite_frame(legs, index), &legs.frames[std::size_t(frame)]) << index;
}

TEST(SpriteData, MasksFollowTheArt) {
    load_sprite_data(data);
    const MaskShape& lamp = sprite_info(spr::street_lamp).frames[0].mask;  // its foot, not its arm
    EXPECT_EQ(lamp.kind, MaskShape::Kind::circle);
    EXPECT_EQ(lamp.centre().x, 0);
    EXPECT_EQ(lamp.radius(), 6);

    const MaskShape& boat = sprite_info(spr::boat_jet).frames[0].mask;  // pointed at the bow
    EXPECT_TRUE(covers(boat, 0, 0));
    EXPECT_TRUE(covers(boat, 58, 0));
    // The same 18 pixels to the side are inside at the stern and outside at the bow, which a plain
    // box could not give.
    EXPECT_TRUE(covers(boat, -58, 18));
    EXPECT_FALSE(covers(boat, 58, 18));

    const MaskShape& hook = sprite_info(spr::mech_hook).frames[0].mask;  // open between its claws
    // One convex polygon would close the gap, so it takes at least two.
    EXPECT_GT(hook.polygons.size(), 1u);
    for (const SpriteInfo& sprite : sprite_data().sprites)
        for (const FrameInfo& frame : sprite.frames) EXPECT_LE(frame.mask.polygons.size(), 4u) << sprite.name;
}

TEST(SpriteData, PagesComeBackAsTheyWerePainted) {
    const std::filesystem::path folder = test_folder() / "pages";
    std::filesystem::create_directories(folder);
    const PageInfo page{700, 300, true};
    std::vector<std::uint8_t> pixels(std::size_t(page.width) * page.height * 4);
    const auto row = [&page](std::size_t pixel) { return int(pixel) / page.width; };
    const auto column = [&page](std::size_t pixel) { return int(pixel) % page.width; };
    for (std::size_t i = 0; i < pixels.size() / 4; ++i) {
        // Column 699 gives 233, so the slope fits into a byte over the whole width.
        const std::uint8_t soft = std::uint8_t(column(i) / 3);
        // Stripes run slantwise, 40 of every 90 pixels, to put hard edges at changing places in
        // the blocks. Row 260, column 30 gives 290 % 90 = 20, so it is on a stripe and clear;
        // column 90 gives 80 and gets the soft alpha of 30.
        const bool edge = (row(i) + column(i)) % 90 < 40, clear = row(i) > 200 && edge, plain = row(i) < 100;
        const std::array<std::uint8_t, 4> colour{std::uint8_t(plain ? 250 : soft),
                                                 std::uint8_t(edge && !plain ? 200 : 31), 90,
                                                 std::uint8_t(clear          ? 0
                                                              : row(i) > 250 ? soft
                                                                             : 255)};
        std::ranges::copy(colour, &pixels[4 * i]);
    }
    write_sprite_page(folder, page, 3, pixels);
    std::vector<Block> back;
    read_sprite_page(folder, page, 3, back);
    for (std::size_t i = 0; i < pixels.size() / 4; ++i) {
        // Blocks are 4 by 4 pixels, stored row by row: row 5, column 9 is in the second row of
        // blocks, third from the left, at place 1 * 4 + 1 = 5 within it.
        const int block = row(i) / 4 * blocks_along(page.width) + column(i) / 4;
        const std::uint32_t seen =
            unpack_block(back[std::size_t(block)])[std::size_t(row(i) % 4 * 4 + column(i) % 4)];
        ASSERT_NEAR(int(seen >> 24), pixels[4 * i + 3], 8) << column(i) << ", " << row(i);
        // The lowest byte is the first colour and the highest is alpha. Where alpha is 0 the
        // colour can't be seen, so it may come back as anything.
        for (std::size_t c = 0; c < 3 && pixels[4 * i + 3] > 0; ++c)
            ASSERT_NEAR(int(seen >> 8 * c & 255), pixels[4 * i + c], 8) << column(i) << ", " << row(i);
    }
    const auto file = folder / "page_3.dat";
    // Shorter by a single block, the page must be refused instead of being returned incomplete.
    std::filesystem::resize_file(file, std::filesystem::file_size(file) - sizeof(Block));
    EXPECT_THROW(read_sprite_page(folder, page, 3, back), std::runtime_error);
}

TEST(SpriteData, DamagedOrMissingFilesAreNamed) {
    const std::filesystem::path folder = test_folder() / "damaged";
    std::filesystem::create_directories(folder);
    // The folder must start out without a table: one left there would spoil this check and make
    // copy_file throw.
    EXPECT_THROW(read_sprite_table(folder), std::runtime_error);
    std::filesystem::copy_file(std::filesystem::path(data) / "sprites.dat", folder / "sprites.dat");
    std::filesystem::resize_file(folder / "sprites.dat", 5000);
    EXPECT_THROW(read_sprite_table(folder), std::runtime_error);
    // Opening the stream empties the file first, so nothing of the real table is left.
    std::ofstream(folder / "sprites.dat") << "something else entirely";
    EXPECT_THROW(read_sprite_table(folder), std::runtime_error);
}

}  // namespace
