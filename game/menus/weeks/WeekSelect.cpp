#include "game/menus/weeks/WeekSelect.h"

#include "engine/base/Unicode.h"
#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/scene/Resources.h"
#include "engine/ui/ArrowKeys.h"
#include "engine/ui/InterfaceTweens.h"
#include "game/core/language/TextTranslator.h"
#include "game/levels/IWeekBanners.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongDataLoaderController.h"
#include "game/levels/StoryWeeks.h"
#include "game/levels/Weeks.h"
#include "game/menus/weeks/ModListUI.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(WeekSelect)
{
    FIELDS(highScore, currentWeek, gLockWeek, gStartGame, tWeekItemHolder, bPMTick, btnDownloadWeek, curtain)
    FIELDS(timeToChange, defaultItem, start, difficulty)
    RUNTIME(currentItem, listTracks)
    CALLABLE(SelectWeek, NextWeek, PrevWeek, DownloadWeekData)
}

void WeekSelect::OnStarted()
{
    if (SongDataLoaderController::ins)
        SongDataLoaderController::ins->onDownloadedSongData.Add(this, [this] { OnDownloadedSongData(); });
}

// Choosing the week

/// Shows the current week if it was requested or is unlocked. Otherwise shows the week with which the player goes on.
/// The current week may be locked because falling and rising notes have separately unlocked weeks.
void WeekSelect::ShowPlayersWeek()
{
    Weeks& weeks = *Weeks::ins;
    int& week = weeks.currentWeek;
    const bool isWanted = std::exchange(weeks.isWeekWanted, false);
    if (SongCatalog::ins->GetWeekSong(week).empty() ||
        (!isWanted && (week < 1 || !weeks.IsWeekUnlocked(ModeChoice::ins->gameMode, week))))
        week = WeekToGoOn();
    week = std::clamp(week, 0, weeks.GetMaxWeek());
    UpdateWeek();
}

void WeekSelect::SelectWeek(int week)
{
    if (std::exchange(Weeks::ins->currentWeek, week) != week)
        UpdateWeek();
}

void WeekSelect::OnFrame()
{
    for (const auto& [key, by] : {std::pair(Key::Left, -1), std::pair(Key::Right, 1)})
        if (ArrowKeys::TakeOver(key, *this))
            Step(by);
}

/// Moves to the nearest week that can be shown. The first week follows the last one, and the other way round. While the
/// player searches, skips the weeks that weren't found.
void WeekSelect::Step(int by)
{
    int& week = Weeks::ins->currentWeek;
    const int count = Weeks::ins->GetMaxWeek() + 1;
    for (int i = 0; i < count; ++i) {
        week = (week + by + count) % count;
        if ((!ModListUI::ins || ModListUI::ins->IsFound(week)) && UpdateWeek())
            return;
    }
}

bool WeekSelect::UpdateWeek()
{
    const int week = Weeks::ins->currentWeek;
    const Songs songs = SongCatalog::ins->GetWeekSong(week);
    if (songs.empty())
        return ShowBanner(week);
    if (IWeekBanners::current)
        IWeekBanners::current->Show(-1);
    ModeChoice& modeChoice = *ModeChoice::ins;
    const bool isOpen = Weeks::ins->IsWeekUnlocked(modeChoice.gameMode, week);
    ShowButtons(isOpen);
    if (start)
        start->ShowWeek(week);
    if (difficulty)
        difficulty->ShowChosen();
    ShowWeekItem();
    Start(this, LoadWeekItem());
    highScore->RefreshInfo(modeChoice.gameMode, modeChoice.eventId + "week-" + songs.front()->weekId);
    // The singer of the tutorial has no own week, so the second song provides the name.
    const bool isLesson = songs.front()->id == Song::TutorialId && songs.size() > 1;
    currentWeek->SetText(ToUpper(Translated(songs[isLesson ? 1 : 0]->singer)));
    if (ModListUI::ins)
        ModListUI::ins->OnSelectWeekItem(week);
    return true;
}

