// Plays the animations that a stage shows before the song.
#include "engine/object/World.h"
#include "game/data/GameConfig.h"
#include "game/levels/ModeChoice.h"
#include "game/play/GameController.h"
#include "game/play/hud/GameUI.h"
#include "game/play/start/StartUp.h"
#include "game/sound/AudioManager2.h"
#include "game/stage/MapData.h"
#include "game/ui/loading/ScreenReady.h"

namespace rvx {

using namespace engine;

void GameController::SetUpStartAnimations()
{
    // An animation that was loaded separately for the song replaces the whole list of the stage.
    startAnimations = startUp.ownStartAnimation ? Objects{startUp.ownStartAnimation} : mapData->listStartAnimation;
    const bool isStory = ModeChoice::ins && ModeChoice::ins->IsStoryMode();
    if (GameConfig::IS_SHOW_ANIMATION_START_END_IN_FREEPLAY == 0 && !isStory)
        ClearStoryAnimations();
    // StartUp::PrepareShow sees the empty list too, and then calls OnStartAnimationsFinished
    // itself.
    if (startAnimations.empty())
        return;
    canStartGame = false;
    playingAnimations = startAnimations;
    animationRoutine = Start(this, PlayStartAnimations());
}

// Empties the lists but destroys no objects. The stage's own start list is left alone, so that
// DestroyStartAnimations can still find its objects.
void GameController::ClearStoryAnimations()
{
    startAnimations.clear();
    mapData->listEndAnimation.clear();
    mapData->listLoseAnimation.clear();
}

Routine GameController::PlayStartAnimations()
{
    gameUI->StartAnimation();
    // The same ending as at the bottom of this routine, kept for a show that ends before its last
    // animation.
    afterAnimationAction = [this] { OnStartAnimationsFinished(); };
    const auto isSeen = [this] { return !gameUI->IsHidden() && IsScreenSeen(); };
    if (!isSeen()) // otherwise the player would miss the first words
        co_await Until(isSeen);
    if (mapData->backgroundMusicStart)
        AudioManager2::Instance().PlayBGMusicTemp(mapData->backgroundMusicStart, true);
    // A copy, because OnStartAnimationsFinished clears startAnimations, which may happen while
    // this loop waits for an animation.
    const Objects items = startAnimations;
    for (ObjectRef item : items)
        if (item)
            co_await PlayAnimationObject(item);
    OnStartAnimationsFinished();
}

void GameController::OnStartAnimationsFinished()
{
    AudioManager2::Instance().StopBGM();
    canStartGame = true;
    startUp.DestroyStartAnimations();
    gameUI->OfferToSkipLesson();
    // This ending can be reached in more than one way, so a song that already runs must not be
    // started again.
    if (!isGameStarted)
        startGame(1);
}

void StartUp::DestroyStartAnimations()
{
    if (!play.mapData)
        return;
    // After ClearStoryAnimations, startAnimations is empty, so the objects come from the stage's
    // list: they were never shown, but have to go as well.
    for (const ObjectRef& item : play.startAnimations.empty() ? play.mapData->listStartAnimation : play.startAnimations)
        if (item)
            Destroy(item);
    // With both lists empty, a second call finds nothing to destroy.
    play.startAnimations.clear();
    play.mapData->listStartAnimation.clear();
}

} // namespace rvx
