/*
 * Transfers music and dialogs between two stages, for plays that mix the parts of several songs.
 * Music is assigned member by member and leaves its source as it was, so a loaded stage that was
 * never instantiated can serve as source. Dialogs are objects with a parent, so they are moved,
 * which changes both stages.
 */
#include "game/play/start/SongBelongings.h"

#include "engine/object/World.h"
#include "game/play/events/DataEventHandler.h"
#include "game/play/talk/Dialog.h"
#include "game/stage/MapData.h"

#include <algorithm>

namespace rvx {

using namespace engine;

void BringMusic(MapData& stage, const MapData& from)
{
    auto bring = [&](auto... members) { ((stage.*members = from.*members), ...); };
    using M = MapData;
    bring(&M::musicInst, &M::musicVoice, &M::noteDatas, &M::noteMappingData, &M::isUseGfSection);
    bring(&M::voiceData, &M::voiceBpmDeltaBefore, &M::voiceBpmDeltaAfter, &M::voiceBpmMaxTime);
    bring(&M::mapDataConfig, &M::mapDataConfigV2, &M::maxHealth, &M::hpReduceWhenPressWrong);
    bring(&M::enemyDamage, &M::minHPRemainWhenEnemyDamage);
    DataEventHandler::TakeFiles(stage.GetObject(), from.GetObject());
}

using Shows = std::vector<Ref<Object>>;

// An empty entry doesn't count as talk, so it stays in its list.
static bool IsTalk(const Ref<Object>& show) { return show && show->Get<Dialog>(); }

/// Replaces the dialogs in a list of the stage by those of the other stage. Before the song, the stage's own animations
/// come first, after it the dialogs.
static void ExchangeTalk(MapData& stage, MapData& from, Shows MapData::* list, bool isTalkFirst)
{
    Shows& shows = stage.*list;
    // Keeps the order of the other animations and returns the range of the dialogs behind them:
    // animation, dialog, animation becomes animation, animation, dialog.
    const auto own = std::ranges::stable_partition(shows, [](const Ref<Object>& show) { return !IsTalk(show); });
    for (const Ref<Object>& talk : own)
        DestroyNow(talk);
    shows.erase(own.begin(), own.end());
    Shows talks;
    std::ranges::copy_if(from.*list, std::back_inserter(talks), IsTalk);
    // The new parent keeps the dialogs alive when StartUp::PrepareMusic destroys the song's own
    // stage.
    for (const Ref<Object>& talk : talks)
        talk->SetParent(&stage.GetObject(), false);
    // With animations A and B and a dialog T, the start list becomes A, B, T, and the lists for
    // the end become T, A, B.
    shows.insert(isTalkFirst ? shows.begin() : shows.end(), talks.begin(), talks.end());
    std::erase_if(from.*list, IsTalk);
}

void MoveDialogs(MapData& stage, MapData& from)
{
    ExchangeTalk(stage, from, &MapData::listStartAnimation, false);
    ExchangeTalk(stage, from, &MapData::listEndAnimation, true);
    ExchangeTalk(stage, from, &MapData::listLoseAnimation, true);
    stage.backgroundMusicStart = from.backgroundMusicStart;
    stage.backgroundMusicEnd = from.backgroundMusicEnd;
}

} // namespace rvx
