/// What the clips of a stage may call while they play: on an animated object, `events 0=SetCameraZoom("1.5:2:OutQuad")`
/// zooms in. Without a play, and with a text that lacks numbers, nothing happens. The names stand in clips.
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

    // Camera: CameraHooks.cpp. Several numbers stand in one text, with ":" between them.
    void SetCameraZoom(Text zoomDurationEase);
    void AddCameraZoom55(Text fractionHudDuration);
    void SetCameraHudZoom54(Text zoomDurationEase);
    void AddCameraHudZoom54(Text amountUnusedDurationEase);
    void SetMainCamZoom46(Text sizeDuration);
    void SetMainCamZoom46(ObjectRef marker); ///< where it stands; its scale: y the size, z the seconds
    void SetCameraSpeed55(float seconds);    ///< in which the camera turns to somebody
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

    // Health and points: HealthHooks.cpp. The boyfriend's gain is the player's loss when the player is the opponent.
    void ChangeBfHealth(float change);
    void ChangeBfHealthHasMinHp(float change); ///< never below what the stage leaves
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
    void AddGameScore(float factor); ///< multiplies

    // The stage and who stands on it: StageHooks.cpp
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
    void MappingNote(engine::AssetRef<NoteMappingData> mapping); ///< from now on other notes
    void RandomPosition(Text corners);                           ///< "x1,y1,z1:x2,y2,z2"
    void RandomRotation(Text degrees);

    // The way through the game, sounds and advertisements: GameHooks.cpp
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
