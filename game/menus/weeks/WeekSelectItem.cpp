/*
 * Fills the song rows of one week and manages the copy of its stage, which is created when the
 * item is first enabled, then shown and hidden with it. DanceTo reads the singers from that copy,
 * so the item has to be active before it is called, as WeekSelect::ShowWeekItem ensures.
 */
#include "game/menus/weeks/WeekSelectItem.h"

#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "game/core/language/TextTranslator.h"
#include "game/stage/MapData.h"
#include "game/ui/animation/TextScroller.h"

namespace rvx {

using namespace engine;

DESCRIBE(WeekSelectItem) { FIELDS(listTrack, listRow, placeName, isNamedByMod, character, stage) }

void WeekSelectItem::OnEnabled()
{
    if (!place && stage) {
        // The copy gets no parent, so it doesn't follow the item by itself. That is why OnDisabled
        // hides it and OnDestroyed removes it.
        place = Instantiate(stage);
        if (Ref<MapData> map = place->Get<MapData>())
            character = map->opPlayer;
    }
    if (place)
        place->SetActive(true);
}

void WeekSelectItem::OnDisabled()
{
    if (place)
        place->SetActive(false);
}

void WeekSelectItem::OnDestroyed()
{
    if (place)
        Destroy(place);
}

void WeekSelectItem::ShowSongs(const std::vector<SongRef>& songs) const
{
    if (isNamedByMod)
        ShowNameOf(*this, songs);
    for (size_t i = 0; i < listTrack.size(); ++i) {
        const bool isSong = i < songs.size();
        // listRow needs an entry for each label. With four labels and three songs, the fourth row
        // is hidden; songs beyond the last label aren't shown.
        listRow[i]->SetActive(isSong);
        if (!isSong)
            continue;
        listTrack[i]->SetText(songs[i]->songName);
        if (Ref<TextScroller> ticker = listTrack[i]->Get<TextScroller>()) {
            // The old scrolling stops first, and the width is checked only after the new text is
            // set.
            ticker->Stop();
            if (ticker->IsOverflow())
                ticker->OnTextChange();
        }
    }
}

void WeekSelectItem::ShowNameOf(const WeekSelectItem& next, const std::vector<SongRef>& songs) const
{
    if (placeName && next.placeName && !songs.empty())
        placeName->SetText(Translated(next.isNamedByMod ? songs.front()->modName : next.placeName->Text()));
}

void WeekSelectItem::DanceTo(BPMTick& beat) const
{
    if (character)
        beat.Add(&character->GetObject());
    if (Ref<MapData> map = place ? place->Get<MapData>() : nullptr) {
        beat.AddRange(map->listTick);
        for (const Ref<Character>& singer : {map->myPlayer, map->girlFriendPlayer})
            if (singer)
                beat.Add(&singer->GetObject());
    }
}

} // namespace rvx
