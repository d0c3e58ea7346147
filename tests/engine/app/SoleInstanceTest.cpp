#include "engine/app/SoleInstance.h"

#include "engine/app/Application.h"
#include "tests/engine/base/TestFolder.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(SoleInstance, ASecondStartHandsItsTextOverAndEnds)
{
    TestFolder root;
    const std::string folder = root / std::string(200, 'x');
    ASSERT_TRUE(CreateFolder(folder));
    for (int run = 0; run < 2; ++run) { // the first one leaves its socket behind
        auto first = SoleInstance::Claim(folder);
        ASSERT_TRUE(first);
        EXPECT_FALSE((*first)->TakeCall());
        EXPECT_FALSE(SoleInstance::Claim(folder, "rvx://song/1"));
        EXPECT_FALSE(SoleInstance::Claim(folder));
        EXPECT_EQ((*first)->TakeCall(), "rvx://song/1");
        EXPECT_EQ((*first)->TakeCall(), "");
        EXPECT_FALSE((*first)->TakeCall());
    }
}

TEST(SoleInstance, TwoApplicationsNeverShareTheirFiles)
{
    TestFolder folder;
    ApplicationOptions options;
    options.display = options.sound = false;
    options.dataFolder = folder.path;
    auto first = Application::Start(options);
    ASSERT_TRUE(first) << first.Message();
    auto second = Application::Start(options);
    ASSERT_FALSE(second);
    EXPECT_EQ(second.Message(), "it is running already");
    EXPECT_EQ(Application::Current(), first->get());
}
