/// All values that tune the game. Their defaults stand in GameConfig.cpp, so that changing one compiles one source.
/// RemoteKeys.cpp lists the values that the operators can change. Integers with IS_, ENABLE or the like in their names
/// are switches: 1 is on, 0 is off. An empty address means that nothing is configured.
#pragma once

#include "engine/base/Math.h"

#include <array>
#include <string>
#include <vector>

namespace engine {
class Describer;
}

namespace rvx {

struct GameConfig {
    void Describe(engine::Describer&);

    /// Returns the version as a number: 591 for 5.9.1, 601 for 5.10.1.
    static int GAME_VERSION_INT();
    /// Returns the address of the program's page in the store, or "" if it is in no store.
    static std::string GAME_URL();
    static std::string STORE_URL; ///< the same address without the program's id at its end

    // Versions
    static std::string GAME_VERSION_STR;

    // Notes
    static bool AUTO_PLAY;          ///< notes are hit automatically
    static float DEFAULT_BOX_SPEED; ///< units per second; a chart with speed s adds (s - 1) times this
    /// The height of a short note. Long notes are scored in pieces of this height.
    static float DEFAULT_BOX_SIZE;
    static float NOTE_SCALE_RATIO;
    static float OFFSET_BOX_TOUCHED; ///< largest distance from the tap line at which a note can be hit
    static float MAX_MULTI_TOUCH_AREA;
    static float NUM_BEAT_COMBINE_NOTE;          ///< beats; notes within this time form a chord
    static float MIN_TIME_BETWEEN_TWO_TURN;      ///< seconds
    static float TIME_BETWEEN_2_NOTE_CAN_IGNORE; ///< seconds
    static float MIN_TIME_SHOW_OP_AFTER_MY_NOTE; ///< seconds
    static int MULTI_NOTE_HIT_FADE_EFFECT_ENABLE;
    /// Seconds. Notes within this time count as simultaneous.
    static float MIN_TIME_SHOW_MULTI_NOTE_HIT_FADE_EFFECT;
    static int DEFAULT_NOTE_DIRECTION;      ///< a NoteDirection
    static int IS_SHOW_OP_NOTE_IN_TUTORIAL; ///< only after the player's first hit
    /// Seconds. In the singer test, a press that comes earlier moves the song to its note.
    static float OFFSET_TIME_MUST_UPDATE_MUSIC_TIME;
    static float OFFSET_PAUSE_TUTORIAL_POS_Y;
    static float OFFSET_TIME_TURN_OFF_BF_VOICE;
    static int HELL_MODE_ENEMY_DAMAGE;
    static int HELL_MODE_ENEMY_DAMAGE_MIN_HEALTH; ///< this damage never reduces the health below this value
    static int HELL_MODE_MIN_SPEED;

    // Tap line, camera and screen. Heights are in world units.
    static float LINE_POS_Y;
    static float LINE_POS_Y_LOW;
    static float LINE_POS_Y_HIGH;
    static float LINE_POS_Y_OFFSET_LOW;
    static float PERFECT_LINE_POS_Y;
    static float LANDSCAPE_LINE_POS_Y;
    static float LANDSCAPE_LINE_POS_Y_OFFSET;
    static float TWO_JIVLER_LINE_POS_Y; ///< distance from the middle of the screen
    static float TWO_JIVLER_HAS_BANNER_LINE_POS_Y;
    static float SHOTTING_GAME_LINE_POS_Y;
    static int TAP_AREA_POS_SETTING; ///< 0 low, 1 medium, 2 high, 3 the player's own
    static int CUSTOM_TAP_AREA_POSITION_ENABLE;
    static float MAX_DEVICE_ASPECT;
    static float DEFAULT_ORTHOGRAPHIC_SIZE;
    static float CAMERA_DEFAULT_WIDTH;
    static float LANDSCAPE_CAMERA_ZOOM_OUT;
    static float ANIM_TIME; ///< seconds of a short pause in menus and between scenes

