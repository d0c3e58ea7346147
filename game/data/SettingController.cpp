/*
 * Supplies the player's options, mostly with defaults from GameConfig, and passes them to the
 * engine. Zoom is stored for each song and note delay for each output device. A custom tap
 * position is stored with the window height it was chosen at, and is rescaled and converted to
 * world units when read. ApplySetting settles the language, then applies vibration, quality, frame
 * rate and volume.
 */
#include "game/data/SettingController.h"

#include "engine/app/Application.h"
#include "engine/app/Device.h"
#include "engine/audio/SceneSound.h"
#include "engine/base/Numbers.h"
#include "engine/base/Settings.h"
#include "engine/input/Haptics.h"
#include "engine/view/Camera.h"
#include "engine/view/Display.h"
#include "engine/view/Quality.h"
#include "engine/view/Screen.h"
#include "game/data/GameConfig.h"
#include "game/data/StoredKey.h"

#include <algorithm>
#include <cmath>

namespace rvx {

using engine::StoredSettings;

std::string SettingController::CurrentAudioOutputDeviceSelected;
engine::Event<float> SettingController::onVolume;

int SettingController::DefaultNoteDirection() { return GameConfig::DEFAULT_NOTE_DIRECTION; }
int SettingController::DefaultTapAreaPosition() { return GameConfig::TAP_AREA_POS_SETTING; }
int SettingController::DefaultQuality() { return GameConfig::DEFAULT_QUALITY_LEVEL; }
// A configured 120 becomes 60 on a screen of 60 Hz. Before a display exists, maxFPS() is -1 and so
// the result is negative, which SetFPS turns into -1.
int SettingController::DefaultFPS() { return std::min(GameConfig::DEFAULT_FPS, maxFPS()); }

float SettingController::GetMapZoomSetting(std::string_view songId)
{
    // A song without its own zoom follows CommonMapZoom, including later changes to it.
    return StoredSettings().GetFloat(StoredKey("map_zoom_", songId), CommonMapZoom);
}
void SettingController::SetMapZoomSetting(std::string_view songId, float zoom)
{
    StoredSettings().SetFloat(StoredKey("map_zoom_", songId), zoom);
}

float SettingController::GetTimeNoteDelay(std::string_view device)
{
    // An empty name selects the ordinary latency, and any other name the Bluetooth one. Each name
    // has its own stored delay.
    float usual = device.empty() ? GameConfig::DEFAULT_LATENCY_TIME : GameConfig::DEFAULT_LATENCY_BLUETOOTH_TIME;
    return StoredSettings().GetFloat(StoredKey("timeNoteDelay", device), usual);
}
void SettingController::SetTimeNoteDelay(float milliseconds, std::string_view device)
{
    StoredSettings().SetFloat(StoredKey("timeNoteDelay", device), milliseconds);
    StoredSettings().Save();
}

static constexpr StoredValue<float> CustomPosition{"custom_tap_area_position2", SettingController::NoCustomPosition,
                                                   Saved::AtOnce};

// Height 0 means that none was stored; the position is then used unscaled, which also avoids a
// division by zero.
static constexpr StoredValue<int> CustomPositionScreen{"custom_tap_area_screen_height", 0, Saved::AtOnce};

/// If the height of the window has changed, the position is scaled with it.
float SettingController::CustomTapAreaPosition()
{
    const float chosen = CustomPosition;
    const int then = CustomPositionScreen, now = engine::Screen::Height();
    if (GameConfig::CUSTOM_TAP_AREA_POSITION_ENABLE == 0 || chosen == NoCustomPosition)
        return NoCustomPosition;
    // A position of 300 chosen at height 1000 becomes 600 at height 2000.
    return then <= 0 || then == now ? chosen : std::round(chosen * float(now) / float(then));
}
void SettingController::SetCustomTapAreaPosition(float y)
{
    // Both values must be written together, because a position paired with another height would be
    // scaled by the wrong ratio.
    CustomPositionScreen = engine::Screen::Height();
    CustomPosition = y;
}

/// Converts a height on the screen to world units. Tap lines are defined for a screen of 9:16; other screens show more
/// or less of the world.
static float ToWorld(float screenY)
{
    // The caller must have checked that there is a main camera.
    engine::Ref<engine::Camera> camera = engine::Camera::Main();
    constexpr float phone = 0.5625f;
    // At 9:16 the factor is 1. At 3:4 it is 0.75 / 0.5625, about 1.33, so a world height of -3
    // becomes -4. Multiplying by 100 here and dividing below keeps two decimals.
    float y = camera->ScreenToWorld({0, screenY, 0}).y * camera->Aspect() / phone * 100;
    return float(engine::ToInt(y)) / 100;
}

float SettingController::TapAreaPosition(float lowest)
{
    int setting = TapAreaPositionSetting;
    float custom = CustomTapAreaPosition();
    // The lower bound is in screen units, so it is applied before the conversion, and only to
    // custom positions. Without a custom position or a camera, setting 3 falls through to the low
    // line.
    if (setting == 3 && custom != NoCustomPosition && engine::Camera::Main())
        return ToWorld(std::max(custom, lowest));
    return setting == 1   ? GameConfig::LINE_POS_Y
           : setting == 2 ? GameConfig::LINE_POS_Y_HIGH
                          : GameConfig::LINE_POS_Y_LOW;
}

float SettingController::UsualTapAreaHeight()
{
    constexpr float PlayHeight = 10; // the height of the world that a screen of 9:16 shows
    // World height 0 is the middle of the screen. For a tap line at -3 and a height of 1920, this
    // gives 1920 * (0.5 - 0.3) = 384.
    return float(engine::Screen::Height()) * (0.5f + TapAreaPosition() / PlayHeight);
}

// The index of English in the language lists, which therefore need at least two entries in the
// same order.
static constexpr int English = 1;

static const std::string& EntryOfLanguage(const std::vector<std::string>& list)
{
    // A negative index becomes a huge unsigned number, so the single comparison below catches it
    // too.
    size_t index = size_t(int(SettingController::CurrentLanguage));
    return list[index < list.size() ? index : English];
}
const std::string& SettingController::CurrentLanguageName() { return EntryOfLanguage(GameConfig::LANGUAGES_NAME); }
const std::string& SettingController::CurrentLanguageCode() { return EntryOfLanguage(GameConfig::LANGUAGES_CODE); }

const std::string& SettingController::InCurrentLanguage(const std::vector<std::string>& texts,
                                                        const std::string& fallback)
{
    const size_t index = size_t(int(CurrentLanguage));
    // Returns a reference to one of the arguments, so it must not be kept longer than they live.
    return GameConfig::SETTING_LANGUAGE_ENABLE != 0 && index < texts.size() ? texts[index] : fallback;
}

void SettingController::SettingDefaultLanguage()
{
    // A stored language is left alone, so the device's language matters only until one has been
    // stored.
    if (StoredSettings().Has("CurrentLanguage"))
        return;
    const std::vector<std::string>& codes = GameConfig::LANGUAGES_CODE;
    std::string language = engine::Device::Language();
    auto found = std::find(codes.begin(), codes.end(), language == "zh" ? "zh-CN" : language);
    CurrentLanguage = found == codes.end() ? English : int(found - codes.begin());
}

int SettingController::maxFPS()
{
    // Stays -1 until a display exists, so early calls try again later. After that the rate is
    // fixed for the run.
    static int cached = -1;
    if (engine::Display::Current() && cached == -1) {
        const int rate = engine::Window::HighestRefreshRate();
        cached = rate > 0 ? rate : 60; // some screens don't report their refresh rate
    }
    return cached;
}

void SettingController::SetFPS()
{
    if (engine::Application* program = engine::Application::Current())
        program->SetTargetFrameRate(FPS > 0 ? FPS : -1);
}

void SettingController::ApplyQuality()
{
    constexpr int Highest = int(engine::QualityLevel::High);
    // Clamping keeps the cast within the enumeration: a stored 7 gives High and -1 gives the
    // lowest level.
    engine::Quality::level = engine::QualityLevel(std::clamp<int>(Quality, 0, Highest));
}

void SettingController::ApplyVolume()
{
    engine::SceneSound::Get().mixer.SetVolume(CurrentVolume);
    onVolume.Raise(CurrentVolume);
}

void SettingController::ApplySetting()
{
    SettingDefaultLanguage();
    engine::Haptics::isOn = isVibration;
    ApplyQuality();
    SetFPS();
    // Turns steps from 0 to 10 into a fraction, so 7 gives 0.7 and 15 gives 1. ApplyVolume reads
    // CurrentVolume, so this must come first.
    CurrentVolume = float(std::clamp<int>(VolumeLevel, 0, 10)) / 10;
    ApplyVolume();
}

} // namespace rvx
