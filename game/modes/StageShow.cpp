/*
 * Show replaces the stage and starts Enter, which waits for the stage and then hands a song with
 * just an id to the music controller. Once startGame has started the music, OnFrame takes the due
 * notes and lets the singers of the stage perform them. Long notes stay in held until their end.
 */
#include "game/modes/StageShow.h"

#include "engine/base/Log.h"
#include "engine/base/SteadyClock.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/scene/Resources.h"
#include "game/chart/BoxBaseData.h"
#include "game/data/GameConfig.h"
#include "game/play/GameStatic.h"
#include "game/play/music/MusicController.h"
#include "game/play/stage/AllModLoader.h"
#include "game/stage/MapData.h"

namespace rvx {

using namespace engine;

DESCRIBE(StageShow)
{
    BASES(GameController)
    FIELDS(songId)
    RUNTIME(loadTime)
    CALLABLE(Show, Pan)
}

void StageShow::OnCreated()
{
    THIS = this;
    GetObject().GetOrAdd<GameStatic>()->gameController = this;
}

void StageShow::OnStarted() { Show(songId); }

void StageShow::Show(const std::string& newSongId)
{
    began = SteadyNow();
    songId = newSongId;
    // These entries refer to singers of the stage that is about to be destroyed.
    held.clear();
    if (mapData) {
        musicController->Dispose();
        DestroyNow(&mapData->GetObject());
    }
    Ref<Object> stage = Resources::Template("maps/" + songId);
    if (!stage)
        return LogError("There is no stage maps/{}", songId);
    mapData = Instantiate(stage, background)->Get<MapData>();
    Start(this, Enter());
}

Routine StageShow::Enter()
{
    // Another Show may replace mapData during the wait. The local reference stays with the stage
    // of this call, so the routine ends if that stage is gone.
    const MapRef stage = mapData;
    co_await ShowFirstStage(stage);
    if (!stage)
        co_return;
    auto song = std::make_shared<Song>();
    song->id = songId;
    musicController->Init(song, this);
    AddTick(mapData);
    isMapReady = true;
    musicController->LoadMusic(song);
}

void StageShow::startGame(int)
{
    loadTime = float(SteadyNow() - began);
    musicController->PlayMusic();
}

void StageShow::SkipTime(float seconds)
{
    musicController->SetTimePlayMusic(seconds);
    musicController->SkipNoteToTime(seconds);
}

void StageShow::OnFrame()
{
    if (!mapData || !musicController->CanStartGame())
        return;
    // Converts the play time to the time scale of the notes. If both delays add up to 2 seconds, a
    // play time of 5 gives 3.
    const float heard = musicController->GetCurrentTimePlay() - GameConfig::DELAY_TIME_PLAY_MUSIC -
                        GameConfig::DELAY_TIME_CUSTOM_DEFAULT;
    // Ended notes are released before new ones begin. Otherwise the end of an old note could cut
    // off a new one that the same singer starts in the same lane in this frame.
    std::erase_if(held, [heard](const Held& note) {
        if (note.until > heard)
            return false;
        note.singer->SingLongEnd(note.lane);
        return true;
    });
    // Several notes can be due in one frame, so the loop goes on until none is returned.
    while (BoxRef note = musicController->GetNextNote(heard))
        Sing(*note);
    musicController->CheckEndSong();
}

void StageShow::Sing(const BoxBaseData& note)
{
    for (const Ref<Character>& singer : mapData->GetPlayers(note)) {
        if (!note.IsLongNote()) {
            singer->Sing(note.note_id);
            continue;
        }
        singer->SingLongStart(note.note_id);
        // A note may have several singers, and each gets an own entry so that each one is
        // released.
        held.push_back({singer, note.note_id, note.EndTime()});
    }
}

void StageShow::Pan(float x) { background->transform.SetLocalPosition({x, 0, 0}); }

} // namespace rvx
