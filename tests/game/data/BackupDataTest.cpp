/*
 * Tests that a stored setting can be captured as text with a type code, deleted and written back
 * with the same value and kind. The second test hands odd texts to Restore and checks which number
 * is stored afterwards.
 */
#include "game/data/BackupData.h"

#include "tests/engine/base/TestFolder.h"

#include <gtest/gtest.h>

using namespace rvx;

TEST(BackupData, GoesThereAndBack)
{
    TestFolder folder;
    engine::Settings& settings = engine::StoredSettings();
    settings.SetInt("coins", -250);
    settings.SetFloat("red", 0.1f);
    settings.SetText("name", "7");
    struct Row {
        const char* key;
        int typeCode;
        const char* data;
    };
    for (Row row : {Row{"coins", TypeCode::Int32, "-250"},
                    {"coins", TypeCode::Int64, "-250"},
                    {"red", TypeCode::Float, "0.1"},
                    {"name", TypeCode::Text, "7"},
                    {"name", 3, "7"}}) {
        // Taken before the deletion to compare with later: the text "7" must not come back as a
        // number.
        auto kind = settings.KindOf(row.key);
        std::optional<BackupData> entry = BackupData::Capture(row.key, row.typeCode);
        ASSERT_TRUE(entry) << row.key;
        EXPECT_EQ(entry->data, row.data);
        entry->DeleteStored();
        // Capturing a missing entry gives nothing, which proves the deletion.
        EXPECT_FALSE(BackupData::Capture(row.key, row.typeCode));
        entry->Restore();
        EXPECT_EQ(settings.KindOf(row.key), kind) << row.key;
    }
    EXPECT_EQ(settings.GetInt("coins"), -250);
    EXPECT_EQ(settings.GetFloat("red"), 0.1f);
    EXPECT_FALSE(BackupData::Capture("", TypeCode::Text));
}

TEST(BackupData, OddDataStaysHarmless)
{
    TestFolder folder;
    engine::Settings& settings = engine::StoredSettings();
    settings.SetInt("coins", 5);
    // Empty data leaves the entry as it is, while the unreadable number below stores 0.
    BackupData{"", "coins", TypeCode::Int32}.Restore();
    EXPECT_EQ(settings.GetInt("coins"), 5);
    BackupData{"12x", "coins", TypeCode::Int32}.Restore();
    // The default of -1 tells a stored 0 from a missing entry.
    EXPECT_EQ(settings.GetInt("coins", -1), 0);
    // Too large for 32 bits: the result is 0, not the nearest limit.
    BackupData{"99999999999", "coins", TypeCode::Int64}.Restore();
    EXPECT_EQ(settings.GetInt("coins", -1), 0);
    // A decimal comma is read like a point.
    BackupData{"0,5", "red", TypeCode::Float}.Restore();
    EXPECT_EQ(settings.GetFloat("red"), 0.5f);
}
