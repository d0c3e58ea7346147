/// Values that the operators can change without a new release. Each read has a fallback, so the game never waits for
/// them. The values that one run has received are available from the start of the next run.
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
    /// Return the fallback if the value can't be parsed.
    static int GetRemoteInt(std::string_view key, int fallback);
    static float GetRemoteFloat(std::string_view key, float fallback);
    static engine::Color GetRemoteColor(std::string_view key, engine::Color fallback);

    static bool IsRemoteConfigsReady();
    static std::string GetRemoteConfigsValueAsString(std::string_view key, std::string_view fallback);

    /// Loads the values of all RemoteKeys into GameConfig.
    static void LoadNewConfig();
    static void LoadKey(const RemoteKey& entry);

    static inline engine::Ref<RemoteConfig> ins;
    bool isLoad = false;                ///< true if the values of this run are in GameConfig
    engine::Event<> onRemoteConfigLoad; ///< raised once, when isLoad becomes true

    void OnCreated() override;
    void OnFrame() override;
};

} // namespace rvx