    // Health and revival
    static int MAX_HEALTH;
    static int HEALTH_INCREASE_AMOUNT;
    static int HEALTH_DESCREASE_AMOUNT;
    static int MAX_HEALTH_LONG_NOTE_CHANGE;
    static float HP_BONUS_BY_LONG_NOTE_RATIO;
    static int TWO_JIVLER_MAX_HEALTH;
    static int TWO_JIVLER_START_HEALTH;
    static int MAX_HEALTH_FOOD_SONG;
    static int DEFAULT_HEALTH_INCREASE_FOOD;
    static int NUMBER_REVIVAL_TIME; ///< in one song; unlimited in practice mode
    /// In each of the first N runs of the program, one revival is free.
    static int TIME_PLAY_GAME_FREE_REVIVAL;
    static int TIME_PLAY_SONG_FREE_REVIVAL; ///< revivals are free in the first N seconds of a song
    static float TIME_UNDYING_AFTER_REVIVAL;
    static float TIME_MUSIC_ROLLBACK_AFTER_REVIVAL;
    static int REPLAY_DIALOG_TYPE;

    // Characters, focus, scores
    static float MIN_TIME_CHANGE_FOCUS; ///< seconds between two changes of the camera's target
    static float TWO_JIVLER_MIN_TIME_CHANGE_FOCUS;
    static float TWO_JIVLER_MIN_DIS_CHANGE_FOCUS;
    static int NUM_BPM_CHANGE_FOCUS_CHARACTER; ///< beats after which the camera turns to the other singer
    static int IS_SHOW_CHARACTER;
    /// The ids of the singers that are unlocked from the start, separated by ",".
    static std::string UNLOCK_CHARACTER_ID_DEFAULT;
    static int MAX_COMBO_SCORE_BONUS; ///< for two players: highest bonus of a combo for a perfect hit
    static int SHOW_COMBO_IN_TURN_ENABLE;

    // Music and latency. On a phone, sound is late by the sum of the first two values.
    static float DELAY_TIME_PLAY_MUSIC;
    static float DELAY_TIME_CUSTOM_DEFAULT;
    static int ADJUST_LATENCY_ENABLE;
    static int ADJUST_LATENCY_TIME_STEP; ///< milliseconds, like the next three values
    static int MAX_LATENCY_AUDIO_TIME;
    static float DEFAULT_LATENCY_TIME;
    static float DEFAULT_LATENCY_BLUETOOTH_TIME;
    static float VOICE_BPM_BEFORE; ///< a stage can override this and the next value
    static float VOICE_BPM_AFTER;
    static float TIME_WAIT_YOUTUBE_LOAD;

    // Items
    static float BOOST_HEALTH_RATE;
    static float BOOST_SPEED_DOWN_RATE;
    static float BOOST_SPEED_UP_RATE;
    static int MAX_NUM_ITEM_BONUS_EACH_SONG;
    static int NUM_COIN_PER_ITEM;

    // Modes. Finishing the given week of the story unlocks the mode. If the story has fewer weeks, its last one does.
    static int TWO_JIVLER_MODE_UNLOCK_WEEK;
    static int NODE_UP_MODE_UNLOCK_WEEk;
    static int CHALLENGE_UNLOCK_WEEK;
    static int BRINDLE_MODE_UNLOCK_WEEK;
    static int SHOTTING_GAME_MODE_UNLOCK_WEEK;
    static int CHARACTER_TEST_MODE_UNLOCK_WEEK;
    static int IS_LOCK_NOTE_UP;
    static int IS_LOCK_SWAP_CHARACTER;
    static std::string DEFAULT_GUN_ID;
    static float TIME_FOOD_SONG; ///< about so many seconds of a song are played, from a random start
    static float TIME_CHARACTER_TEST_SONG;
    static int MIN_TIME_RECORD; ///< seconds
    static int MAX_TIME_RECORD;
    static int ENABLE_RECORDED_ACTION_TRACKING;
    static int NUM_LOOP_CHARACTER_SHOW_ADS; ///< added singers or taps until the next advertisement
    static int PRACTICE_MODE_ENABLE;
    /// 1: the program starts with the web games, and they lead back to the home scene
    static int WEB_GAME_ONLY;
    static int ENABLE_CLOSE_WEBVIEW_BUTTON;
    static int MODE_SELECT_3; ///< 5 means the scene ModeSelect5
    static int GAME_RESULT;   ///< 0 means the scene GameResult, 2 means GameResult2

