/*
 * Holds at most one stage, under the id of the first song of its week. A request for the same song
 * reuses it at once; another one stops the running load, drops the stage and starts again. The
 * callback also gets true when the week has no songs.
 */
#include "game/levels/WeekStage.h"

#include "engine/object/Describe.h"
#include "engine/scene/Resources.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/Weeks.h"
#include "game/sound/AudioManager2.h"
#include "game/stage/MapData.h"

namespace rvx {

using namespace engine;

DESCRIBE(WeekStage) { RUNTIME(mapPreloadId) }

void WeekStage::LoadMapData(Ref<Component> listener, std::function<void(bool)> done)
{
    const SongCatalog::Songs songs = SongCatalog::ins->GetWeekSong(Weeks::ins->currentWeek);
    if (songs.empty())
        return done(true);
    if (mapPreload && mapPreloadId == songs.front()->id) {
        PlayMapMusic(listener);
        return done(true);
    }
    Stop(mapPreloadRoutine);
    Forget();
    mapPreloadRoutine = Start(this, PreloadMap(songs.front(), listener, std::move(done)));
}

void WeekStage::Forget()
{
    mapPreload.Reset();
    mapPreloadId.clear();
}

Routine WeekStage::PreloadMap(SongRef song, Ref<Component> listener, std::function<void(bool)> done)
{
    // A newer request stops this routine during the wait, so the load never begins.
    co_await Seconds(1); // no loading for weeks that the player only scrolls past
    if (song->isIncludeInBuild) {
        auto request = Resources::LoadAsync<Object>("maps/" + song->id);
        co_await request;
        mapPreload = request->Get();
        // Songs outside the build skip this block and end with false.
        mapPreloadId = mapPreload ? song->id : "";
        PlayMapMusic(listener);
    }
    done(bool(mapPreload));
}

void WeekStage::PlayMapMusic(Ref<Component> listener) const
{
    // An object without MapData or music stays silent, though LoadMapData still reports success.
    Ref<MapData> map = mapPreload ? mapPreload->Get<MapData>() : nullptr;
    if (map && map->musicInst && listener && listener->IsRunning())
        AudioManager2::Instance().PlayBGMusicTemp(map->musicInst, true);
}

} // namespace rvx
