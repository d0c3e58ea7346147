/*
 * Claims the same folder several times within one process and checks who gets it. Claim yields an
 * instance for the first start, a success that holds null for a start that handed over its text,
 * and an error if the owner of the folder can't be reached. Application::Start must follow the
 * same rule.
 */
#include "engine/app/SoleInstance.h"

#include "engine/app/Application.h"
#include "tests/engine/base/TestFolder.h"

#include <atomic>
#include <chrono>
#include <gtest/gtest.h>
#include <thread>
#include <utility>

using namespace engine;
using namespace std::chrono_literals;

TEST(SoleInstance, ASecondStartHandsItsTextOverAndEnds)
{
    TestFolder root;
    // Longer than the path that a Unix socket address can hold.
    const std::string folder = root / std::string(200, 'x');
    ASSERT_TRUE(CreateFolder(folder));
    for (int run = 0; run < 2; ++run) { // the first run leaves its socket file behind
        auto first = SoleInstance::Claim(folder);
        ASSERT_TRUE(first);
        EXPECT_FALSE((*first)->TakeTextOfSecondStart());
        for (const char* text : {"rvx://song/1", ""}) {
            auto second = SoleInstance::Claim(folder, text);
            EXPECT_TRUE(second && !*second) << text;
        }
        // Texts come out in order of arrival, and an empty text still differs from none.
        EXPECT_EQ((*first)->TakeTextOfSecondStart(), "rvx://song/1");
        EXPECT_EQ((*first)->TakeTextOfSecondStart(), "");
        EXPECT_FALSE((*first)->TakeTextOfSecondStart());
        if (run == 0)
            continue;
        ASSERT_TRUE(DeleteFile(folder + "/running"));
        // The waiting time is static, so it is shortened only for this call and then put back.
        const double patience = std::exchange(SoleInstance::patience, 0.05);
        EXPECT_FALSE(SoleInstance::Claim(folder)) << "the files are in use, but their owner can't be reached";
        SoleInstance::patience = patience;
    }
}

TEST(SoleInstance, AStartWhileTheFirstOneEndsWaitsForItsFiles)
{
    TestFolder folder;
    auto first = SoleInstance::Claim(folder.path);
    ASSERT_TRUE(first);
    (*first)->StopAnswering();
    std::atomic<bool> hasEnded = false;
    std::jthread end([&] {
        std::this_thread::sleep_for(100ms);
        // Set before the release, because Claim may return as soon as the files are free.
        hasEnded = true;
        (*first).reset();
    });
    auto second = SoleInstance::Claim(folder.path, "rvx://song/1");
    EXPECT_TRUE(second && *second) << "the first instance takes no more texts, so the second one must start";
    EXPECT_TRUE(hasEnded);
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
    EXPECT_TRUE(second && !*second);
    EXPECT_EQ(Application::Current(), first->get());
}