    // Coins and prices
    static int IS_COIN_SYSTEM_ENABLED;
    static int DEFAULT_PLAYER_COIN;
    static int NUM_COIN_BONUS_EACH_SONG;
    static int NUM_COIN_BONUS_EACH_SONG_EASY;
    static int NUM_COIN_BONUS_EACH_SONG_HARD;
    static int NUM_COIN_BONUS_EACH_SONG_HELL;
    static int NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR; ///< for songs without an amount of their own
    static int NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR_EASY;
    static int NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR_HARD;
    static int NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR_HELL;
    static int NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME;
    static int NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME_EASY;
    static int NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME_HARD;
    static int NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME_HELL;
    static int NUM_COIN_BONUS_EACH_SONG_CHALLENGE;
    static int NUM_COIN_BONUS_EACH_SONG_CHALLENGE_EASY;
    static int NUM_COIN_BONUS_EACH_SONG_CHALLENGE_HARD;
    static int NUM_COIN_BONUS_EACH_SONG_CHALLENGE_HELL;
    static int NUM_COIN_BONUS_EACH_SONG_CHARACTER_TEST;
    /// Every Nth song of the list costs coins. The first value is N; if it is 0, no song costs coins. Then follow the
    /// price of the first of these songs, the increase for each further one, and the highest price. If the highest
    /// price is below 1, there is no limit. The next four values mean the same for characters.
    static int NUM_SONG_BEFORE_SONG_MUST_UNLOCK_BY_COIN;
    static int NUM_COIN_UNLOCK_EACH_SONG;
    static int NUM_COIN_INCREASE_FOR_EACH_SONG_NEED_UNLOCK;
    static int MAX_COIN_NEED_TO_UNLOCK_SONG;
    static int NUM_CHARACTER_BEFORE_CHARACTER_MUST_UNLOCK_BY_COIN;
    static int NUM_COIN_UNLOCK_CHARACTER_DEFAULT;
    static int NUM_COIN_INCREASE_FOR_EACH_CHARACTER_NEED_UNLOCK;
    static int MAX_COIN_NEED_TO_UNLOCK_CHARACTER;
    static int GET_MORE_COIN_BY_ADS_ENABLE;
    static int NUM_COIN_GET_MORE_BY_ADS;
    static int NUM_TIME_GET_MORE_COIN_BY_ADS_PER_DAY;
    static float COIN_BOOST_RATE_BY_ADS;
    static std::vector<float> LIST_COIN_BOOST_RATE_BY_ADS; ///< the factors along the slider, from left to right

    // Unlocking and progress
    static int NUMBER_ADS_TO_UNLOCK_SONG; ///< 0: songs that only cost advertisements are unlocked
    static int NUMBER_STAR_TO_UNLOCK_SONG;
    static int NUMBER_SONG_LAST_UNLOCK; ///< number of recently unlocked songs that are remembered
    static int CAN_UNLOCK_SONG_WHEN_PLAY_STORY_MODE;
    static int MAX_WEEK_SHOW_IN_GAME;
    /// The first week of a mod is unlocked if the mod has at least this many weeks. With 0, this isn't so for any mod.
    static int MIN_WEEK_IN_MOD_TO_UNLOCK_FIRST_WEEK;
    static int DEFAULT_GAME_DIFFICULT_MODE;       ///< a Difficulty
    static int IS_GO_TO_SCENE_GAME_IN_FIRST_TIME; ///< 1: the first run of the program starts with a song
    static std::string TUTORIAL_SONG_ID;          ///< the song for it
    static int NUM_SONGS_NEW_IN_LIST;
    /// The ids of the mods that come first in the list, separated by ",". If empty, the catalogue's order applies.
    static std::string LIST_MOD_ID_SORTED;
    static int UNLOCK_CUSTOM_SONG_OPTION_DEFAULT;

