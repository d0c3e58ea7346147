/// Base of tests that write beatmaps, and read or convert them.
#pragma once

#include "tests/engine/base/TestFolder.h"

#include <gtest/gtest.h>

class BeatmapTest : public testing::Test {
protected:
    std::string Write(const std::string& name, const std::string& bytes)
    {
        EXPECT_TRUE(engine::WriteFile(folder / name, bytes));
        return folder / name;
    }

    TestFolder folder;
};
