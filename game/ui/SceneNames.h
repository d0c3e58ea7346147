/// The names of the scenes, and properties that follow from a name.
#pragma once

#include <string>
#include <string_view>

namespace rvx {

class SceneNames {
public:
    using View = std::string_view;

    static constexpr View SCENE_HOME = "Home";
    static const std::string& SCENE_MODE_SELECT(); ///< "ModeSelect5", with a number from the configuration
    static constexpr View SCENE_GAME = "Game";
    static constexpr View SCENE_GAME_LANDSCAPE = "GameLandscape";
    static constexpr View SCENE_GAME_HTML5 = "GameMusicLoopHtml";
    static constexpr View SCENE_GAME_WEB_SHELL = "GameWebShell";
    static constexpr View SCENE_GAME_NOTE_UP = "GameDownToUp";
    static constexpr View SCENE_GAME_NOTE_UP_LANDSCAPE = "GameDownToUpLandscape";
    static constexpr View SCENE_GAME_TWO_JIVLER = "GameTwoJivler";
    static constexpr View SCENE_GAME_CHALLENGE = "GameChallenge";
    static constexpr View SCENE_GAME_BRINDLE = "BrindleGame";
    static constexpr View SCENE_GAME_SHOTTING_GAME = "ShottingGame";
    static constexpr View SCENE_GAME_CHARACTER_TEST = "GameCharTestSimulator";
    static const std::string& SCENE_GAME_RESULT(); ///< "GameResult", with a number if the configuration has one
    static constexpr View SCENE_CHALLENGE_GAME_RESULT = "ChallengeGameResult";
    static constexpr View SCENE_LEADERBOARD = "Leaderboard";
    static constexpr View SCENE_TWO_JIVLER_GAME_RESULT = "TwoJivlerGameResult";
    static constexpr View SCENE_GAME_CHALLENGE_NOTE_UP = "GameChallengeDownToUp";
    static constexpr View SCENE_GAME_CHALLENGE_BRINDLE = "GameChallengeBrindle";
    static constexpr View SCENE_GAME_CHALLENGE_SHOOTING_GAME = "GameChallengeShooting";
    static constexpr View SCENE_FOOD_GAME_RESULT = "GameResultFood";
    static constexpr View SCENE_GAME_FOOD = "GameFood";
    static constexpr View SCENE_MUSIC_BATTLE = "MusicBattle";
    static constexpr View SCENE_GAME_CHARACTER_TEST_V2 = "GameCharTestSimulatorV2";
    static constexpr View SCENE_EVENT_REGULAR = "EventRegular";
    static constexpr View SCENE_GAME_CONTAINER = "GameContainer";
    static constexpr View SCENE_GAME_CONTAINER_LANDSCAPE = "GameContainerLandscape";

    static bool IsLandscape(View sceneName);
    /// Returns whether the scene is the play of a song or a game. False for SCENE_GAME_WEB_SHELL, whose web games set
    /// their shape themselves.
    static bool IsPlay(View sceneName);
    /// Sets the shape of the screen for a scene. Plays have a shape of their own, all other screens fill the window.
    /// `LevelController` calls it for every scene.
    static void SetScreenOrientation(View sceneName);
    static bool IsSceneCanGetRewardFromBannerAd(View sceneName);
};

} // namespace rvx
