/// Leaves the configuration as it found it, whatever a server's values have made of it meanwhile.
#pragma once

#include "game/data/GameConfig.h"
#include "game/data/RemoteKeys.h"

#include <functional>
#include <variant>
#include <vector>

namespace test {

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
    void Keep(rvx::RemoteKey::Reader) {} // no field of its own

    std::vector<std::function<void()>> restores;
};

} // namespace test
