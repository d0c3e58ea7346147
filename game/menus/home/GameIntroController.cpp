#include "game/menus/home/GameIntroController.h"

#include "engine/object/Describe.h"
#include "game/ads/AdOnScreen.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/sound/AudioManager2.h"

namespace rvx {

using namespace engine;

DESCRIBE(GameIntroController)
{
    FIELDS(gameIntroDataConfig, youtubeVideoPlayer, gameIntroContainer, objectsDisableWhenPlay)
    RUNTIME(isPlaying)
    CALLABLE(PreloadGameIntro, PlayGameIntro, SkipGameIntro)
}

static GameIntroStorage& Seen() { return ApplicationStorageFactory::Instance().GameIntroStorage; }

void GameIntroController::OnCreated() { ins = this; }

const GameIntroData* GameIntroController::FindUnseen() const
{
    if (gameIntroDataConfig)
        for (const GameIntroData& intro : gameIntroDataConfig->listGameIntroData)
            if (!Seen().HasSeenGameIntro(intro))
                return &intro;
    return nullptr;
}

void GameIntroController::PreloadGameIntro()
{
    currentIntro = FindUnseen();
    if (!currentIntro)
        return;
    ShowIntro(true);
    Ref<VideoPlayer> film = youtubeVideoPlayer->Get<VideoPlayer>();
    film->SetSource(currentIntro->url);
    youtubeVideoPlayer->startTime = currentIntro->startTime;
    youtubeVideoPlayer->endTime = currentIntro->endTime;
    youtubeVideoPlayer->Preload();
}

bool GameIntroController::IsPreloaded() const
{
    return !currentIntro || !youtubeVideoPlayer || youtubeVideoPlayer->IsPrepared();
}

/// Plays the film. If it could not be loaded, shows the home screen again. The film is then tried at the next start.
void GameIntroController::PlayGameIntro()
{
    if (!currentIntro || !gameIntroContainer->IsActive())
        return;
    if (youtubeVideoPlayer->isYoutubeLoadError)
        return SkipGameIntro();
    isPlaying = true;
    isHeld = false;
    youtubeVideoPlayer->Play();
    Seen().MarkGameIntroSeen(*currentIntro);
    finishRoutine = Start(this, FinishGameIntro());
}

/// Hides the film when it has ended. Measures this with the film's own time, which stands still during a pause.
Routine GameIntroController::FinishGameIntro()
{
    auto isOver = [film = youtubeVideoPlayer] {
        return !film || (film->IsPrepared() && film->GetTime() >= film->GetLength());
    };
    co_await Until(isOver);
    ShowIntro(false);
}

void GameIntroController::SkipGameIntro()
{
    Stop(finishRoutine);
    ShowIntro(false);
}

void GameIntroController::ShowIntro(bool isShown)
{
    isPlaying = false;
    gameIntroContainer->SetActive(isShown);
    for (const Ref<Object>& object : objectsDisableWhenPlay)
        object->SetActive(!isShown);
    if (isShown)
        AudioManager2::Instance().PauseBGM();
    else
        AudioManager2::Instance().PlayBGM();
}

void GameIntroController::OnPaused(bool isPaused)
{
    isAway = isPaused;
    PauseFilmWhileHidden(); // a minimised program has no further frame
}

/// Pauses the film while the player is in another program, or while an advertisement covers it. An advertisement may be
/// shown when the player comes back.
void GameIntroController::PauseFilmWhileHidden()
{
    const bool mustWait = isAway || IsAdOnScreen();
    if (!isPlaying || mustWait == std::exchange(isHeld, mustWait))
        return;
    if (mustWait)
        youtubeVideoPlayer->Pause();
    else
        youtubeVideoPlayer->Play();
}

} // namespace rvx