    // Advertisements. TIME_BETWEEN values are seconds. TIME_PLAY_GAME values count runs of the program, except the
    // first one, which counts songs.
    static int NUMBER_TIME_PLAY_GAME_CAN_SHOW_ADS;
    static int TIME_BETWEEN_TWO_ADS_VIDEO;
    static int TIME_BETWEEN_TWO_ADS_VIDEO_2;
    static int TIME_PLAY_GAME_SHOW_CHANGE_SCREEN_ADS;
    static int IS_SHOW_BANNER_IN_GAME;
    static int NUM_LEVEL_SHOW_BANNER_IN_GAME; ///< number of songs to play before it is shown
    static int USE_BANNER_ADS_NO_REFRESH_IN_GAME;
    static int IS_ENABLE_COLLAPSIBLE_BANNER;
    static int ENABLE_BANNER_IN_TWO_JIVLER;
    static int ENABLE_BANNER_IN_LANDSCAPE_CONTROL_2;
    static int ENABLE_BANNER_IN_LANDSCAPE_CONTROL_3;
    static int NUMBER_TIME_PLAY_GAME_CAN_SHOW_OPEN_ADS;
    static int NUMBER_TIME_SHOW_APP_OPEN_ADS; ///< at most, in one run of the program
    static int TIME_BETWEEN_NORMAL_ADS_AND_APP_OPEN_ADS;
    static int ADMOB_ADS_EXPIRED_MINUTES;
    static float ADMOB_ADS_VOLUME;      ///< factor on the game's own volume
    static std::string ADMOB_BANNER_ID; ///< ids of advertisement units; empty ones are taken from AdsData
    static std::string ADMOB_BANNER_NO_REFRESH_ID;
    static std::string ADMOB_FULL_ID;
    static std::string ADMOB_REWARD_ID;
    static std::string ADMOB_REWARD_FULL_ID;
    static std::string ADMOB_OPEN_ADS_ID;
    static std::string LEVEL_PLAY_ADS_ID;
    static int IS_FORCE_SHOW_OSTRA_ADS; ///< 1: advertisements come from the mediation network
    static int IS_GET_BANNER_FROM_OSTRA;
    static int USE_PELLAN_ADS_BANNER; ///< 1: banners come from Pellan instead of our own server
    static int IS_SHOW_MY_ADS_POPUP;  ///< 0: no banners from either source
    static int CLOUD_ADS_BANNER_EXPIRED_HOURS;
    static int CLOUD_ADS_BANNER_FULL_ENABLE;
    static int LOCAL_ADS_BANNER_ENABLE;
    static int BANNER_IMAGE_CACHE_IN_HOURS;
    static int NUMBER_TIME_PLAY_GAME_TO_SHOW_BANNER_REWARD;
    static int TIME_OUT_GAME_AFTER_CLICK_BANNER; ///< seconds; players who return sooner get no reward
    static int NUM_AD_ACCUMULATE_PER_REWARD;
    static int NUM_REWARD_OF_AD_ACCUMULATE_PER_DAY;
    static int IS_SHOW_ADS_WHEN_DOWNLOAD_SONG;
    static int ENABLE_TO_LOAD_SONG_DATA_ADS; ///< loads the list of advertised songs
    static std::string SONG_DATA_ADS_URL;
    static int NUM_HOUR_EXPIRE_SONGDATA_ADS;
    static std::string DEFAULT_SONG_ADS_TARGET_URL; ///< for advertised songs without a page of their own

    // Store reviews and new versions
    /// Players are asked for a review after a play among the best N percent.
    static int RATE_APP_TOP_PERCENT;
    static int MIN_HOUR_TO_SHOW_RATE_APP;
    static std::string WEEK_ID_HAS_NEW_VERSION; ///< separated by ","
    static std::string NEW_VERSION_GAME_URL;
    static std::string NEW_VERSION_GAME_DIALOG_MESSAGE;
    static int IS_SHOW_FORCE_UPDATE_WHEN_CLEAR_WEEK;
    static int NUM_WEEK_CLEARED_WILL_SHOW_FORCE_UPDATE;
    static std::string NEW_VERSION_GAME_URL_FORCE_UPDATE;

