/*
 * Saves files into a folder of its own, damages or interrupts them, and checks what can be loaded
 * afterwards. The fixture sets that folder before a test and removes it afterwards, so no test
 * finds another's files. Two tests let an accident happen at a chosen call within a save and raise
 * the number of that call until the save ends before it is reached, which tries all of them
 * without knowing how many there are. Parsing of JSON and the lookup of named things are checked
 * at the end without the folder.
 */
#include "engine/files.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <cstring>
#include <filesystem>
#include <nlohmann/json.hpp>

#include "broken_disk.h"
#include "engine/json.h"
#include "engine/layout.h"
#include "engine/names.h"
#include "test_folder.h"

using namespace std::chrono_literals;

class Files : public testing::Test {
protected:
    const std::string folder = (test_folder() / "data").string();

    void SetUp() override { data_folder_set(folder); }
    void TearDown() override { std::filesystem::remove_all(folder); }
    // Counts whatever lies there, with the remains of broken saves; an empty iterator stands for
    // the end.
    static auto files_in(const std::string& folder) {
        return std::distance(std::filesystem::directory_iterator(folder), {});
    }
};

TEST_F(Files, ASavedBufferComesBackAndDamageIsNoticed) {
    BufferWriter writer;
    writer.number(16777215);
    writer.text("objHuman");
    writer.number(-0.5);
    ASSERT_TRUE(writer.save("level"));
    // Two numbers of 4 bytes, and 8 letters with one byte for their end: 4 + 9 + 4.
    EXPECT_EQ(writer.bytes().size(), 17u);

    auto reader = BufferReader::load("level");
    ASSERT_TRUE(reader);
    EXPECT_EQ(reader->number(), 16777215);
    EXPECT_EQ(reader->text(), "objHuman");
    EXPECT_EQ(reader->number(), -0.5);
    // Asked before anything is read past the end, as that sets failed for good.
    EXPECT_TRUE(reader->at_end() && !reader->failed());
    EXPECT_EQ(reader->number(), 0);
    EXPECT_EQ(reader->text(), "");
    EXPECT_TRUE(reader->failed());

    // 7 bytes are the first number and three letters of the text.
    BufferReader cut(writer.bytes().substr(0, 7));
    cut.number();
    EXPECT_EQ(cut.text(), "") << "a text without its end";
    EXPECT_TRUE(cut.failed());

    // The range is 0 to 3: below it, above it, not whole, not a number, and too big for an int. A
    // plain comparison with the limits would let NaN through, as all such comparisons are false.
    for (const double wrong : {-1.0, 4.0, 2.5, std::numeric_limits<double>::quiet_NaN(), 1e30}) {
        BufferWriter bad;
        bad.number(wrong);
        Reading file(BufferReader(bad.bytes()));
        int value = 2;
        file.whole(value, 0, 3);
        EXPECT_FALSE(file.makes_sense()) << wrong;
        EXPECT_TRUE(value == 2 || file.is_damaged()) << wrong;
    }
}

TEST_F(Files, NamesStayInTheFolder) {
    ASSERT_TRUE(file_save("profile", "old"));
    EXPECT_FALSE(file_load("missing"));
    // An empty name, the folder above, separators of both kinds and a drive: none may lead out of
    // the folder or be taken for a file in it.
    for (const char* name : {"", "..", "../out", "a/b", "a\\b", "C:x"}) {
        EXPECT_FALSE(file_save(name, "x")) << name;
        EXPECT_FALSE(file_exists(name)) << name;
    }
}

// Whatever happens at whichever call: the old file or the new one is there, and the answer is true.
TEST_F(Files, ASaveThatIsCutShortLeavesAWholeFile) {
    // Each content has its own letter and length, so a mixture or a cut file equals none of them.
    const std::string before(5000, 'a'), after(300000, 'b'), of_another_game(70000, 'c');
    // One makes the call fail, one ends the process on the spot without any tidying, and one lets
    // a second process save the same file in between.
    const Accident full_disk = [] { return false; }, killed = []() -> bool { _exit(1); },
                   another_game_saves = [&] {
                       return in_another_game([&] { EXPECT_TRUE(file_save("level", of_another_game)); });
                   };
    // Starts from the old file each time, and tells whether the accident happened at all; it
    // doesn't once call is beyond the last one.
    const auto save_with = [&](const Accident& accident, int call) {
        EXPECT_TRUE(file_save("level", before));
        bool saved = false;
        const bool happened = with_accident(call, accident, [&] { saved = file_save("level", after); });
        const std::string found = file_load("level").value_or("nothing");
        // A save that says it worked must have left the new text and one that says it failed the
        // old. Only another game that saved meanwhile may have put its own there.
        EXPECT_TRUE(found == (saved ? after : before) || (saved && happened && found == of_another_game))
            << call;
        return happened;
    };
    int calls = 0;
    while (save_with(full_disk, calls + 1)) ++calls;
    EXPECT_GT(calls, 16);
    for (int call = 1; call <= calls; ++call) {
        EXPECT_TRUE(save_with(another_game_saves, call));
        // Run in a second process, as this accident ends the one it happens in. The file is then
        // looked at from here.
        EXPECT_FALSE(in_another_game([&] { save_with(killed, call); }));
        EXPECT_EQ(file_load("level"), before) << call;
    }
    EXPECT_GT(files_in(folder), 1) << "what was cut short lies there still";
    // Made an hour old, so that setting the folder again clears the remains away; the saved level
    // is just as old and must stay.
    for (const auto& file : std::filesystem::directory_iterator(folder))
        std::filesystem::last_write_time(file, std::filesystem::file_time_type::clock::now() - 1h);
    data_folder_set(folder);
    EXPECT_EQ(files_in(folder), 1);
    EXPECT_EQ(file_load("level"), before);
}

TEST_F(Files, TheLogTellsWhyNothingWasSaved) {
    for (int call = 1;; ++call) {
        testing::internal::CaptureStderr();
        const bool was_full = with_accident(
            call, [] { return false; }, [] { (void)file_save("level", "new"); });
        const std::string log = testing::internal::GetCapturedStderr();
        // Reached only after the captured output was fetched, so the loop never leaves with stderr
        // still caught.
        if (!was_full) break;
        EXPECT_NE(log.find(std::strerror(ENOSPC)), log.npos) << call << ": " << log;
    }
}

TEST(Json, DamagedTextIsNull) {
    EXPECT_EQ(json_stringify(json_parse("[1, [\"a\", 0.1]]")), "[1,[\"a\",0.1]]");
    // The beginning could be read, but half a list would look like a whole one.
    EXPECT_EQ(json_stringify(json_parse("[1, [\"a\"")), "null");
}

TEST(Names, AnotherKindOfThingIsNotFound) {
    static const int row = 5;
    // The lookup gives back this very address, so the row is static and outlives the test.
    asset_add("test_row", &row);
    EXPECT_EQ(asset_get_index<const int*>("test_row"), &row);
    // The type is part of the question: a wrong one finds nothing rather than a pointer to
    // something else.
    EXPECT_EQ(asset_get_index<const double*>("test_row"), nullptr);
    EXPECT_EQ(asset_get_index<const int*>("test_Row"), nullptr);
}
