/// The features of the device that web games may use. If the delivered file is missing, they may use none.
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
    /// Returns null if the file is missing.
    static engine::AssetRef<GameFeatureConfig> Instance();
    static bool IsPickFileEnabled();
    static bool IsAudioRecorderEnabled();
    static bool IsNativeFileExportEnabled();
};

} // namespace rvx