    // Downloads and servers. An address here overrides the one in the data.
    static std::string CHARACTER_CLOUD_URL;
    static std::string NOTE_CLOUD_URL;
    static std::string HEALTHBAR_CLOUD_URL;
    static std::string TOUCH_EFFECT_CLOUD_URL;
    static std::string COMBO_TEXT_EFFECT_CLOUD_URL;
    static std::string COUNT_DOWN_START_GAME_CLOUD_URL;
    static std::string COMBO_TEXT_EACH_TURN_CLOUD_URL;
    static std::string CUSTOM_CHARACTER_CLOUD_URL;
    static int ENABLE_TO_LOAD_SONG_DATA;
    static std::string SONG_DATA_URL;
    static std::string SONG_DATA_BACKUP_URL;
    static int NUM_HOUR_EXPIRE_SONGDATA; ///< also for the lists of web games and characters
    static int NUM_HOUR_EXPIRE_DOWNLOAD_DATA;
    static int TIME_WAIT_DOWNLOAD_TO_CHANGE_SERVER; ///< seconds
    static int IS_USE_BACKUP_SERVER;
    static int DOWNLOAD_WEEK_ENABLE;
    static int ENABLE_DOWNLOAD_CHARACTER_BUTTON;
    static int ENABLE_DOWNLOAD_SONG_BUTTON;
    static std::string HTML5_GAME_URL;
    static std::string WEB_GAME_CATALOG_URL;
    static int IS_CALL_API_REQUEST; ///< 1 enables everything that needs our own server
    static int IS_ENABLE_SONG_LEADERBOARD;
    static int PLAYER_INFO_CLOUD_ENABLE;
    static std::string PLAYER_INFO_TABLE_KEY;
    /// 1: remote keys that no longer exist keep their last value
    static int LOAD_LAST_REMOTE_CONFIG_FROM_MEMORY;

    // Features
    static int DISABLE_ALL; ///< this and the next three are the possible values of CUSTOM_MAP_OR_SONG_ENABLE
    static int ENABLE_ALL;
    static int CUSTOM_MAP_ENABLE;
    static int CUSTOM_SONG_ENABLE;
    static int CUSTOM_MAP_OR_SONG_ENABLE;
    static int CUSTOM_HEALTH_BAR_ENABLE;
    static int CUSTOM_TOUCH_EFFECT_ENABLE;
    static int CUSTOM_COMBO_TEXT_ENABLE;
    static int CUSTOM_COMBO_TEXT_EACH_TURN_ENABLE;
    static int COUNT_DOWN_START_GAME_ENABLE;
    static int CUSTOM_SONG_OPTION_ENABLE;
    static int SONG_UI_CUSTOM; ///< 1: song rows have a button that plays the whole song
    static int SONG_MUSIC_PREVIEW_ENABLE;
    static int ENABLE_RECOMMEND_SONG_IN_RESULT;
    static int ENABLE_INTRO_TEXT;
    static int IS_SHOW_ANIMATION_START_END_IN_FREEPLAY;
    static int IS_LOGIN_BONUS_ENABLED;
    static int IS_REWARD_ACHIEVEMENT_ENABLED;
    static int GACHA_SYSTEM_ENABLE;
    static int ENABLE_CHARACTER_SKILL;
    static int EVENT_SYSTEM_ENABLE;
    static int EVENT_XMAS;
    static int DEBUG_MODE_ENABLE; ///< 1: debug mode can be enabled on the settings screen
    static int SETTING_LANGUAGE_ENABLE;

    // Ranking by performance points (PP)
    static int PP_RANKING_ENABLE;
    static std::string PP_RANKING_TABLE_KEY;
    static int TOP_PP_EACH_PLAYER; ///< number of a player's best songs that count
    static int TOP_PLAYER_PP_RANKING;
    static int TOTAL_PLAYER_PP_RANKING;
    static int NUM_PLAYER_PP_BEFORE; ///< number of players shown above the player's own place
    static int TOP_PERCENT_PLAYER_CAN_SUBMIT_PP;
    static float MAX_PP_RATIO_EASY;
    static float MAX_PP_RATIO_NORMAL;
    static float MAX_PP_RATIO_HARD;
    static float MAX_PP_RATIO_HELL;
    static std::string PP_RANKING_HELP_URL;

