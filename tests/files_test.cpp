#include "engine/files.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <nlohmann/json.hpp>

#include "engine/json.h"
#include "engine/names.h"
#include "test_folder.h"

class Files : public testing::Test {
protected:
    const std::string folder = (test_folder() / "data").string();

    void SetUp() override { data_folder_set(folder); }
    void TearDown() override { std::filesystem::remove_all(folder); }
};

TEST_F(Files, ASavedBufferComesBackAndDamageIsNoticed) {
    BufferWriter writer;
    writer.f32(16777215);
    writer.text("objHuman");
    writer.f32(-0.5);
    ASSERT_TRUE(writer.save("level"));
    EXPECT_EQ(writer.bytes().size(), 17u);

    auto reader = BufferReader::load("level");
    ASSERT_TRUE(reader);
    EXPECT_EQ(reader->f32(), 16777215);
    EXPECT_EQ(reader->text(), "objHuman");
    EXPECT_EQ(reader->f32(), -0.5);
    EXPECT_TRUE(reader->at_end() && !reader->failed());
    EXPECT_EQ(reader->f32(), 0);
    EXPECT_EQ(reader->text(), "");
    EXPECT_TRUE(reader->failed());

    BufferReader cut(writer.bytes().substr(0, 7));
    cut.f32();
    EXPECT_EQ(cut.text(), "") << "a text without its end";
    EXPECT_TRUE(cut.failed());

    for (const double wrong : {-1.0, 4.0, 2.5, std::numeric_limits<double>::quiet_NaN(), 1e30}) {
        BufferWriter bad;
        bad.f32(wrong);
        BufferReader count(bad.bytes());
        EXPECT_EQ(count.whole(0, 3), 0) << wrong;
        EXPECT_TRUE(count.failed()) << wrong;
    }
}

TEST_F(Files, AFailedSaveKeepsTheOldFileAndNamesStayInTheFolder) {
    ASSERT_TRUE(file_save("profile", "old"));
    std::filesystem::create_directories(folder + "/profile.part");  // in the way of the new one
    EXPECT_FALSE(file_save("profile", "new"));
    EXPECT_EQ(file_load("profile"), "old");
    EXPECT_FALSE(file_load("missing"));
    for (const char* name : {"", "..", "../out", "a/b", "a\\b", "C:x"}) {
        EXPECT_FALSE(file_save(name, "x")) << name;
        EXPECT_FALSE(file_exists(name)) << name;
    }
    EXPECT_TRUE(file_delete("profile"));
    EXPECT_FALSE(file_exists("profile"));
}

TEST(Json, DamagedTextIsNull) {
    EXPECT_EQ(json_stringify(json_parse("[1, [\"a\", 0.1]]")), "[1,[\"a\",0.1]]");
    EXPECT_EQ(json_stringify(json_parse("[1, [\"a\"")), "null");
}

TEST(Names, AnotherKindOfThingIsNotFound) {
    static const int row = 5;
    asset_add("test_row", &row);
    EXPECT_EQ(asset_get_index<const int*>("test_row"), &row);
    EXPECT_EQ(asset_get_index<const double*>("test_row"), nullptr);
    EXPECT_EQ(asset_get_index<const int*>("test_Row"), nullptr);
}
