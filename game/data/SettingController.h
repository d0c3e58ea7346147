/// The player's options. Each read asks the stored settings, so a change is seen by everybody at once. The screen on
/// which players change them is a class of its own.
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
    static inline const Flag isSfxOn{"isSfxOn", true}; ///< what the screen shows; sounds follow their own volumes
    static inline const Flag isBgMusicOn{"isBgMusicOn", true}; ///< the same
    static inline const Flag IsGunSFXOn{"isGunSFXOn", true};
    static constexpr Number VolumeLevel{"volume_level", 10, Saved::AtOnce}; ///< 0 to 10
    static inline float CurrentVolume = 1;                                  ///< the same from 0 to 1, as it is applied

    // What is shown in a play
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
    static float GetMapZoomSetting(std::string_view songId); ///< the common one until the song has its own
    static void SetMapZoomSetting(std::string_view songId, float zoom);

    // How it plays
    static inline const Flag isVibration{"isVibration", true};
    static inline const Flag IsCombineNote{"is_combine_note", true, Saved::AtOnce};
    static constexpr Real PlayerSensitivity{"player_sensitivity", 1, Saved::AtOnce};
    static int DefaultNoteDirection();
    static constexpr Number CurrentNoteDirection{"currentNoteDirection", DefaultNoteDirection, Saved::AtOnce};

    /// Milliseconds by which notes come later. The device is "" for the own loudspeaker, "bluetooth" for others.
    static float GetTimeNoteDelay(std::string_view device);
    static void SetTimeNoteDelay(float milliseconds, std::string_view device);
    static std::string CurrentAudioOutputDeviceSelected; ///< the device whose delay the screens edit

    // The tap line
    static int DefaultTapAreaPosition();
    static constexpr Number TapAreaPositionSetting{"tap_area_position", DefaultTapAreaPosition, Saved::AtOnce};
    static constexpr float NoCustomPosition = -999;
    static float CustomTapAreaPosition(); ///< pixels from the bottom of the screen, as large as it is now
    static void SetCustomTapAreaPosition(float y);
    /// The line that applies, in world units. One that players have placed lies no lower than so many pixels.
    static float TapAreaPosition(float lowest = 0);
    /// Where that line lies before players have placed one of their own: pixels from the bottom of the screen.
    static float UsualTapAreaHeight();

    // Language, a place in GameConfig's lists
    static constexpr Number CurrentLanguage{"CurrentLanguage", 1, Saved::AtOnce};
    static const std::string& CurrentLanguageName();
    static const std::string& CurrentLanguageCode();
    /// Of texts that stand in this order; the other one while there is none for the language, or no choice.
    static const std::string& InCurrentLanguage(const std::vector<std::string>& texts, const std::string& fallback);
    /// At the first start the language is the system's; a choice is never replaced.
    static void SettingDefaultLanguage();

    // Picture
    static int DefaultQuality();
    static constexpr Number Quality{"setting_quality", DefaultQuality, Saved::AtOnce};
    static int DefaultFPS();
    static constexpr Number FPS{"setting_fps", DefaultFPS, Saved::AtOnce};
    static int maxFPS(); ///< the most that a screen of this machine can show; -1 without one

    // Servers, and what testers set
    static inline const Flag IsUseMainServer{"is_use_main_server", true};
    static inline const Flag IgnoreWebCache{"debug_ignore_web_cache", false};
    static inline const Flag TakesRemoteConfig{"debug_remote_config", true}; ///< from the next start on
    static inline const Flag TakesRemoteSongData{"debug_remote_song_data", true};
    static inline const Flag TakesRemoteCharacters{"debug_remote_characters", true};
    static constexpr StoredTextValue SongDataUrl{"DEBUG_SONGDATAURL"}; ///< in place of the configured one
    static constexpr StoredTextValue CustomGamePortUrl{"debug_custom_game_port_url"};
    static constexpr StoredTextValue CustomWebGameCatalogUrl{"debug_custom_web_game_catalog_url"};

    static void SetFPS();
    static void ApplyQuality();
    /// Tells whoever makes sound.
    static void ApplyVolume();
    static engine::Event<float> onVolume;
    /// All of it, when the home screen starts.
    static void ApplySetting();
};

} // namespace rvx
