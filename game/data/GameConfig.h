/// All values that tune the game, with their built-in defaults. RemoteKeys.cpp lists those that the operators can
/// change. Integers with IS_, ENABLE or the like in their names are switches: 1 is on, 0 is off. An empty address means
/// that nothing is configured.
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
    static inline bool AUTO_PLAY = false;          ///< notes are hit automatically
    static inline float DEFAULT_BOX_SPEED = 6.25f; ///< units per second; a chart with speed s adds (s - 1) times this
    /// The height of a short note. Long notes are scored in pieces of this height.
    static inline float DEFAULT_BOX_SIZE = 1.6f;
    static inline float NOTE_SCALE_RATIO = 1;
    static inline float OFFSET_BOX_TOUCHED = 1.5f; ///< largest distance from the tap line at which a note can be hit
    static inline float MAX_MULTI_TOUCH_AREA = 2;
    static inline float NUM_BEAT_COMBINE_NOTE = 0.36f;          ///< beats; notes within this time form a chord
    static inline float MIN_TIME_BETWEEN_TWO_TURN = 2;          ///< seconds
    static inline float TIME_BETWEEN_2_NOTE_CAN_IGNORE = 0.01f; ///< seconds
    static inline float MIN_TIME_SHOW_OP_AFTER_MY_NOTE = 0.5f;  ///< seconds
    static inline int MULTI_NOTE_HIT_FADE_EFFECT_ENABLE = 1;
    /// Seconds. Notes within this time count as simultaneous.
    static inline float MIN_TIME_SHOW_MULTI_NOTE_HIT_FADE_EFFECT = 0.076f;
    static inline int DEFAULT_NOTE_DIRECTION = 0;      ///< a NoteDirection
    static inline int IS_SHOW_OP_NOTE_IN_TUTORIAL = 1; ///< only after the player's first hit
    /// Seconds. In the singer test, a press that comes earlier moves the song to its note.
    static inline float OFFSET_TIME_MUST_UPDATE_MUSIC_TIME = 0.4f;
    static inline float OFFSET_PAUSE_TUTORIAL_POS_Y = 0.1f;
    static inline float OFFSET_TIME_TURN_OFF_BF_VOICE = 0;
    static inline int HELL_MODE_ENEMY_DAMAGE = 2;
    static inline int HELL_MODE_ENEMY_DAMAGE_MIN_HEALTH = 5; ///< this damage never reduces the health below this value
    static inline int HELL_MODE_MIN_SPEED = 3;

    // Tap line, camera and screen. Heights are in world units.
    static inline float LINE_POS_Y = -2.9f;
    static inline float LINE_POS_Y_LOW = -4.5f;
    static inline float LINE_POS_Y_HIGH = -2;
    static inline float LINE_POS_Y_OFFSET_LOW = 2;
    static inline float PERFECT_LINE_POS_Y = 3.8f;
    static inline float LANDSCAPE_LINE_POS_Y = -2.7f;
    static inline float LANDSCAPE_LINE_POS_Y_OFFSET = 1.3f;
    static inline float TWO_JIVLER_LINE_POS_Y = 4.2f; ///< distance from the middle of the screen
    static inline float TWO_JIVLER_HAS_BANNER_LINE_POS_Y = 3.8f;
    static inline float SHOTTING_GAME_LINE_POS_Y = -2.2f;
    static inline int TAP_AREA_POS_SETTING = 1; ///< 0 low, 1 medium, 2 high, 3 the player's own
    static inline int CUSTOM_TAP_AREA_POSITION_ENABLE = 1;
    static inline float MAX_DEVICE_ASPECT = 0.6f;
    static inline float DEFAULT_ORTHOGRAPHIC_SIZE = 3.2f;
    static inline float CAMERA_DEFAULT_WIDTH = 3.2f;
    static inline float LANDSCAPE_CAMERA_ZOOM_OUT = 1.3f;
    static inline float ANIM_TIME = 0.1f; ///< seconds of a short pause in menus and between scenes

    // Health and revival
    static inline int MAX_HEALTH = 30;
    static inline int HEALTH_INCREASE_AMOUNT = 1;
    static inline int HEALTH_DESCREASE_AMOUNT = 1;
    static inline int MAX_HEALTH_LONG_NOTE_CHANGE = 3;
    static inline float HP_BONUS_BY_LONG_NOTE_RATIO = 1;
    static inline int TWO_JIVLER_MAX_HEALTH = 200;
    static inline int TWO_JIVLER_START_HEALTH = 50;
    static inline int MAX_HEALTH_FOOD_SONG = 100;
    static inline int DEFAULT_HEALTH_INCREASE_FOOD = 3;
    static inline int NUMBER_REVIVAL_TIME = 2; ///< in one song; unlimited in practice mode
    /// In each of the first N runs of the program, one revival is free.
    static inline int TIME_PLAY_GAME_FREE_REVIVAL = 3;
    static inline int TIME_PLAY_SONG_FREE_REVIVAL = 5; ///< revivals are free in the first N seconds of a song
    static inline float TIME_UNDYING_AFTER_REVIVAL = 3;
    static inline float TIME_MUSIC_ROLLBACK_AFTER_REVIVAL = 2;
    static inline int REPLAY_DIALOG_TYPE = 0;

    // Characters, focus, scores
    static inline float MIN_TIME_CHANGE_FOCUS = 1; ///< seconds between two changes of the camera's target
    static inline float TWO_JIVLER_MIN_TIME_CHANGE_FOCUS = 0.5f;
    static inline float TWO_JIVLER_MIN_DIS_CHANGE_FOCUS = 0.5f;
    static inline int NUM_BPM_CHANGE_FOCUS_CHARACTER = 4; ///< beats after which the camera turns to the other singer
    static inline int IS_SHOW_CHARACTER = 1;
    /// The ids of the singers that are unlocked from the start, separated by ",".
    static std::string UNLOCK_CHARACTER_ID_DEFAULT;
    static inline int MAX_COMBO_SCORE_BONUS = 5; ///< for two players: highest bonus of a combo for a perfect hit
    static inline int SHOW_COMBO_IN_TURN_ENABLE = 1;

    // Music and latency. On a phone, sound is late by the sum of the first two values.
    static inline float DELAY_TIME_PLAY_MUSIC = 0.05f;
    static inline float DELAY_TIME_CUSTOM_DEFAULT = 0.175f;
    static inline int ADJUST_LATENCY_ENABLE = 1;
    static inline int ADJUST_LATENCY_TIME_STEP = 10; ///< milliseconds, like the next three values
    static inline int MAX_LATENCY_AUDIO_TIME = 1000;
    static inline float DEFAULT_LATENCY_TIME = 0;
    static inline float DEFAULT_LATENCY_BLUETOOTH_TIME = 400;
    static inline float VOICE_BPM_BEFORE = 0.2f; ///< a stage can override this and the next value
    static inline float VOICE_BPM_AFTER = 0.5f;
    static inline float TIME_WAIT_YOUTUBE_LOAD = 5;

    // Items
    static inline float BOOST_HEALTH_RATE = 2;
    static inline float BOOST_SPEED_DOWN_RATE = 0.8f;
    static inline float BOOST_SPEED_UP_RATE = 2;
    static inline int MAX_NUM_ITEM_BONUS_EACH_SONG = 20;
    static inline int NUM_COIN_PER_ITEM = 20;

    // Modes. Finishing the given week of the story unlocks the mode. If the story has fewer weeks, its last one does.
    static inline int TWO_JIVLER_MODE_UNLOCK_WEEK = 0;
    static inline int NODE_UP_MODE_UNLOCK_WEEk = 0;
    static inline int CHALLENGE_UNLOCK_WEEK = 0;
    static inline int BRINDLE_MODE_UNLOCK_WEEK = 0;
    static inline int SHOTTING_GAME_MODE_UNLOCK_WEEK = 0;
    static inline int CHARACTER_TEST_MODE_UNLOCK_WEEK = -1;
    static inline int IS_LOCK_NOTE_UP = 1;
    static inline int IS_LOCK_SWAP_CHARACTER = 1;
    static std::string DEFAULT_GUN_ID;
    static inline float TIME_FOOD_SONG = 30; ///< seconds of the song that are played, from a random start
    static inline float TIME_CHARACTER_TEST_SONG = 45;
    static inline int MIN_TIME_RECORD = 30; ///< seconds
    static inline int MAX_TIME_RECORD = 300;
    static inline int ENABLE_RECORDED_ACTION_TRACKING = 1;
    static inline int NUM_LOOP_CHARACTER_SHOW_ADS = 7; ///< added singers or taps until the next advertisement
    static inline int PRACTICE_MODE_ENABLE = 1;
    /// 1: the program starts with the web games, and they lead back to the home scene
    static inline int WEB_GAME_ONLY = 1;
    static inline int ENABLE_CLOSE_WEBVIEW_BUTTON = 0;
    static inline int MODE_SELECT_3 = 5; ///< 5 means the scene ModeSelect5
    static inline int GAME_RESULT = 0;   ///< 0 means the scene GameResult, 2 means GameResult2

    // Coins and prices
    static inline int IS_COIN_SYSTEM_ENABLED = 1;
    static inline int DEFAULT_PLAYER_COIN = 100;
    static inline int NUM_COIN_BONUS_EACH_SONG = 5;
    static inline int NUM_COIN_BONUS_EACH_SONG_EASY = 3;
    static inline int NUM_COIN_BONUS_EACH_SONG_HARD = 10;
    static inline int NUM_COIN_BONUS_EACH_SONG_HELL = 15;
    static inline int NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR = 5; ///< for songs without an amount of their own
    static inline int NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR_EASY = 3;
    static inline int NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR_HARD = 10;
    static inline int NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR_HELL = 15;
    static inline int NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME = 5;
    static inline int NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME_EASY = 3;
    static inline int NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME_HARD = 10;
    static inline int NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME_HELL = 15;
    static inline int NUM_COIN_BONUS_EACH_SONG_CHALLENGE = 10;
    static inline int NUM_COIN_BONUS_EACH_SONG_CHALLENGE_EASY = 5;
    static inline int NUM_COIN_BONUS_EACH_SONG_CHALLENGE_HARD = 15;
    static inline int NUM_COIN_BONUS_EACH_SONG_CHALLENGE_HELL = 20;
    static inline int NUM_COIN_BONUS_EACH_SONG_CHARACTER_TEST = 5;
    /// Every Nth song of the list costs coins. The first value is N; if it is 0, no song costs coins. Then follow the
    /// price of the first of these songs, the increase for each further one, and the highest price. If the highest
    /// price is below 1, there is no limit. The next four values mean the same for characters.
    static inline int NUM_SONG_BEFORE_SONG_MUST_UNLOCK_BY_COIN = 0;
    static inline int NUM_COIN_UNLOCK_EACH_SONG = 120;
    static inline int NUM_COIN_INCREASE_FOR_EACH_SONG_NEED_UNLOCK = 60;
    static inline int MAX_COIN_NEED_TO_UNLOCK_SONG = 300;
    static inline int NUM_CHARACTER_BEFORE_CHARACTER_MUST_UNLOCK_BY_COIN = 3;
    static inline int NUM_COIN_UNLOCK_CHARACTER_DEFAULT = 180;
    static inline int NUM_COIN_INCREASE_FOR_EACH_CHARACTER_NEED_UNLOCK = 100;
    static inline int MAX_COIN_NEED_TO_UNLOCK_CHARACTER = 250;
    static inline int GET_MORE_COIN_BY_ADS_ENABLE = 1;
    static inline int NUM_COIN_GET_MORE_BY_ADS = 10;
    static inline int NUM_TIME_GET_MORE_COIN_BY_ADS_PER_DAY = 10;
    static inline float COIN_BOOST_RATE_BY_ADS = 3;
    static std::vector<float> LIST_COIN_BOOST_RATE_BY_ADS; ///< the factors along the slider, from left to right

    // Unlocking and progress
    static inline int NUMBER_ADS_TO_UNLOCK_SONG = 0; ///< 0: songs that only cost advertisements are unlocked
    static inline int NUMBER_STAR_TO_UNLOCK_SONG = 3;
    static inline int NUMBER_SONG_LAST_UNLOCK = 2; ///< number of recently unlocked songs that are remembered
    static inline int CAN_UNLOCK_SONG_WHEN_PLAY_STORY_MODE = 0;
    static inline int MAX_WEEK_SHOW_IN_GAME = 100000;
    /// The first week of a mod is unlocked if the mod has at least this many weeks. With 0, this isn't so for any mod.
    static inline int MIN_WEEK_IN_MOD_TO_UNLOCK_FIRST_WEEK = 3;
    static inline int DEFAULT_GAME_DIFFICULT_MODE = 1;       ///< a Difficulty
    static inline int IS_GO_TO_SCENE_GAME_IN_FIRST_TIME = 0; ///< 1: the first run of the program starts with a song
    static std::string TUTORIAL_SONG_ID;                     ///< the song for it
    static inline int NUM_SONGS_NEW_IN_LIST = 100;
    /// The ids of the mods that come first in the list, separated by ",". If empty, the catalogue's order applies.
    static std::string LIST_MOD_ID_SORTED;
    static inline int UNLOCK_CUSTOM_SONG_OPTION_DEFAULT = 1;

    // Advertisements. TIME_BETWEEN values are seconds. TIME_PLAY_GAME values count runs of the program, except the
    // first one, which counts songs.
    static inline int NUMBER_TIME_PLAY_GAME_CAN_SHOW_ADS = 0;
    static inline int TIME_BETWEEN_TWO_ADS_VIDEO = 10;
    static inline int TIME_BETWEEN_TWO_ADS_VIDEO_2 = 30;
    static inline int TIME_PLAY_GAME_SHOW_CHANGE_SCREEN_ADS = 0;
    static inline int IS_SHOW_BANNER_IN_GAME = 0;
    static inline int NUM_LEVEL_SHOW_BANNER_IN_GAME = 0; ///< number of songs to play before it is shown
    static inline int USE_BANNER_ADS_NO_REFRESH_IN_GAME = 0;
    static inline int IS_ENABLE_COLLAPSIBLE_BANNER = 0;
    static inline int ENABLE_BANNER_IN_TWO_JIVLER = 1;
    static inline int ENABLE_BANNER_IN_LANDSCAPE_CONTROL_2 = 1;
    static inline int ENABLE_BANNER_IN_LANDSCAPE_CONTROL_3 = 1;
    static inline int NUMBER_TIME_PLAY_GAME_CAN_SHOW_OPEN_ADS = 5;
    static inline int NUMBER_TIME_SHOW_APP_OPEN_ADS = 100; ///< at most, in one run of the program
    static inline int TIME_BETWEEN_NORMAL_ADS_AND_APP_OPEN_ADS = 10;
    static inline int ADMOB_ADS_EXPIRED_MINUTES = 60;
    static inline float ADMOB_ADS_VOLUME = 0.5f; ///< factor on the game's own volume
    static std::string ADMOB_BANNER_ID;          ///< ids of advertisement units; empty ones are taken from AdsData
    static std::string ADMOB_BANNER_NO_REFRESH_ID;
    static std::string ADMOB_FULL_ID;
    static std::string ADMOB_REWARD_ID;
    static std::string ADMOB_REWARD_FULL_ID;
    static std::string ADMOB_OPEN_ADS_ID;
    static std::string LEVEL_PLAY_ADS_ID;
    static inline int IS_FORCE_SHOW_OSTRA_ADS = 0; ///< 1: advertisements come from the mediation network
    static inline int IS_GET_BANNER_FROM_OSTRA = 0;
    static inline int USE_PELLAN_ADS_BANNER = 0; ///< 1: banners come from Pellan instead of our own server
    static inline int IS_SHOW_MY_ADS_POPUP = 1;  ///< 0: no banners from either source
    static inline int CLOUD_ADS_BANNER_EXPIRED_HOURS = 24;
    static inline int CLOUD_ADS_BANNER_FULL_ENABLE = 1;
    static inline int LOCAL_ADS_BANNER_ENABLE = 1;
    static inline int BANNER_IMAGE_CACHE_IN_HOURS = 9999;
    static inline int NUMBER_TIME_PLAY_GAME_TO_SHOW_BANNER_REWARD = 99999;
    static inline int TIME_OUT_GAME_AFTER_CLICK_BANNER = 10; ///< seconds; players who return sooner get no reward
    static inline int NUM_AD_ACCUMULATE_PER_REWARD = 5;
    static inline int NUM_REWARD_OF_AD_ACCUMULATE_PER_DAY = 0;
    static inline int IS_SHOW_ADS_WHEN_DOWNLOAD_SONG = 1;
    static inline int ENABLE_TO_LOAD_SONG_DATA_ADS = 1; ///< loads the list of advertised songs
    static std::string SONG_DATA_ADS_URL;
    static inline int NUM_HOUR_EXPIRE_SONGDATA_ADS = 48;
    static std::string DEFAULT_SONG_ADS_TARGET_URL; ///< for advertised songs without a page of their own

    // Store reviews and new versions
    /// players are asked for a review after a play among the best N percent
    static inline int RATE_APP_TOP_PERCENT = 10;
    static inline int MIN_HOUR_TO_SHOW_RATE_APP = 24;
    static std::string WEEK_ID_HAS_NEW_VERSION; ///< separated by ","
    static std::string NEW_VERSION_GAME_URL;
    static std::string NEW_VERSION_GAME_DIALOG_MESSAGE;
    static inline int IS_SHOW_FORCE_UPDATE_WHEN_CLEAR_WEEK = 0;
    static inline int NUM_WEEK_CLEARED_WILL_SHOW_FORCE_UPDATE = 0;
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
    static inline int ENABLE_TO_LOAD_SONG_DATA = 1;
    static std::string SONG_DATA_URL;
    static std::string SONG_DATA_BACKUP_URL;
    static inline int NUM_HOUR_EXPIRE_SONGDATA = 12; ///< also for the lists of web games and characters
    static inline int NUM_HOUR_EXPIRE_DOWNLOAD_DATA = 999999;
    static inline int TIME_WAIT_DOWNLOAD_TO_CHANGE_SERVER = 30; ///< seconds
    static inline int IS_USE_BACKUP_SERVER = 0;
    static inline int DOWNLOAD_WEEK_ENABLE = 1;
    static inline int ENABLE_DOWNLOAD_CHARACTER_BUTTON = 0;
    static inline int ENABLE_DOWNLOAD_SONG_BUTTON = 1;
    static std::string HTML5_GAME_URL;
    static std::string WEB_GAME_CATALOG_URL;
    static inline int IS_CALL_API_REQUEST = 0; ///< 1 enables everything that needs our own server
    static inline int IS_ENABLE_SONG_LEADERBOARD = 0;
    static inline int PLAYER_INFO_CLOUD_ENABLE = 1;
    static std::string PLAYER_INFO_TABLE_KEY;
    /// 1: remote keys that no longer exist keep their last value
    static inline int LOAD_LAST_REMOTE_CONFIG_FROM_MEMORY = 0;

    // Features
    static inline int DISABLE_ALL = 0; ///< this and the next three are the possible values of CUSTOM_MAP_OR_SONG_ENABLE
    static inline int ENABLE_ALL = 1;
    static inline int CUSTOM_MAP_ENABLE = 2;
    static inline int CUSTOM_SONG_ENABLE = 3;
    static inline int CUSTOM_MAP_OR_SONG_ENABLE = 1;
    static inline int CUSTOM_HEALTH_BAR_ENABLE = 1;
    static inline int CUSTOM_TOUCH_EFFECT_ENABLE = 1;
    static inline int CUSTOM_COMBO_TEXT_ENABLE = 1;
    static inline int CUSTOM_COMBO_TEXT_EACH_TURN_ENABLE = 1;
    static inline int COUNT_DOWN_START_GAME_ENABLE = 1;
    static inline int CUSTOM_SONG_OPTION_ENABLE = 0;
    static inline int SONG_UI_CUSTOM = 1; ///< 1: song rows have a button that plays the whole song
    static inline int SONG_MUSIC_PREVIEW_ENABLE = 1;
    static inline int ENABLE_RECOMMEND_SONG_IN_RESULT = 1;
    static inline int ENABLE_INTRO_TEXT = 0;
    static inline int IS_SHOW_ANIMATION_START_END_IN_FREEPLAY = 1;
    static inline int IS_LOGIN_BONUS_ENABLED = 1;
    static inline int IS_REWARD_ACHIEVEMENT_ENABLED = 1;
    static inline int GACHA_SYSTEM_ENABLE = 0;
    static inline int ENABLE_CHARACTER_SKILL = 0;
    static inline int EVENT_SYSTEM_ENABLE = 1;
    static inline int EVENT_XMAS = 0;
    static inline int DEBUG_MODE_ENABLE = 1; ///< 1: debug mode can be enabled on the settings screen
    static inline int SETTING_LANGUAGE_ENABLE = 1;

    // Ranking by performance points (PP)
    static inline int PP_RANKING_ENABLE = 0;
    static std::string PP_RANKING_TABLE_KEY;
    static inline int TOP_PP_EACH_PLAYER = 25; ///< number of a player's best songs that count
    static inline int TOP_PLAYER_PP_RANKING = 100;
    static inline int TOTAL_PLAYER_PP_RANKING = 1000;
    static inline int NUM_PLAYER_PP_BEFORE = 2; ///< number of players shown above the player's own place
    static inline int TOP_PERCENT_PLAYER_CAN_SUBMIT_PP = 10;
    static inline float MAX_PP_RATIO_EASY = 1;
    static inline float MAX_PP_RATIO_NORMAL = 1.5f;
    static inline float MAX_PP_RATIO_HARD = 2;
    static inline float MAX_PP_RATIO_HELL = 3;
    static std::string PP_RANKING_HELP_URL;

    // Options at the first start, languages
    static inline int DEFAULT_QUALITY_LEVEL = 2;
    static inline int DEFAULT_FPS = 120;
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
    static inline int SONG_DATA_VERSION = 5;
    static inline int YOUTUBE_SONG_DATA_VERSION = 1;
    static inline float TWO_JIVLER_DEFAULT_BOX_SPEED = 5;
    static inline float SHOTTING_GAME_DEFAULT_BOX_SPEED = 8;
    static inline float SHOTTING_GAME_OFFSET_BOX_TOUCHED = 1;
    static inline int MAX_NUM_BOX_GEN = 16;
    static inline float NUM_BEAT_SHOW_SUB_CHAR = 0.13f;
    static inline float MIN_TIME_SHOW_MY_NOTE = 0.035f;
    static inline float MIN_TIME_MY_NOTE_CHANGE_LANE = 0.08f;
    static inline int OFFSET_MIDI_NOTE_ID_WRONG = 6; ///< semitones for each lane that a hit was off
    static inline float LANDSCAPE_HAS_BANNER_LINE_POS_Y = -2;
    static inline float DEFAULT_ORTHOGRAPHIC_SIZE_LANDSCAPE = 2.6f;
    static inline float MIN_DIS_CHANGE_FOCUS = 1;
    static inline int IS_SHOW_CHARCTER_SELECTION = 1;
    static inline int SCORE_STAR_1 = 10;
    static inline int SCORE_STAR_2 = 20;
    static inline int SCORE_STAR_3 = 1000;
    static inline float NUMBER_NOTE_STAR_1_RATIO = 0.25f;
    static inline float NUMBER_NOTE_STAR_2_RATIO = 0.5f;
    static inline float NUMBER_NOTE_STAR_3_RATIO = 1;
    static std::string MAIN_GAME_SCENE;
    static inline int TUVO_MOBILE_OR_HTML = 1;
    static inline int NUM_COIN_BONUS_EACH_SONG_BRINDLE = 5;
    /// Pairs: the last song of a segment, and the number of advertisements for each song in it.
    static std::vector<std::array<int, 2>> NUMBER_ADS_TO_UNLOCK_SONG_BY_SEGMENT;
    static std::vector<std::array<int, 2>> NUMBER_STAR_TO_UNLOCK_SONG_BY_SEGMENT;
    static inline int NUMBER_SONG_OFFLINE = 40;
    static inline int SONG_DATA_WEEK_SORT = 123456789;
    static inline int NUMBER_TIME_PLAY_GAME_TO_LOGIN_GS = 1;
    static inline int CUSTOM_SONG_BEAT_CHANGE_PLAYER = 16;
    static inline int TIME_WAIT_LOAD_APP_OPEN_ADS = 1;
    static inline int IS_LOAD_ADS_SINGLE = 1;
    static inline float IS_GDPR_ENABLE = 0;
    static inline int TIME_PLAY_GAME_SHOW_RATE = 2;
    static inline int TIME_WAIT_LOAD_SONG_DATA = 5;
    static inline int IS_DOWNLOAD_BACKUP_DATA = 1;
    static inline int ENABLE_GOOGLE_ASSET_BUNDLE = 0; ///< downloads packs through the store
    static inline int GOOGLE_ASSET_BUNDLE_DEBUG_1 = 1;
    static inline int request_time_out = 15000; ///< milliseconds
    static inline int CUSTOM_SONG_OPTION_2_ENABLE = 1;
    static inline int CHARACTER_BUILDER_ENABLE = 1;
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
