/// Lets a stage change how the whole picture looks, for example grey, with a flash or with split colours. Clips and
/// events of the stage call it. The argument is one text with a property of the material, seconds and a value:
///
///     Storm
///         +SetFullScreenEffect  cameraType=MapCamera  material=Screen
///         +LogicTrigger  OnEnableEvent=[SetFullScreenEffect.AddEffect
///         SetFullScreenEffect.SetShaderProperty("_Grey:2:1")]
///
/// An effect costs as much as drawing the screen once more in each frame. Remove it with RemoveEffect when it isn't
/// needed.
#pragma once

#include "engine/object/Routine.h"
#include "engine/view/Quality.h"
#include "game/play/GameController.h"
#include "game/play/camera/FullScreenShaderEffect.h"

namespace rvx {

/// A property of the material, and how it returns to its default value.
struct FullScreenEffectEntry {
    std::string propertyName;
    float defaultValue = 0;
    float resetSpeed = 0; ///< speed of the return: the difference to the default times this, per second
    bool autoReset = false;
    engine::RoutineRef runningChange;
};

class SetFullScreenEffect : public engine::Component {
public:
    void Describe(engine::Describer&);

    CameraType cameraType = CameraType::MainCamera;
    /// The effect only shows at these quality levels. If the list is empty, it shows at all of them.
    std::vector<engine::QualityLevel> qualityLevels{engine::QualityLevel::High, engine::QualityLevel::Normal};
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
