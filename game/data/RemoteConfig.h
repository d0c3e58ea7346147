/// Values that the operators change without a new release. Each read has a fallback, so the game never waits for them,
/// and what a run received is there from the start of the next one.
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Event.h"

#include <string>
#include <string_view>

namespace rvx {

struct RemoteKey;

class RemoteConfig : public engine::Component {
public:
    void Describe(engine::Describer&);

    static std::string GetRemoteString(std::string_view key, std::string_view fallback = "");
    /// A value that can't be read as a number or a colour is the fallback.
    static int GetRemoteInt(std::string_view key, int fallback);
    static float GetRemoteFloat(std::string_view key, float fallback);
    static engine::Color GetRemoteColor(std::string_view key, engine::Color fallback);

    static bool IsRemoteConfigsReady();
    static std::string GetRemoteConfigsValueAsString(std::string_view key, std::string_view fallback);

    /// Brings all RemoteKeys into GameConfig.
    static void LoadNewConfig();
    static void LoadKey(const RemoteKey& entry);

    static inline engine::Ref<RemoteConfig> ins;
    bool isLoad = false;                ///< the values of this run are in GameConfig
    engine::Event<> onRemoteConfigLoad; ///< raised once, right then

    void OnCreated() override;
    void OnFrame() override;
};

} // namespace rvx
