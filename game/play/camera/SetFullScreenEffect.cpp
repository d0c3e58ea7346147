/*
 * Puts a material over the picture of a camera and changes its properties over time. AddEffect has
 * to come first: until it has set activeEffect, property changes and the automatic return leave
 * the material alone. The texts from the stage are split at colons; a change then runs as a
 * routine that writes to the material in each frame. The list of entries holds one record per
 * property name, which links the running change with the settings for the return to the default.
 */
#include "game/play/camera/SetFullScreenEffect.h"

#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/base/Unicode.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "engine/view/Camera.h"
#include "game/core/ChildFinder.h"
#include "game/data/SettingController.h"
#include "game/play/GameStatic.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE_ENUM(CameraType, MainCamera, MapCamera)

DESCRIBE(SetFullScreenEffect)
{
    OPEN_CLASS()
    FIELDS(cameraType, qualityLevels, material)
    RUNTIME(activeEffect)
    OPEN(AddEffect, RemoveEffect, SetShaderProperty, AddShaderPropertyValue)
    OPEN(SetShaderPropertyAutoResetValueToDefaultData)
}

Ref<Camera> SetFullScreenEffect::GetTargetCamera() const
{
    const Ref<GameController> play = GameStatic::ins ? GameStatic::ins->gameController : Ref<GameController>();
    return !play ? Ref<Camera>() : cameraType == CameraType::MapCamera ? play->mapCamera : play->mainCamera;
}

// If the quality level is excluded, activeEffect stays as it was, so without an earlier effect
// later property changes do nothing either.
void SetFullScreenEffect::AddEffect()
{
    const Ref<Camera> camera = GetTargetCamera();
    const QualityLevel quality = QualityLevel(int(SettingController::Quality));
    if (!camera || (!qualityLevels.empty() && !std::ranges::count(qualityLevels, quality)))
        return;
    // Reuses an effect that the camera already has, so a second call replaces the material instead
    // of drawing the picture twice.
    activeEffect = ChildFinder::GetOrAddComponent<FullScreenShaderEffect>(&camera->GetObject());
    activeEffect->SetMaterial(material);
}

void SetFullScreenEffect::RemoveEffect()
{
    // Looks on the camera, not in activeEffect, so it also removes an effect that another
    // component has put on the same camera.
    if (const Ref<Camera> camera = GetTargetCamera())
        if (const Ref<FullScreenShaderEffect> effect = camera->Get<FullScreenShaderEffect>())
            Destroy(effect);
}

// The reference points into the vector and is only valid until the next new entry. A new entry has
// autoReset off, so OnFrame leaves its property alone.
FullScreenEffectEntry& SetFullScreenEffect::EntryOf(const std::string& propertyName)
{
    const auto found = std::ranges::find(entries, propertyName, &FullScreenEffectEntry::propertyName);
    return found != entries.end() ? *found : entries.emplace_back(FullScreenEffectEntry{propertyName});
}

void SetFullScreenEffect::SetShaderProperty(const std::string& nameTimeValue)
{
    StartPropertyChange(nameTimeValue, false);
}

void SetFullScreenEffect::AddShaderPropertyValue(const std::string& nameTimeDelta)
{
    StartPropertyChange(nameTimeDelta, true);
}

void SetFullScreenEffect::StartPropertyChange(const std::string& nameTimeValue, bool isDelta)
{
    const std::vector<std::string> parts = Split(nameTimeValue, ":");
    if (parts.size() < 3)
        return LogInfo("SetShaderProperty :: paramStr need has 3 params");
    FullScreenEffectEntry& entry = EntryOf(parts[0]);
    if (!activeEffect || !material)
        return;
    const float value = ParseFloat(parts[2]).value_or(0);
    // A delta counts from the value at this moment, even in the middle of another change: at 0.45,
    // a delta of 0.5 leads to 0.95.
    const float end = isDelta ? material->GetFloat(parts[0]) + value : value;
    // Otherwise two routines would write different values to the same property in each frame.
    Stop(entry.runningChange);
    entry.runningChange = Start(this, ChangeShaderPropertyOverTime(parts[0], ParseFloat(parts[1]).value_or(0), end));
}

// Takes the name by value, because the routine outlives the caller's text. With a time of 0 the
// loop is skipped, which also avoids the division, and the end value is set at once.
Routine SetFullScreenEffect::ChangeShaderPropertyOverTime(std::string controlName, float changeTime, float endValue)
{
    const float startValue = material->GetFloat(controlName);
    for (float time = 0; time < changeTime;) {
        time += Time::Delta();
        material->SetFloat(controlName, std::lerp(startValue, endValue, std::clamp(time / changeTime, 0.0f, 1.0f)));
        co_await NextFrame();
    }
    material->SetFloat(controlName, endValue);
}

// "_Grey:0:2:1" lets _Grey return to 0 with speed 2; a last number of 0 turns the return off.
// Numbers that can't be read count as 0, 0.5 and 1.
void SetFullScreenEffect::SetShaderPropertyAutoResetValueToDefaultData(const std::string& nameDefaultSpeedEnabled)
{
    const std::vector<std::string> parts = Split(nameDefaultSpeedEnabled, ":");
    if (parts.size() < 4)
        return LogInfo("SetShaderPropertyAutoResetValueToDefaultData :: paramStr must has 4 params");
    FullScreenEffectEntry& entry = EntryOf(parts[0]);
    entry.defaultValue = ParseFloat(parts[1]).value_or(0);
    entry.resetSpeed = ParseFloat(parts[2]).value_or(0.5f);
    entry.autoReset = ParseInt(parts[3]).value_or(1) > 0;
}

/// Moves values back to their defaults. Runs before the routines, so that a property change that is still running
/// overrides it.
void SetFullScreenEffect::OnFrame()
{
    if (!activeEffect || !material)
        return;
    for (const FullScreenEffectEntry& entry : entries) {
        const float value = material->GetFloat(entry.propertyName);
        // With speed 2 and a frame of 0.1 seconds, a fifth of the difference goes: 1, 0.8, 0.64
        // for the default 0. The clamp keeps a long frame from overshooting.
        if (entry.autoReset && value != entry.defaultValue)
            material->SetFloat(entry.propertyName, std::lerp(value, entry.defaultValue,
                                                             std::clamp(entry.resetSpeed * Time::Delta(), 0.0f, 1.0f)));
    }
}

} // namespace rvx
