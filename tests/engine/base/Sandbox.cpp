#include "tests/engine/base/TestFolder.h"

#include <gtest/gtest.h>
#include <optional>

namespace {

/// Runs all tests in a temporary folder, so that none of them touches the player's files.
class Sandbox : public testing::Environment {
    void SetUp() override { folder.emplace(); }
    void TearDown() override { folder.reset(); }
    std::optional<TestFolder> folder;
};

const auto* const sandbox = testing::AddGlobalTestEnvironment(new Sandbox);

} // namespace
