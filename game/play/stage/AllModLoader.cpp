#include "game/play/stage/AllModLoader.h"

#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/scene/Resources.h"
#include "engine/ui/InterfaceTweens.h"
#include "engine/video/VideoPlayer.h"
#include "engine/view/Camera.h"
#include "engine/view/SpriteRenderer.h"
#include "game/core/ChildFinder.h"
#include "game/data/LevelState.h"
#include "game/play/GameController.h"
#include "game/play/GameStatic.h"
#include "game/play/music/MusicController.h"
#include "game/play/start/ChosenLook.h"
#include "game/stage/MapData.h"
#include "game/ui/loading/AlphaLoading.h"

#include <cmath>

namespace rvx {

using namespace engine;

DESCRIBE(AllModLoader)
{
    OPEN_CLASS()
    BASES(IStageSequence)
    FIELDS(listMapId, mapPoolSize)
    RUNTIME(isLoadMapDone, currentIndex, isSwitching)
}

constexpr float FadeTime = 0.1f;

static Ref<GameController> Play() { return GameStatic::ins ? GameStatic::ins->gameController : Ref<GameController>(); }

TimingMap* AllModLoader::EntryAt(int index)
{
    return size_t(index) < listMapId.size() ? &listMapId[size_t(index)] : nullptr;
}

void AllModLoader::OnStarted()
{
    AlphaLoading::Instance()->StartLoading(FadeTime);
    Start(this, LoadMapPool(true));
}

Routine AllModLoader::LoadMapPool(bool showLoading)
{
    isLoadMapDone = false;
    const int end = std::min(currentIndex + mapPoolSize, int(listMapId.size()));
    for (int index = currentIndex; index < end; ++index) {
        const std::string mapId = listMapId[size_t(index)].mapId;
        if (listMapId[size_t(index)].map)
            continue;
        const auto request = Resources::LoadAsync<Object>("maps/" + mapId);
        while (!request->IsDone()) {
            if (showLoading)
                AlphaLoading::Instance()->ShowCustomLoadingText(
                    Format("Loading map {0} - progress {1}", mapId, request->Progress() * 100));
            co_await NextFrame();
        }
        const Ref<Object> source = request->Get();
        if (!source || listMapId[size_t(index)].map) // another pass may have been faster
            continue;
        // It stays below the song's own stage: what shakes or zooms that one does so with whatever is shown.
        const Ref<Object> stage = Instantiate(source, &GetObject());
        stage->SetActive(false);
        listMapId[size_t(index)].map = stage;
    }
    Resources::ReleaseUnused();
    isLoadMapDone = true;
    if (showLoading)
        AlphaLoading::Instance()->EndLoading(FadeTime);
}

void AllModLoader::OnFrame()
{
    const Ref<GameController> play = Play();
    if (!play)
        return;
    const TimingMap* next = GetNextMap();
    if (next && !isSwitching && play->musicController->GetCurrentTimePlay() > next->time)
        Start(this, SwitchToNextMap());
    KeepFilmInTime(*play->musicController);
}

/// The film of a stage runs with the song, whenever the stage comes, and after each jump.
void AllModLoader::KeepFilmInTime(const MusicController& music)
{
    constexpr double Tolerance = 0.1;
    const TimingMap* shown = GetCurrentMap();
    const Ref<MapData> stage = shown && shown->map ? shown->map->Get<MapData>() : Ref<MapData>();
    const Ref<VideoPlayer> film = stage ? stage->videoPlayer : Ref<VideoPlayer>();
    if (!film || film->HasFailed() || !music.musicPlayer->GetAudioSource()->IsPlaying())
        return;
    const double time = music.musicPlayer->GetTime();
    if (film->IsPrepared() && time >= film->Length())
        return;
    if (!film->IsPlaying())
        film->Play();
    if (std::abs(film->Time() - time) > Tolerance)
        film->SetTime(time);
}

/// It belongs to the stage's camera, behind the lanes: a note may be due while it is dark.
static Ref<SpriteRenderer> ShadeOverStage()
{
    return Instantiate(Resources::Template("play/StageShade"), &Play()->mapCamera->GetObject())->Get<SpriteRenderer>();
}

Routine AllModLoader::SwitchToNextMap()
{
    isSwitching = true;
    const Ref<SpriteRenderer> shade = ShadeOverStage();
    Fade(shade, 1, FadeTime);
    co_await Seconds(FadeTime);
    if (const Ref<Object> next = GetNextMap()->map) {
        next->SetActive(true);
        co_await LoadChosenSingers(next->Get<MapData>());
    }
    Advance();
    Start(this, LoadMapPool(false));
    Fade(shade, 0, FadeTime).OnComplete([shade] { Destroy(&shade->GetObject()); });
    isSwitching = false;
}

void AllModLoader::Advance()
{
    const Ref<GameController> play = Play();
    TimingMap *present = GetCurrentMap(), *next = GetNextMap();
    ++currentIndex;
    if (!next->map) { // it is missing, or late: the song goes on where it is
        next->map = std::exchange(present->map, {});
        return;
    }
    if (play)
        play->RemoveTick(play->mapData);
    if (present->map)
        Destroy(present->map);
    const Ref<MapData> stage = next->map->Get<MapData>();
    if (stage && ILevelState::current && ILevelState::current->IsSwapCharacter())
        stage->SwapCharacter(); // as the play did with the first one
    SetCurrentMap();
    if (play)
        play->AddTick(play->mapData);
}

void AllModLoader::SetCurrentMap()
{
    const Ref<GameController> play = Play();
    const TimingMap* entry = GetCurrentMap();
    if (!play || !entry || !entry->map)
        return;
    LogInfo("All mod load map {}", entry->mapId);
    const Ref<Object> stage = entry->map;
    stage->SetActive(true);
    ChildFinder::SetLayerRecursively(stage, "Map");
    if (const Ref<MapData> shown = stage->Get<MapData>()) {
        MapData& song = *play->mapData;
        if (shown->myPlayer)
            song.myPlayer = shown->myPlayer;
        if (shown->opPlayer)
            song.opPlayer = shown->opPlayer;
        song.girlFriendPlayer = shown->girlFriendPlayer;
        if (shown->textScoreBonusEffect)
            song.textScoreBonusEffect = shown->textScoreBonusEffect;
        song.tapEffect = shown->tapEffect;
        song.animCustomGameOver = shown->animCustomGameOver;
        song.listTick = shown->listTick;
    }
}

} // namespace rvx
