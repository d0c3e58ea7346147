/*
 * Tests that feature switches follow an asset in the content folder: picking files is off without
 * the asset, but on when the asset exists and doesn't mention it.
 */
#include "game/data/GameFeatureConfig.h"

#include "engine/base/BuildFolders.h"
#include "engine/scene/Resources.h"
#include "tests/engine/base/TestFolder.h"

#include <gtest/gtest.h>

using rvx::GameFeatureConfig;

TEST(GameFeatureConfig, IsOffWithoutItsFile)
{
    TestFolder folder;
    engine::Resources::SetFolder(folder / "content");
    EXPECT_FALSE(GameFeatureConfig::IsPickFileEnabled());
    ASSERT_TRUE(
        engine::WriteFile(folder / "content/GameFeatureConfig.asset", "GameFeatureConfig audioRecorderEnabled=no\n"));
    engine::Resources::SetFolder(folder / "content");
    EXPECT_TRUE(GameFeatureConfig::IsPickFileEnabled());
    EXPECT_FALSE(GameFeatureConfig::IsAudioRecorderEnabled());
    // Back to the real content, also for tests that run later in this process.
    engine::Resources::SetFolder(engine::ContentFolder());
    EXPECT_TRUE(GameFeatureConfig::IsNativeFileExportEnabled());
}
