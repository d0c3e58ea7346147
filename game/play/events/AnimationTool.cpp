/*
 * Builds the table of functions that a stage's clips can call by name. Functions with one
 * signature are listed by name in macros, while those that share a name are registered one by one,
 * each with its argument type. The functions are split by who may call them: one part is also open
 * to downloaded stages, the other is kept for the game's own. A new function can be called from
 * clips only once it stands in one of these lists.
 */
#include "game/play/events/AnimationTool.h"

#include "engine/object/Describe.h"

namespace rvx {

using namespace engine;

/// Describes one of several functions with the same name but different arguments. Downloaded stages may call it too.
template<class Argument> static Method Overload(std::string_view name, void (AnimationTool::*hook)(Argument))
{
    // The address of an overloaded function has no single type, so the caller names the argument:
    // Overload<int> with ChangeMainPlayerHealth selects the version that takes an int.
    return detail::MethodOf<AnimationTool>(name, hook, true);
}

DESCRIBE(AnimationTool)
{
    OPEN_CLASS()
    OPEN(SetCameraZoom, AddCameraZoom55, SetCameraHudZoom54, AddCameraHudZoom54, SetCameraSpeed55, AddCameraSpeed55)
    OPEN(ResetCameraSpeed55, ScreenShakePosition, ScreenShakeRotation, ScreenShakeScale, FocusCharacter)
    OPEN(LockFocusCharacter, UnlockFocusCharacter, FocusSceneObject, UnFocusSceneObjectIn)
    OPEN(ChangeScrollSpeed, AddScrollSpeed, SetMapZoom)
    OPEN(ChangeBfHealth, ChangeBfHealthHasMinHp, ChangeBfHealthPercent, ChangeBfHealthPercentHasMinHp)
    OPEN(ChangeMainPlayerHealthPercent, SetPlayerHealth, SetPlayerMaxHealth, ChangeHealthIncreaseRatio)
    OPEN(ResetHealthIncreaseRatio, ChangeHpBonusByLongNoteRatio, ResetHpBonusByLongNoteRatio)
    OPEN(ChangeHPReduceWhenMissNote, ResetHPReduceWhenMissNote, ChangeHPReduceWhenPressWrongNote)
    OPEN(ResetHPReduceWhenPressWrongNote, ChangeEnemyDamage, ChangeMinHPRemainWhenEnemyDamage)
    OPEN(ChangePlayerHealth2, SetPlayerHealth2)
    OPEN(ChangeMyPlayer, ChangeOpponentPlayer, ChangeGirlfriendPlayer, ChangeGirlFriendInMap, ChangeTapArea)
    OPEN(ChangeTextScoreBonusEffect_48, ChangeCustomGameOver, MappingNote, RandomPosition, RandomRotation)
    OPEN(PlaySound, PlayBGMusic, StopBGMusic, ShowTextGameController)
    for (const Method& hook : {
             // Each name stands here twice, once for each argument type, and both entries must
             // stay. The type can change the meaning: AddGameScore adds an int to the score, but
             // multiplies the score by a float.
             Overload<Text>("SetMainCamZoom46", &AnimationTool::SetMainCamZoom46),
             Overload<ObjectRef>("SetMainCamZoom46", &AnimationTool::SetMainCamZoom46),
             Overload<float>("ChangeMainPlayerHealth", &AnimationTool::ChangeMainPlayerHealth),
             Overload<int>("ChangeMainPlayerHealth", &AnimationTool::ChangeMainPlayerHealth),
             Overload<float>("AddGameScore", &AnimationTool::AddGameScore),
             Overload<int>("AddGameScore", &AnimationTool::AddGameScore),
             Overload<Text>("ChangeMyPlayerInMap", &AnimationTool::ChangeMyPlayerInMap),
             Overload<ObjectRef>("ChangeMyPlayerInMap", &AnimationTool::ChangeMyPlayerInMap),
             Overload<Text>("ChangeOpPlayerInMap", &AnimationTool::ChangeOpPlayerInMap),
             Overload<ObjectRef>("ChangeOpPlayerInMap", &AnimationTool::ChangeOpPlayerInMap),
         })
        rvxDescriber.AddMethod(hook);

    // These change the player's progress, leave the song or show advertisements, so only the game's own stages may call
    // them.
    CALLABLE(NextLevel, GoToHome, SetGameModeFreePlay, UnlockWeekStoryMode, UnlockWeekStoryModeNoteUp)
    CALLABLE(ChangeListSongWeekStoryMode, FireActionEvent, ShowAds)
    OVERLOADED(GoToLevel)
}

} // namespace rvx
