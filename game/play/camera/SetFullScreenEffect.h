/// Lets a stage change how the whole picture looks: grey, flash, split colours. Clips and events of the stage call it,
/// with a property of the material, seconds and a value in one text:
///
///     Storm
///         +SetFullScreenEffect  cameraType=MapCamera  material=Screen
///         +LogicTrigger  OnEnableEvent=[SetFullScreenEffect.AddEffect
///         SetFullScreenEffect.SetShaderProperty("_Grey:2:1")]
///
/// A pass costs a whole screen at each frame: take it off with RemoveEffect.
#pragma once

#include "engine/object/Routine.h"
#include "engine/view/Quality.h"
#include "game/play/GameController.h"
#include "game/play/camera/FullScreenShaderEffect.h"

namespace rvx {

/// What one property of the material does by itself.
struct FullScreenEffectEntry {
    std::string propertyName;
    float defaultValue = 0;
    float resetSpeed = 0; ///< share of the way back to the default, in a second
    bool autoReset = false;
    engine::RoutineRef runningChange;
};

class SetFullScreenEffect : public engine::Component {
public:
    void Describe(engine::Describer&);

    CameraType cameraType = CameraType::MainCamera;
    std::vector<engine::QualityLevel> qualityLevels{engine::QualityLevel::High,
                                                    engine::QualityLevel::Normal}; ///< where it shows; none: all
    std::shared_ptr<engine::Material> material;
    engine::Ref<FullScreenShaderEffect> activeEffect;
    std::vector<FullScreenEffectEntry> entries;

    void AddEffect();
    void RemoveEffect(); ///< the material keeps its values until the scene is left
    void SetShaderProperty(const std::string& nameTimeValue);
    void AddShaderPropertyValue(const std::string& nameTimeDelta);
    void SetShaderPropertyAutoResetValueToDefaultData(const std::string& nameDefaultSpeedEnabled);

    void OnFrame() override;

private:
    engine::Ref<engine::Camera> GetTargetCamera() const;
    FullScreenEffectEntry& EntryOf(const std::string& propertyName);
    void StartPropertyChange(const std::string& nameTimeValue, bool isDelta);
    engine::Routine ChangeShaderPropertyOverTime(std::string controlName, float changeTime, float endValue);
};

} // namespace rvx
