/// The remote keys of the configuration values, and the keys of features that scenes show or hide.
#pragma once

#include "engine/base/Math.h"

#include <span>
#include <string>
#include <string_view>
#include <variant>

namespace rvx {

struct RemoteKey {
    /// Parses a value that has its own format. Returns false and ignores the text if it can't be parsed.
    using Reader = bool (*)(const std::string& text);

    std::string_view key; ///< at most 12 characters
    std::variant<int*, float*, std::string*, engine::Color*, Reader> target;
};

/// Returns the keys in the order in which they are loaded.
std::span<const RemoteKey> RemoteKeys();

/// Scenes contain these numbers, so don't change them. GetEnumDescription returns the key of a feature.
enum class RemoteFeatureKey {
    DEFAULT,
    NOTE_UP_MODE,
    TWO_JIVLER_MODE,
    CHALLENGE_MODE,
    BRINDLE_MODE,
    SHOOTING_GAME_MODE,
    CHARACTER_TEST_MODE,
    LUCKY_STAR_BOOST_ITEM,
    IS_CALL_API_REQUEST,
    FOOD_MODE,
    CHARACTER_TEST_MODE2,
    FREE_PLAY_LANDSCAPE_MODE,
    CUSTOM_MAP_OR_SONG,
    CUSTON_SONG_OPTION_ENABLE,
    CUSTOM_HEALTH_BAR_ENABLE,
    CUSTOM_TOUCH_EFFECT_ENABLE,
    CUSTOM_COMBO_TEXT_ENABLE,
    ADJUST_LACENTY_ENABLE = 1000,
    SETTING_LANGUAGE_ENABLE,
    COUNT_DOWN_START_GAME_ENABLE,
    PRACTICE_MODE_ENABLE,
    MULTI_NOTE_HIT_FADE_EFFECT_ENABLE,
    PP_RANKING_ENABLE,
    CUSTOM_SONG_OPTION_2_ENABLE,
    CUSTOM_TAP_AREA_POSITION_ENABLE,
    SONG_MUSIC_PREVIEW_ENABLE = 1015,
    CUSTOM_COMBO_TEXT_EACH_TURN_ENABLE,
    TUVO_MOBILE_OR_HTML,
    CHARACTER_BUILDER_ENABLE = 2001,
};

} // namespace rvx