/// Shows the buttons of a locked or an unlocked week. If the arrow keys have marked the button that unlocks a week,
/// they mark the start button at its place, but not the other way round, because unlocking has a price.
void WeekSelect::ShowButtons(bool isOpen)
{
    const Ref<Control> marked = ArrowKeys::Marked();
    const bool isStartNext = isOpen && start && marked && marked->GetObject().IsBelow(*gLockWeek);
    gLockWeek->SetActive(!isOpen);
    gStartGame->SetActive(isOpen);
    if (isStartNext)
        ArrowKeys::GoTo(start->Get<Button>());
}

bool WeekSelect::ShowBanner(int week)
{
    if (!IWeekBanners::current || week <= Weeks::ins->GetMaxWeekLocal())
        return false;
    const std::string title = IWeekBanners::current->Show(Weeks::ins->GetWeekBannerIndex());
    if (title.empty())
        return false;
    currentWeek->SetText(ToUpper(title));
    if (btnDownloadWeek)
        btnDownloadWeek->SetActive(false); // a banner page has no songs
    return true;
}

// The week's songs and its stage

void WeekSelect::ShowWeekItem()
{
    const Songs songs = SongCatalog::ins->GetWeekSong(Weeks::ins->currentWeek);
    if (!currentItem)
        currentItem = defaultItem;
    if (!currentItem || songs.empty())
        return;
    currentItem->GetObject().SetActive(true);
    currentItem->DanceTo(*bPMTick);
    listTracks = currentItem->listTrack;
    currentItem->ShowSongs(songs);
    UpdateDownloadButton(songs.front()->weekId);
}

static std::string IdOfCurrentWeek()
{
    const SongCatalog::Songs songs = SongCatalog::ins->GetWeekSong(Weeks::ins->currentWeek);
    return songs.empty() ? "" : songs.front()->weekId;
}

/// Loads the item of the current week. Several calls may be running at the same time. Those whose week is no longer the
/// current one don't show their item. The name of the place appears as soon as it is loaded, because the songs have
/// changed already.
Routine WeekSelect::LoadWeekItem()
{
    const std::string weekId = IdOfCurrentWeek();
    LowerCurtain(tWeekItemHolder && weekId != itemWeekId);
    if (!tWeekItemHolder)
        co_return;
    auto own = Resources::LoadAsync<Object>("weekselect/" + weekId);
    co_await own;
    if (!own->Get()) {
        own = Resources::LoadAsync<Object>("weekselect/Elsewhere");
        co_await own;
    }
    if (weekId != IdOfCurrentWeek())
        co_return;
    if (const Ref<Object> next = own->Get(); next && currentItem)
        currentItem->ShowNameOf(*next->Get<WeekSelectItem>(), SongCatalog::ins->GetWeekSong(Weeks::ins->currentWeek));
    if (weekId == itemWeekId)
        co_return;
    if (!itemWeekId.empty()) // the first item replaces no other one, so it appears at once
        co_await Seconds(timeToChange);
    if (weekId != IdOfCurrentWeek())
        co_return;
    if (!own->Get() && !defaultItem) {
        auto common = Resources::LoadAsync<Object>("weekselect/Default");
        co_await common;
        if (Ref<Object> original = common->Get())
            defaultItem = Instantiate(original, tWeekItemHolder)->Get<WeekSelectItem>();
    }
    TakeItem(own->Get());
    itemWeekId = weekId;
    LowerCurtain(false);
}

void WeekSelect::TakeItem(Ref<Object> original)
{
    if (currentItem && currentItem != defaultItem)
        Destroy(Ref<Object>(&currentItem->GetObject()));
    else if (currentItem)
        currentItem->GetObject().SetActive(false);
    currentItem = original ? Instantiate(original, tWeekItemHolder)->Get<WeekSelectItem>() : defaultItem;
    ShowWeekItem();
}

/// Covers the stage, or uncovers it. The stage of a locked week stays darker.
void WeekSelect::LowerCurtain(bool isDown)
{
    if (!curtain)
        return;
    KillTweens(curtain);
    if (isDown)
        Fade(curtain, 1, 0.15f);
    else
        Fade(curtain, gLockWeek->IsActive() ? 0.6f : 0, 0.5f);
}

} // namespace rvx
