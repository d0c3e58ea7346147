/// The player's options. Each read takes the value from the stored settings, so that a change applies everywhere at
/// once. The screen on which players change the options is SettingScreen.
#pragma once

#include "engine/object/Event.h"
#include "game/data/StoredValue.h"

#include <string>
#include <vector>

namespace rvx {

struct SettingController {
    using Flag = StoredFlag;
    using Number = StoredValue<int>;
    using Real = StoredValue<float>;

    // Sound
    static inline const Flag isSfxOn{"isSfxOn", true}; ///< the state of the switch; sounds use their own volumes
    static inline const Flag isBgMusicOn{"isBgMusicOn", true}; ///< the same
    static inline const Flag IsGunSFXOn{"isGunSFXOn", true};
    static constexpr Number VolumeLevel{"volume_level", 10, Saved::AtOnce}; ///< 0 to 10
    static inline float CurrentVolume = 1;                                  ///< the volume that is applied, from 0 to 1

    // Parts of a play that can be hidden
    static inline const Flag isDisplayOpNote{"isDisplayOpNote", true};
    static inline const Flag IsShowRating{"is_show_rating", true};
    static inline const Flag IsShowCombo{"is_show_combo", true};
    static inline const Flag IsShowNoteSplash{"is_show_note_splash", true};
    static inline const Flag IsShowFPS{"is_show_fps", false};
    static inline const Flag IsShowSongLength{"is_show_song_length", true};
    static inline const Flag IsShowHUD{"is_show_hud", true};
    static bool IsShowFPSStatus() { return IsShowFPS && IsShowHUD; }
    static bool IsShowRatingStatus() { return IsShowRating && IsShowHUD; }
    static bool IsShowComboStatus() { return IsShowCombo && IsShowHUD; }
    static bool IsShowSongLengthStatus() { return IsShowSongLength && IsShowHUD; }
    static inline const Flag isFlashLightEnable{"IsFlashLightEnable", true, Saved::AtOnce};
    static inline const Flag IsCameraEffectEnable{"IsCameraEffectEnable", true, Saved::AtOnce};
    static inline const Flag MultiNoteHitEffectEnable{"multi_note_hit_effect", true};
    static inline const Flag IsTouchEffectRepeatingEnable{"is_touch_effect_repeating", true};
    static inline const Flag TapAreaTransparentEnabled{"tap_area_transparent", true};
    static constexpr Real CommonMapZoom{"common_map_zoom", 1};
    static float GetMapZoomSetting(std::string_view songId); ///< the common zoom if the song has none of its own
    static void SetMapZoomSetting(std::string_view songId, float zoom);

    // How it plays
    static inline const Flag isVibration{"isVibration", true};
    static inline const Flag IsCombineNote{"is_combine_note", true, Saved::AtOnce};
    static constexpr Real PlayerSensitivity{"player_sensitivity", 1, Saved::AtOnce};
    static int DefaultNoteDirection();
    static constexpr Number CurrentNoteDirection{"currentNoteDirection", DefaultNoteDirection, Saved::AtOnce};

    /// The time by which notes are shown later, in milliseconds. `device` is "bluetooth" for wireless outputs, "" for
    /// others.
    static float GetTimeNoteDelay(std::string_view device);
    static void SetTimeNoteDelay(float milliseconds, std::string_view device);
    static std::string CurrentAudioOutputDeviceSelected; ///< the output whose delay is changed on the settings screens

    // The tap line
    static int DefaultTapAreaPosition();
    static constexpr Number TapAreaPositionSetting{"tap_area_position", DefaultTapAreaPosition, Saved::AtOnce};
    static constexpr float NoCustomPosition = -999;
    static float CustomTapAreaPosition(); ///< pixels from the bottom of the screen at its current size
    static void SetCustomTapAreaPosition(float y);
    /// Returns the height of the tap line in world units. A line that the player has placed is at least `lowest` pixels
    /// above the bottom of the screen.
    static float TapAreaPosition(float lowest = 0);
    /// Returns the height of the tap line for players who haven't placed their own, in pixels from the bottom of the
    /// screen.
    static float UsualTapAreaHeight();

    // Language: an index into the lists of GameConfig
    static constexpr Number CurrentLanguage{"CurrentLanguage", 1, Saved::AtOnce};
    static const std::string& CurrentLanguageName();
    static const std::string& CurrentLanguageCode();
    /// Returns the text for the current language. `texts` has the same order as the languages. Returns `fallback` if
    /// there is no text for the language, or if players can't choose the language.
    static const std::string& InCurrentLanguage(const std::vector<std::string>& texts, const std::string& fallback);
    /// Selects the system's language at the first start. Never replaces the player's choice.
    static void SettingDefaultLanguage();

    // Picture
    static int DefaultQuality();
    static constexpr Number Quality{"setting_quality", DefaultQuality, Saved::AtOnce};
    static int DefaultFPS();
    static constexpr Number FPS{"setting_fps", DefaultFPS, Saved::AtOnce};
    static int maxFPS(); ///< the highest refresh rate of this machine's screens; -1 without a screen

    // Servers, and options for testers
    static inline const Flag IsUseMainServer{"is_use_main_server", true};
    static inline const Flag IgnoreWebCache{"debug_ignore_web_cache", false};
    static inline const Flag TakesRemoteConfig{"debug_remote_config", true}; ///< applies from the next start
    static inline const Flag TakesRemoteSongData{"debug_remote_song_data", true};
    static inline const Flag TakesRemoteCharacters{"debug_remote_characters", true};
    static constexpr StoredTextValue SongDataUrl{"DEBUG_SONGDATAURL"}; ///< overrides the configured address
    static constexpr StoredTextValue CustomGamePortUrl{"debug_custom_game_port_url"};
    static constexpr StoredTextValue CustomWebGameCatalogUrl{"debug_custom_web_game_catalog_url"};

    static void SetFPS();
    static void ApplyQuality();
    /// Applies the volume to the mixer and tells the listeners of onVolume.
    static void ApplyVolume();
    static engine::Event<float> onVolume;
    /// Applies the stored language, vibration, quality, frame rate and volume.
    static void ApplySetting();
};

} // namespace rvx
