/*
 * Answers, for each of three device features, whether web games may use it. Nothing is kept
 * between calls: each query asks Instance for the asset and then reads one bool field of it.
 */
#include "game/data/GameFeatureConfig.h"

#include "engine/object/Describe.h"
#include "engine/scene/Resources.h"

namespace rvx {

DESCRIBE(GameFeatureConfig) { FIELDS(pickFileEnabled, audioRecorderEnabled, nativeFileExportEnabled) }

engine::AssetRef<GameFeatureConfig> GameFeatureConfig::Instance()
{
    return engine::Resources::Load<GameFeatureConfig>(ResourcePath);
}

// The member pointer selects the field, so the null check stands in one place for all three
// queries. Without the asset the result is false, although the fields themselves default to true.
static bool IsOn(bool GameFeatureConfig::* feature)
{
    engine::AssetRef<GameFeatureConfig> config = GameFeatureConfig::Instance();
    return config && (*config).*feature;
}
bool GameFeatureConfig::IsPickFileEnabled() { return IsOn(&GameFeatureConfig::pickFileEnabled); }
bool GameFeatureConfig::IsAudioRecorderEnabled() { return IsOn(&GameFeatureConfig::audioRecorderEnabled); }
bool GameFeatureConfig::IsNativeFileExportEnabled() { return IsOn(&GameFeatureConfig::nativeFileExportEnabled); }

} // namespace rvx
