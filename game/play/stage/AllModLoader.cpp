#include "game/play/stage/AllModLoader.h"

#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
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
#include "game/play/field/FieldLayout.h"
#include "game/play/music/MusicController.h"
#include "game/play/stage/Doubles.h"
#include "game/ui/loading/AlphaLoading.h"

#include <cmath>
#include <optional>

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

/// Covers the screen with a loading text as long as this object exists. So the cover also goes if the routine is
/// cancelled.
class LoadingCover {
public:
    LoadingCover() { cover->StartLoading(FadeTime); }
    ~LoadingCover()
    {
        if (cover)
            cover->EndLoading(FadeTime);
    }
    LoadingCover(const LoadingCover&) = delete;
    void Tell(const std::string& text)
    {
        if (cover)
            cover->ShowCustomLoadingText(text);
    }

private:
    const Ref<AlphaLoading> cover = AlphaLoading::Instance();
};

/// Covers the screen only during a play. In the dressing room everything else stays visible.
void AllModLoader::OnStarted() { Start(this, LoadMapPool(bool(Play()))); }

Routine AllModLoader::LoadMapPool(bool showLoading)
{
    isLoadMapDone = false;
    std::optional<LoadingCover> cover;
    if (showLoading)
        cover.emplace();
    const int end = std::min(currentIndex + mapPoolSize, int(listMapId.size()));
    for (int index = currentIndex; index < end; ++index) {
        const std::string mapId = listMapId[size_t(index)].mapId;
        if (listMapId[size_t(index)].map)
            continue;
        const auto request = Resources::LoadAsync<Object>("maps/" + mapId);
        while (!request->IsDone()) {
            if (cover)
                cover->Tell(Format("Loading map {0} - progress {1}", mapId, request->Progress() * 100));
            co_await NextFrame();
        }
        const Ref<Object> source = request->Get();
        if (!source || listMapId[size_t(index)].map) // another call may have loaded it meanwhile
            continue;
        // The new stage is a child of the song's own stage, so that shakes and zooms of that one move it, too.
        const Ref<Object> stage = Instantiate(source, &GetObject());
        stage->SetActive(false);
        listMapId[size_t(index)].map = stage;
    }
    Resources::ReleaseUnused();
    isLoadMapDone = true;
}

bool AllModLoader::IsNextDue()
{
    const TimingMap* next = GetNextMap();
    const Ref<GameController> play = Play();
    return next && play && play->musicController->GetCurrentTimePlay() > next->time;
}

void AllModLoader::OnFrame()
{
    const Ref<GameController> play = Play();
    if (!play)
        return;
    if (!isSwitching && IsNextDue())
        // started by the play, because the stage may be hidden in a pause, while the player calibrates the delay
        Start(play, SwitchToNextMap(this));
    KeepFilmInTime(*play->musicController);
}

/// Plays the film of the present stage in time with the song, also after a jump.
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

/// Creates a shade that darkens the stage, but not the lanes in front of it, because notes may be due meanwhile.
static Ref<SpriteRenderer> ShadeOverStage()
{
    return Instantiate(Resources::Template("play/StageShade"), &Play()->mapCamera->GetObject())->Get<SpriteRenderer>();
}

Routine AllModLoader::SwitchToNextMap(Ref<AllModLoader> stages)
{
    stages->isSwitching = true;
    const Ref<SpriteRenderer> shade = ShadeOverStage();
    Fade(shade, 1, FadeTime);
    co_await Seconds(FadeTime);
    co_await Until([stages] { return !stages || stages->IsRunning(); });
    Fade(shade, 0, FadeTime).OnComplete([shade] { Destroy(&shade->GetObject()); });
    if (!stages) // another song follows in the same scene
        co_return;
    if (stages->IsNextDue()) // a jump in the song may have changed the stage meanwhile
        stages->Advance();
    Start(stages, stages->LoadMapPool(false));
    stages->isSwitching = false;
}

void AllModLoader::FollowJump()
{
    if (!IsRunning() || !IsNextDue()) // a hidden stage isn't changed
        return;
    while (IsNextDue() && GetNextMap()->map)
        Advance();
    Start(this, LoadMapPool(false));
}

/// Brings singers from the present stage to the next one: those that the player has chosen, those that must keep their
/// voice, and all of them if the song is played on another song's stage.
static void BringGuests(const GameController& play, MapData& next)
{
    for (const CastPlace& place : CastPlaces) {
        const Ref<Character> singer = (*play.mapData).*place.singer;
        if (!play.isUseCustomMap && !(singer && (singer->characterResource || singer->isVoiceForced)))
            continue;
        if (singer)
            MakeRoom(next, *singer, place);
        BringSingers(next, *play.mapData, place);
    }
}

void AllModLoader::Advance()
{
    const Ref<GameController> play = Play();
    TimingMap *present = GetCurrentMap(), *next = GetNextMap();
    ++currentIndex;
    if (!next->map) { // missing or not loaded yet, so the song continues on the present stage
        next->map = std::exchange(present->map, {});
        return;
    }
    if (play)
        play->RemoveTick(play->mapData);
    next->map->SetActive(true);
    const Ref<MapData> stage = next->map->Get<MapData>();
    if (stage && ILevelState::current && ILevelState::current->IsSwapCharacter())
        stage->SwapCharacter(); // as the play did with the first stage
    if (stage && play)
        BringGuests(*play, *stage);
    if (present->map)
        Destroy(present->map);
    SetCurrentMap();
    if (play)
        play->AddTick(play->mapData);
}

void AllModLoader::SetCurrentMap()
{
    const Ref<GameController> play = Play();
    const TimingMap* entry = GetCurrentMap();
    if (!entry || !entry->map)
        return;
    LogInfo("All mod load map {}", entry->mapId);
    const Ref<Object> stage = entry->map;
    stage->SetActive(true);
    ChildFinder::SetLayerRecursively(stage, play ? "Map" : GetObject().layer);
    if (const Ref<MapData> shown = stage->Get<MapData>(); shown && play) {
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
        play->fieldLayout.ArrangeForWindowWidth();
    }
}

Routine ShowFirstStage(Ref<MapData> stage)
{
    const Ref<IStageSequence> stages = stage ? stage->allModLoader : nullptr;
    if (!stages)
        co_return;
    constexpr float Longest = 30;
    const double until = Time::RealNow() + Longest;
    co_await Until([stages, until] { return !stages || stages->IsLoadMapDone() || Time::RealNow() > until; });
    if (stages)
        stages->SetCurrentMap();
}

} // namespace rvx