    // Options at the first start, languages
    static int DEFAULT_QUALITY_LEVEL;
    static int DEFAULT_FPS;
    static std::vector<std::string> LANGUAGES_CODE; ///< the language option is an index into this list and the next one
    static std::vector<std::string> LANGUAGES_NAME;
    static std::string COUNTRY_NEED_CONTACT_ADMIN;
    static engine::Color mainColor; ///< text colour of the selected tab

    // Links
    static std::string DISCORD_URL;
    static std::string FACEBOOK_URL;
    static std::string TIKTOK_URL;
    static std::string YOUTUBE_URL;
    static std::string PRIVACY_POLICY_URL; ///< if it is empty, the button is hidden
    static std::string GUIDE_USE_VPN_URL;

    // Unused values. Their names stay because the operators' settings still contain them. The last two are
    // placeholders, because real access keys belong to an installation, never to the code.
    static int SONG_DATA_VERSION;
    static int YOUTUBE_SONG_DATA_VERSION;
    static float TWO_JIVLER_DEFAULT_BOX_SPEED;
    static float SHOTTING_GAME_DEFAULT_BOX_SPEED;
    static float SHOTTING_GAME_OFFSET_BOX_TOUCHED;
    static int MAX_NUM_BOX_GEN;
    static float NUM_BEAT_SHOW_SUB_CHAR;
    static float MIN_TIME_SHOW_MY_NOTE;
    static float MIN_TIME_MY_NOTE_CHANGE_LANE;
    static int OFFSET_MIDI_NOTE_ID_WRONG; ///< semitones for each lane that a hit was off
    static float LANDSCAPE_HAS_BANNER_LINE_POS_Y;
    static float DEFAULT_ORTHOGRAPHIC_SIZE_LANDSCAPE;
    static float MIN_DIS_CHANGE_FOCUS;
    static int IS_SHOW_CHARCTER_SELECTION;
    static int SCORE_STAR_1;
    static int SCORE_STAR_2;
    static int SCORE_STAR_3;
    static float NUMBER_NOTE_STAR_1_RATIO;
    static float NUMBER_NOTE_STAR_2_RATIO;
    static float NUMBER_NOTE_STAR_3_RATIO;
    static std::string MAIN_GAME_SCENE;
    static int TUVO_MOBILE_OR_HTML;
    static int NUM_COIN_BONUS_EACH_SONG_BRINDLE;
    /// Pairs: the last song of a segment, and the number of advertisements for each song in it.
    static std::vector<std::array<int, 2>> NUMBER_ADS_TO_UNLOCK_SONG_BY_SEGMENT;
    static std::vector<std::array<int, 2>> NUMBER_STAR_TO_UNLOCK_SONG_BY_SEGMENT;
    static int NUMBER_SONG_OFFLINE;
    static int SONG_DATA_WEEK_SORT;
    static int NUMBER_TIME_PLAY_GAME_TO_LOGIN_GS;
    static int CUSTOM_SONG_BEAT_CHANGE_PLAYER;
    static int TIME_WAIT_LOAD_APP_OPEN_ADS;
    static int IS_LOAD_ADS_SINGLE;
    static float IS_GDPR_ENABLE;
    static int TIME_PLAY_GAME_SHOW_RATE;
    static int TIME_WAIT_LOAD_SONG_DATA;
    static int IS_DOWNLOAD_BACKUP_DATA;
    static int ENABLE_GOOGLE_ASSET_BUNDLE; ///< downloads packs through the store
    static int GOOGLE_ASSET_BUNDLE_DEBUG_1;
    static int request_time_out; ///< milliseconds
    static int CUSTOM_SONG_OPTION_2_ENABLE;
    static int CHARACTER_BUILDER_ENABLE;
    static engine::Color disableColor;
    static engine::Vec3 brighterOffset;
    static engine::Color buttonColor;
    static engine::Color uiButtonColor;
    static engine::Color brighterColor; ///< its channels exceed 1
    static engine::Color darkerColor;
    static std::string CREDIT_URL;
    static std::vector<std::string> LIST_KEYS;
    static std::vector<std::string> LIST_SECRETS;
};

} // namespace rvx
