/// Functions that the clips of a stage can call while they play. On an animated object, this event zooms in:
///
///     events 0=SetCameraZoom("1.5:2:OutQuad")
///
/// Most functions do nothing if no song is being played or if a number is missing. Don't rename them, because clips
/// contain their names.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/motion/Animator.h"
#include "engine/object/Component.h"
#include "game/chart/NoteMappingData.h"
#include "game/levels/FilterInput.h"
#include "game/stage/TextScoreBonusEffect.h"

#include <string>

namespace rvx {

class AnimationTool : public engine::Component {
public:
    using ObjectRef = engine::Ref<engine::Object>;
    using Controller = engine::AssetRef<engine::AnimatorController>;
    using Text = const std::string&;

    void Describe(engine::Describer&);

    // Camera: CameraHooks.cpp. Several numbers are passed as one text, separated by ":"
    void SetCameraZoom(Text zoomDurationEase);
    void AddCameraZoom55(Text fractionHudDuration);
    void SetCameraHudZoom54(Text zoomDurationEase);
    void AddCameraHudZoom54(Text amountUnusedDurationEase);
    void SetMainCamZoom46(Text sizeDuration);
    /// Moves the main camera to the position and rotation of the marker. The marker's scale holds the camera's new size
    /// (y) and the duration in seconds (z).
    void SetMainCamZoom46(ObjectRef marker);
    void SetCameraSpeed55(float seconds); ///< time that the camera takes to move to a singer
    void AddCameraSpeed55(float seconds);
    void ResetCameraSpeed55();
    void ScreenShakePosition(Text stageAndCamera); ///< "seconds,strength:seconds,strength"
    void ScreenShakeRotation(Text stageAndCamera);
    void ScreenShakeScale(Text stageAndCamera);
    void FocusCharacter(int who); ///< 0 girlfriend, 1 boyfriend, else the opponent
    void LockFocusCharacter();
    void UnlockFocusCharacter();
    void FocusSceneObject(ObjectRef object);
    void UnFocusSceneObjectIn(float seconds);
    void ChangeScrollSpeed(Text multiplierDuration);
    void AddScrollSpeed(Text amountDuration);
    void SetMapZoom(Text zoomDuration);

    // Health and score: HealthHooks.cpp. If the player sings as the opponent, health that the boyfriend gains is taken
    // from the player.
    void ChangeBfHealth(float change);
    void ChangeBfHealthHasMinHp(float change); ///< not below the stage's minHPRemainWhenEnemyDamage
    void ChangeBfHealthPercent(float ratio);
    void ChangeBfHealthPercentHasMinHp(float ratio);
    void ChangeMainPlayerHealth(float change);
    void ChangeMainPlayerHealth(int change);
    void ChangeMainPlayerHealthPercent(float ratio);
    void SetPlayerHealth(float health);
    void SetPlayerMaxHealth(float health);
    void ChangeHealthIncreaseRatio(float ratio);
    void ResetHealthIncreaseRatio();
    void ChangeHpBonusByLongNoteRatio(float ratio);
    void ResetHpBonusByLongNoteRatio();
    void ChangeHPReduceWhenMissNote(float damage);
    void ResetHPReduceWhenMissNote();
    void ChangeHPReduceWhenPressWrongNote(float damage);
    void ResetHPReduceWhenPressWrongNote();
    void ChangeEnemyDamage(float damage);
    void ChangeMinHPRemainWhenEnemyDamage(int health);
    void ChangePlayerHealth2(int change);
    void SetPlayerHealth2(int health);
    void AddGameScore(int points);
    void AddGameScore(float factor); ///< multiplies the score

    // Stage and characters: StageHooks.cpp
    void ChangeMyPlayer(Controller figure);
    void ChangeOpponentPlayer(Controller figure);
    void ChangeGirlfriendPlayer(Controller figure);
    void ChangeMyPlayerInMap(ObjectRef character);
    void ChangeMyPlayerInMap(Text path);
    void ChangeOpPlayerInMap(ObjectRef character);
    void ChangeOpPlayerInMap(Text path);
    void ChangeGirlFriendInMap(ObjectRef character);
    void ChangeTapArea(ObjectRef source);
    void ChangeTextScoreBonusEffect_48(engine::Ref<TextScoreBonusEffect> effect);
    void ChangeCustomGameOver(engine::Ref<engine::Animator> show);
    void MappingNote(engine::AssetRef<NoteMappingData> mapping); ///< added to the stage's own mapping
    void RandomPosition(Text corners);                           ///< "x1,y1,z1:x2,y2,z2"
    void RandomRotation(Text degrees);

    // Songs and screens, sounds, advertisements: GameHooks.cpp
    void NextLevel();
    void GoToHome();
    void GoToLevel(int index);
    void GoToLevel(Text songId);
    void SetGameModeFreePlay();
    void UnlockWeekStoryMode(Text weekId);
    void UnlockWeekStoryModeNoteUp(Text weekId);
    void ChangeListSongWeekStoryMode(Text weekAndSongs);
    void FireActionEvent(engine::AssetRef<ActionEvent> event);
    void PlaySound(engine::AudioClipRef clip);
    void PlayBGMusic(engine::AudioClipRef clip);
    void StopBGMusic();
    void ShowAds(bool isMain);
    void ShowTextGameController(int value);
};

} // namespace rvx
