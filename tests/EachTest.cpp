// Resets the program after each test, so that all tests pass in one process, in any order.
#include "engine/app/Analytics.h"
#include "engine/base/BuildFolders.h"
#include "engine/object/World.h"
#include "engine/scene/Resources.h"
#include "game/data/GameConfig.h"
#include "game/data/RemoteKeys.h"
#include "tests/engine/base/TestFolder.h"

#include <functional>
#include <gtest/gtest.h>
#include <optional>
#include <variant>
#include <vector>

namespace {

/// Keeps the configuration, and restores it in the destructor. Tests and the values of servers may change it meanwhile.
class KeptConfig {
public:
    KeptConfig()
    {
        for (const rvx::RemoteKey& entry : rvx::RemoteKeys())
            std::visit([this](auto field) { Keep(field); }, entry.target);
        Keep(&rvx::GameConfig::LIST_COIN_BOOST_RATE_BY_ADS);
    }
    ~KeptConfig()
    {
        for (const std::function<void()>& restore : restores)
            restore();
    }
    KeptConfig(const KeptConfig&) = delete;

private:
    template<class T> void Keep(T* field)
    {
        restores.push_back([field, value = *field] { *field = value; });
    }
    void Keep(rvx::RemoteKey::Reader) {} // the key has no field that could be restored

    std::vector<std::function<void()>> restores;
};

class EachTest : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { config.emplace(); }
    void OnTestEnd(const testing::TestInfo&) override
    {
        {
            const TestFolder gone; // files that are written during the cleanup go there
            for (bool kept : {false, true})
                for (engine::Ref<engine::Object> root : engine::World::Get().Roots(kept))
                    engine::DestroyNow(root);
            engine::Analytics::Flush();
        }
        config.reset();
        engine::World::Get().SetStepped(false);
        engine::Resources::SetFolder(engine::ContentFolder());
    }

    std::optional<KeptConfig> config;
};

[[maybe_unused]] const bool isListening = [] {
    testing::UnitTest::GetInstance()->listeners().Append(new EachTest); // googletest owns the listener from now on
    return true;
}();

} // namespace
