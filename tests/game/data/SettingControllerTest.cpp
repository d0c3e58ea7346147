/*
 * Checks that player options live in the stored settings under fixed keys and reach the code that
 * uses them. Tests set an option and look up its key, or write the key and read the option, so an
 * option that kept a copy of its own would fail. ApplySetting hands vibration and volume on. The
 * screen size, the environment and GameConfig are global, so tests that change them put them back.
 */
#include "game/data/SettingController.h"

#include "engine/input/Haptics.h"
#include "engine/object/World.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerSettingStorage.h"
#include "tests/engine/base/TestFolder.h"

#include <cstdlib>
#include <gtest/gtest.h>

using namespace rvx;
using S = SettingController;

namespace {

struct Options : testing::Test {
    TestFolder folder;
    engine::Settings& settings = engine::StoredSettings();
};

TEST_F(Options, SwitchesAreNumbersAndOnAtFirst)
{
    struct Row {
        // The flags are assigned through a const reference, because assigning writes to the
        // settings and not to the flag object.
        const S::Flag& flag;
        const char* key;
        bool isOn = true;
    };
    const Row rows[] = {
        {S::isSfxOn, "isSfxOn"},
        {S::isBgMusicOn, "isBgMusicOn"},
        {S::isVibration, "isVibration"},
        {S::isDisplayOpNote, "isDisplayOpNote"},
        {S::IsShowRating, "is_show_rating"},
        {S::IsShowCombo, "is_show_combo"},
        {S::IsShowNoteSplash, "is_show_note_splash"},
        {S::isFlashLightEnable, "IsFlashLightEnable"},
        {S::IsCameraEffectEnable, "IsCameraEffectEnable"},
        {S::IsShowFPS, "is_show_fps", false},
        {S::IsShowSongLength, "is_show_song_length"},
        {S::IsShowHUD, "is_show_hud"},
        {S::IsGunSFXOn, "isGunSFXOn"},
        {S::IsCombineNote, "is_combine_note"},
        {S::TapAreaTransparentEnabled, "tap_area_transparent"},
        {S::MultiNoteHitEffectEnable, "multi_note_hit_effect"},
        {S::IsTouchEffectRepeatingEnable, "is_touch_effect_repeating"},
        {S::IsUseMainServer, "is_use_main_server"},
        {S::IgnoreWebCache, "debug_ignore_web_cache", false},
    };
    for (const Row& row : rows) {
        EXPECT_EQ(row.flag, row.isOn) << row.key;
        row.flag = !row.isOn;
        EXPECT_EQ(settings.GetInt(row.key, -1), int(!row.isOn)) << row.key;
        EXPECT_EQ(row.flag, !row.isOn) << row.key;
        // Written directly under the key, past the flag, which has to read it anew: 2 counts as on
        // and -1 as off.
        settings.SetInt(row.key, 2);
        EXPECT_TRUE(row.flag) << row.key;
        settings.SetInt(row.key, -1);
        EXPECT_FALSE(row.flag) << row.key;
    }
}

TEST_F(Options, NumbersOfANewPlayer)
{
    EXPECT_EQ(S::VolumeLevel, 10);
    EXPECT_EQ(S::PlayerSensitivity, 1.0f);
    EXPECT_EQ(S::Quality, 2);
    EXPECT_EQ(S::GetTimeNoteDelay(""), 0);
    EXPECT_EQ(S::GetTimeNoteDelay("bluetooth"), 400);
    EXPECT_EQ(S::CurrentLanguageCode(), "en");
    EXPECT_EQ(S::TapAreaPosition(), -2.9f);
    // The name of the output is appended to timeNoteDelay, so bluetooth has a delay of its own.
    S::SetTimeNoteDelay(30, "bluetooth");
    EXPECT_EQ(settings.GetFloat("timeNoteDelaybluetooth"), 30);
}

TEST_F(Options, WhatIsConfirmedIsOnTheDisk)
{
    const std::pair<const char*, void (*)()> confirmed[] = {
        {"volume_level", [] { S::VolumeLevel = 3; }},
        {"CurrentLanguage", [] { S::CurrentLanguage = 4; }},
        {"timeNoteDelay", [] { S::SetTimeNoteDelay(80, ""); }},
        {"PlayerNameKey", [] { PlayerSettingStorage().SetPlayerName("ann"); }},
    };
    for (const auto& [key, confirm] : confirmed) {
        confirm();
        // Opens the file anew, since the settings in memory would hold the value even if it had
        // never been written.
        EXPECT_TRUE(engine::Settings(engine::GetFolders().settings + "/settings.txt").Has(key)) << key;
    }
}

TEST_F(Options, SongsFollowTheCommonZoomUntilTheyHaveTheirOwn)
{
    S::CommonMapZoom = 1.3f;
    EXPECT_EQ(S::GetMapZoomSetting("s"), 1.3f);
    S::SetMapZoomSetting("s", 0.8f);
    S::CommonMapZoom = 2;
    EXPECT_EQ(S::GetMapZoomSetting("s"), 0.8f);
}

TEST_F(Options, TheTapLineStandsWhereThePlayerPutIt)
{
    S::TapAreaPositionSetting = 2;
    EXPECT_EQ(S::TapAreaPosition(), -2);
    S::TapAreaPositionSetting = 3;
    EXPECT_EQ(S::TapAreaPosition(), -4.5f) << "the player has not chosen a position yet";

    engine::Ref<engine::Object> eye = engine::CreateObject("eye");
    eye->Add<engine::Camera>(); // shows 10 units on 960 pixels
    // With the bottom at -5, 240 of 960 pixels are 2.5 of 10 units, which gives -2.5. In a window
    // of half the height the same place is 240 * 480 / 960 = 120 pixels.
    S::SetCustomTapAreaPosition(240);
    EXPECT_EQ(S::TapAreaPosition(), -2.5f);
    engine::Screen::Fit(270, 480);
    EXPECT_EQ(S::CustomTapAreaPosition(), 120) << "the line must stay at the same place of a smaller window";
    engine::Screen::Fit(540, 960);
    EXPECT_EQ(S::CustomTapAreaPosition(), 240);
    // With the feature off, the stored place is ignored and the line stands where it does without
    // a choice.
    GameConfig::CUSTOM_TAP_AREA_POSITION_ENABLE = 0;
    EXPECT_EQ(S::TapAreaPosition(), -4.5f);
    GameConfig::CUSTOM_TAP_AREA_POSITION_ENABLE = 1;
    engine::DestroyNow(eye);
}

TEST_F(Options, TheFirstLanguageIsTheSystems)
{
    const char* before = std::getenv("LC_ALL");
    // Copied because setenv may invalidate the text that getenv returned; afterwards the pointer
    // only tells whether the variable was set.
    std::string kept = before ? before : "";
    struct Row {
        const char *system, *code;
    };
    for (Row row : {Row{"ko_KR.UTF-8", "ko"}, {"zh_TW", "zh-CN"}, {"C.UTF-8", "en"}, {"fi_FI", "en"}, {"vi", "vi"}}) {
        // A stored language goes before the system's, so each row needs empty settings. The last
        // row leaves vi stored for the check after the loop.
        settings.EraseAll();
        setenv("LC_ALL", row.system, 1);
        S::SettingDefaultLanguage();
        EXPECT_EQ(S::CurrentLanguageCode(), row.code) << row.system;
    }
    setenv("LC_ALL", "de_DE", 1);
    S::SettingDefaultLanguage();
    EXPECT_EQ(S::CurrentLanguageName(), "Tiếng Việt") << "the system's language must not replace a stored one";
    // A stored number that belongs to no language falls back to en.
    settings.SetInt("CurrentLanguage", 77);
    EXPECT_EQ(S::CurrentLanguageCode(), "en");
    before ? setenv("LC_ALL", kept.c_str(), 1) : unsetenv("LC_ALL");
}

TEST_F(Options, WithoutVibrationNothingBuzzes)
{
    for (bool isOn : {false, true}) {
        S::isVibration = isOn;
        S::ApplySetting();
        EXPECT_EQ(engine::Haptics::isOn, isOn);
    }
}

TEST_F(Options, VolumeReachesWhoeverMakesSound)
{
    // Starts at a value that is no volume, so a listener that was not called is noticed. Level 4
    // of 10 arrives as 0.4.
    float heard = -1;
    int listener = S::onVolume.Add([&](float volume) { heard = volume; });
    S::VolumeLevel = 4;
    S::ApplySetting();
    EXPECT_EQ(heard, 0.4f);
    // The listener refers to a local variable, so it must be removed before the test ends.
    S::onVolume.Remove(listener);
    S::CurrentVolume = 1;
}

} // namespace
