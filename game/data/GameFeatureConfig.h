/// What the device offers to web games. Without the delivered file: nothing.
#pragma once

#include "engine/object/Asset.h"

namespace rvx {

class GameFeatureConfig : public engine::Asset {
public:
    void Describe(engine::Describer&);

    bool pickFileEnabled = true;
    bool audioRecorderEnabled = true;
    bool nativeFileExportEnabled = true;

    static constexpr const char* ResourcePath = "GameFeatureConfig";
    /// Null without the file.
    static engine::AssetRef<GameFeatureConfig> Instance();
    static bool IsPickFileEnabled();
    static bool IsAudioRecorderEnabled();
    static bool IsNativeFileExportEnabled();
};

} // namespace rvx
