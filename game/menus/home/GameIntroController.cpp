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

/// A film that didn't come gives the screen back, and is offered again at the next start.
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

/// By the film's own clock, which stands still in a pause.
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
    HoldUnseenFilm(); // a minimised program has no further frame
}

/// An advertisement may greet who comes back.
void GameIntroController::HoldUnseenFilm()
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
