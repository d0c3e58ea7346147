// Plays what a stage shows before the song, after it and after a lost play: animations, dialogs and videos, one after
// the other. The player can skip them.
#include "engine/motion/Animator.h"
#include "game/data/DebugLog.h"
#include "game/play/GameController.h"
#include "game/play/flow/InGameAnimationControl.h"
#include "game/play/hud/GameUI.h"
#include "game/play/talk/Dialog.h"
#include "game/play/video/VideoParts.h"
#include "game/play/video/YoutubeVideoPlayer.h"
#include "game/stage/MapData.h"

namespace rvx {

using namespace engine;

/// Shows the animation for the length of its first clip.
static Routine PlayFigure(Ref<Object> item)
{
    item->SetActive(true);
    Ref<Animator> figure = item->Get<Animator>();
    const auto clips = figure->controller ? figure->controller->Clips() : std::vector<AssetRef<AnimationClip>>();
    const float length = clips.empty() ? 0 : clips.front()->length;
    // The waiting time follows from the clip and its speed: a clip of 3 seconds at speed 2 is
    // shown for 1.5 seconds. At speed 0 or below, the plain length is used, which avoids a
    // division by zero. Without a controller or clips the length is 0, so the object is hidden
    // again almost at once.
    const float speed = figure->CurrentState().speed;
    co_await Seconds(speed > 0 ? length / speed : length);
    item->SetActive(false);
}

static Routine PlayVideo(Ref<Object> item, Ref<VideoPlayer> video)
{
    item->SetActive(true);
    ShowOnMainCamera(*video);
    if (!video->IsPrepared())
        video->Prepare();
    // Waits for an outcome of either kind. Without the checks for failure and for a player that is
    // gone or no longer running, a broken video would hold up the whole sequence.
    co_await Until([video] { return !video || !video->IsRunning() || video->IsPrepared() || video->HasFailed(); });
    if (video && video->IsPrepared()) {
        video->Play();
        co_await Seconds(float(video->Length()) + 1);
    }
    if (video)
        video->Stop();
    // The object may have been destroyed during the waits above, so the reference is tested again
    // before use.
    if (item)
        item->SetActive(false);
}

/// Shows the dialog until it hides itself.
static Routine PlayDialog(Ref<Dialog> dialog, std::string songId)
{
    dialog->Load("maps/" + songId + "Dialogue", {});
    co_await Until([dialog] { return !dialog || !dialog->GetObject().IsActive(); });
}

static Routine PlayOnlineVideo(Ref<Object> item, Ref<YoutubeVideoPlayer> video)
{
    item->SetActive(true);
    video->Preload();
    co_await Until([video] { return !video || !video->IsRunning() || video->IsPrepared(); });
    // A stream can report that it is prepared and still have a load error. Then it isn't played,
    // and the sequence goes on without waiting for its length.
    if (video && video->IsPrepared() && !video->isYoutubeLoadError) {
        video->Play();
        co_await Seconds(video->GetLength());
    }
    if (video)
        video->Pause();
    if (item)
        item->SetActive(false);
}

// Picks the way to play an object from the components it has. The order decides: an object with an
// Animator counts as a figure, even if it also contains a video.
Routine GameController::PlayAnimationObject(ObjectRef item)
{
    Ref<InGameAnimationControl> control = item->GetOrAdd<InGameAnimationControl>();
    if (control->isPlayed)
        co_return;
    // Set before the first wait, so that an animation interrupted by a skip already counts as
    // played and PlayRemaining hides it instead of starting it again.
    control->isPlayed = true;
    if (const ObjectRef stage = item->Parent(); stage && !stage->IsActiveInTree())
        co_return; // the stage is hidden while singers are tested, and an animation that isn't visible would never end
    if (item->Get<Animator>())
        co_await PlayFigure(item);
    else if (Ref<Dialog> dialog = item->Get<Dialog>())
        co_await PlayDialog(dialog, songID);
    else if (Ref<YoutubeVideoPlayer> stream = item->GetInChildren<YoutubeVideoPlayer>(true))
        co_await PlayOnlineVideo(item, stream);
    else if (Ref<VideoPlayer> video = item->GetInChildren<VideoPlayer>(true))
        co_await PlayVideo(item, video);
    else
        DebugLog::LogError("An animation is missing or can't be used");
}

// Skipping

static Routine PlayRemaining(Ref<GameController> play)
{
    // A copy, because the loop waits between items and the list of the play could change in the
    // meantime.
    const GameController::Objects items = play->playingAnimations;
    for (Ref<Object> item : items) {
        if (!item)
            continue;
        Ref<InGameAnimationControl> control = item->Get<InGameAnimationControl>();
        // This also hides the animation that was running when the player skipped, because its
        // stopped routine never reached its own last step.
        if (control && control->isPlayed)
            item->SetActive(false);
        else
            co_await play->PlayAnimationObject(item);
    }
    play->gameUI->EndAnimation();
    if (play->afterAnimationAction)
        play->afterAnimationAction();
}

/// Skips the current animation and those behind it, up to the next one that can't be skipped.
void GameController::SkipAnimation()
{
    if (!animationRoutine || animationRoutine->IsDone())
        return;
    for (const ObjectRef& item : playingAnimations) {
        Ref<InGameAnimationControl> control = item ? item->GetOrAdd<InGameAnimationControl>() : nullptr;
        if (!control || control->isPlayed)
            continue;
        // Example: B is running, C can be ignored, D can't, E can. B is already marked, C is
        // marked here, and the loop ends at D. PlayRemaining then hides B and C and plays D and E.
        if (!control->canIgnore)
            break;
        control->isPlayed = true;
    }
    // The old routine must end first, or both would show animations and finish the sequence twice.
    Stop(animationRoutine);
    animationRoutine = Start(this, PlayRemaining(this));
}

void GameController::SkipAnimationOld()
{
    if (afterAnimationAction)
        afterAnimationAction();
    Stop(animationRoutine);
    for (const Objects* items : {&startAnimations, &mapData->listEndAnimation, &mapData->listLoseAnimation})
        for (const ObjectRef& item : *items)
            if (item)
                item->SetActive(false);
    gameUI->EndAnimation();
}

} // namespace rvx
