/*
 * Starts songs, picks the one that follows and stores what the end of a week brings. The state is
 * shared with the screens through singletons: ModeChoice holds the mode, SongCatalog the list and
 * the index in it, Weeks the current week, Scores the points and ComingPlay the choices for the
 * next play. The mode has to be set before a song is looked up, because the lookup depends on it.
 * NextSong and FinishWeek judge from the current song and week, so FinishWeek has to run while the
 * index still points at the song just won.
 */
#include "game/levels/SongRun.h"

#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/EventWeeks.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SceneController.h"
#include "game/levels/Scores.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/StoryWeeks.h"
#include "game/levels/WebSongs.h"
#include "game/levels/Weeks.h"
#include "game/sound/AudioManager2.h"
#include "game/stage/IRunningPlay.h"

#include <algorithm>

namespace rvx {

DESCRIBE(SongRun)
{
    RUNTIME(isTryWeek, weeksJustOpened, numRevival)
    CALLABLE(NextLevel, ChangeLevel, ChangeLevelId, ChangeWeek, EnterEventMode, QuitEventMode)
}

using engine::Ref;

static void RemoveAll(std::string& text, std::string_view part)
{
    // Each search starts at the front again, so a match that forms when the text closes up is
    // removed too. `part` must not be empty: an empty text is found at once and erases nothing, so
    // the loop wouldn't end.
    for (size_t at; (at = text.find(part)) != text.npos;)
        text.erase(at, part.size());
}

void SongRun::StartGame(GameMode mode, std::string songId, bool isTry)
{
    // This comes before the id is stored and looked up, because PlaceOfSong compares whole ids:
    // "abc(Clone)" has to become "abc".
    RemoveAll(songId, "(Clone)");
    PlayerDataPrefs::SetLastLevel(mode, songId);
    // The id is moved away here, so this is its last use. Mode and week are settled by this call,
    // then the points are cleared, and only then are kept ones taken; clearing later would wipe
    // them out.
    ContinueGame(mode, std::move(songId), isTry);
    Scores& scores = *Scores::ins;
    scores.currentScore = scores.weekScore = 0;
    scores.weekScoreWeek = Weeks::NoWeek;
    TakeKeptScores();
}

/// Returns the index of a song in the mode's list. If the id is empty and the mode has weeks, returns that of the
/// current week's first song.
static int PlaceOfSong(std::string songId)
{
    const SongCatalog& songCatalog = *SongCatalog::ins;
    const int week = Weeks::ins->currentWeek;
    // If the week has no songs, the id stays empty and the search below decides.
    if (songId.empty() && ModeChoice::ins->HasRunOfWeek())
        if (const SongCatalog::Songs songs = songCatalog.GetWeekSong(week); !songs.empty())
            songId = songs.front()->id;
    const bool isEvent = ModeChoice::ins->gameMode == GameMode::EventMode; // weeks of an event may share songs
    const auto found = std::ranges::find_if(songCatalog.listSong, [&](const SongRef& song) {
        // An event may list the same id in weeks 1 and 2. With week 2 current, only the second
        // entry matches.
        return song->id == songId && (!isEvent || song->week == week);
    });
    if (found != songCatalog.listSong.end())
        return int(found - songCatalog.listSong.begin());
    engine::LogError("Can not find level id {}", songId);
    // With an empty list, 0 is out of range as well, and GetCurrentSong then returns null.
    return 0;
}

void SongRun::ContinueGame(GameMode mode, std::string songId, bool isTry)
{
    // The scores are left alone here; StartGame clears them itself.
    SongCatalog& songCatalog = *SongCatalog::ins;
    songCatalog.currentSongId = 0;
    isTryWeek = isTry;
    weeksJustOpened.clear();
    numRevival = 0;
    ComingPlay::ins->ForgetChoices();
    songCatalog.SetModeOfSong(mode);
    // This follows SetModeOfSong, because PlaceOfSong reads the mode and searches its list.
    songCatalog.currentSongId = PlaceOfSong(songId);
    const SongRef song = songCatalog.GetCurrentSong();
    if (song && song->gameType == SongGameType::TUVO_HTML)
        ComingPlay::ins->html5GameData = LaunchOf(*song);
    // Only a story takes its week from the song. In an event the week must be right beforehand,
    // since PlaceOfSong uses it to choose among equal ids.
    if (song && ModeChoice::ins->IsStoryMode())
        EnterWeekOf(song);
}

void SongRun::EnterWeekOf(const SongRef& song)
{
    Weeks& weeks = *Weeks::ins;
    const GameMode mode = ModeChoice::ins->gameMode;
    // The exchange sets the new week and returns the old one: going from week 2 to a song of week
    // 3 leaves 3 in currentWeek and gives true.
    const bool isNewWeek = std::exchange(weeks.currentWeek, song->week) != song->week;
    // The song comes from the current list, so its week has at least this one song and front()
    // exists.
    if (isNewWeek && song != SongCatalog::ins->GetWeekSong(song->week).front())
        TakeKeptScores();      // continues a week that was left half way
    weeks.isWeekWanted = true; // the week screen opens at this week next time, even if it is 0
    // A week on trial stores nothing, so it stays locked and isn't the one to go on with later.
    if (!isTryWeek && weeks.IsWeekUnlocked(mode, weeks.currentWeek)) {
        weeks.UnlockWeek(weeks.currentWeek, mode); // stored, because a newer list may no longer open it
        RememberWeekToGoOn(weeks.currentWeek);
    }
}

/// Practice always takes place on the song's own stage, so modes with a scene of their own don't offer it.
bool SongRun::CanPracticeSong() const
{
    const GameModeRules& rules = ModeChoice::ins->Rules();
    const SongRef song = SongCatalog::ins->GetCurrentSong();
    return (rules.kind == ModeKind::Songs || rules.kind == ModeKind::Weeks) && rules.scene.empty() &&
           !rules.Has(GameModeRules::Lying) && song && song->IsGameModeAvailable(GameMode::PracticeFreePlay);
}

void SongRun::StartPractice()
{
    // This also resets the revivals. It runs before KeepRun, so that the points stored there no
    // longer include the lost play.
    const SongRef song = ReplaySong(); // takes back the points of the lost play
    if (!song)
        return;
    // This has to be a copy, because ContinueGame makes ComingPlay forget its choices.
    PlayChoices chosen = *ComingPlay::ins; // the same part of the song, on the same stage
    chosen.isBotPlay = false;
    // The mode is noted before ContinueGame replaces it with practice.
    chosen.practisedFor = ModeChoice::ins->gameMode;
    // The run is kept while its own mode and week are still current.
    KeepRun(song);
    // StartGame would clear the scores and store practice as the last level.
    ContinueGame(GameMode::PracticeFreePlay, song->id, false);
    // Only the PlayChoices part is written back; the rest of ComingPlay keeps what ContinueGame
    // has set.
    static_cast<PlayChoices&>(*ComingPlay::ins) = std::move(chosen);
}

std::string SongRun::GetLastLevel(GameMode mode) const
{
    std::string last = PlayerDataPrefs::GetLastLevel(mode);
    // If nothing is stored, the first song of the list that is loaded now is used. Without songs
    // the result is empty.
    return last.empty() && !SongCatalog::ins->listSong.empty() ? SongCatalog::ins->listSong.front()->id : last;
}

void SongRun::GoToLevel(int index)
{
    // The cast turns a negative index into a huge one, so this single test also catches the -1 of
    // an unknown id.
    if (size_t(index) >= SongCatalog::ins->listSong.size()) {
        DebugLog::LogWarning("Index out of range: {}", index);
        index = 0;
    }
    AudioManager2::Instance().PlaySFX("confirmMenu");
    Ref<SceneController> screen = engine::FindFirst<SceneController>();
    SongRef song = SongCatalog::ins->GetSongByIndex(index);
    // The song is null only if the list is empty; the player is then sent home.
    if (screen && song)
        Start(screen, screen->EnterGameCor(song, ModeChoice::ins->gameMode, ModeChoice::ins->gameDifficultMode, false,
                                           false, true, {}, true));
    else if (screen)
        screen->GoToHome();
}

// An unknown id gives -1, which the other overload replaces with the first song after a warning.
void SongRun::GoToLevel(View songId) { GoToLevel(SongCatalog::ins->IndexOf(songId)); }

SongRef SongRun::ReplaySong()
{
    numRevival = 0;
    Scores& scores = *Scores::ins;
    // The totals of a story cover several songs, so only the share of this one is taken back: 900
    // points with a song of 300 become 600. Call this once for a play, because a second call would
    // subtract the same songScore again.
    if (ModeChoice::ins->IsStoryMode()) {
        scores.currentScore -= DataTransaction::Instance().songScore;
        scores.weekScore -= DataTransaction::Instance().songScore;
    } else {
        scores.currentScore = scores.weekScore = 0;
        scores.weekScoreWeek = Weeks::NoWeek;
    }
    return SongCatalog::ins->GetCurrentSong();
}

/// After the last song of the list, returns that song again.
SongRef SongRun::NextSong() const
{
    SongRef next = SongCatalog::ins->GetNextSong();
    ModeChoice& modeChoice = *ModeChoice::ins;
    // Null means here that another singer must be chosen, so the current song must not take its
    // place.
    if (modeChoice.Rules().songs == ModeSongs::OfSingerTest)
        return next;
    if (IsLastOfEventWeek() || (next && next->week > GameConfig::MAX_WEEK_SHOW_IN_GAME))
        return nullptr;
    Weeks& weeks = *Weeks::ins;
    // This is worked out before `next` may be replaced by the current song. Otherwise the end of
    // the list would look like staying in the week.
    const bool leavesWeek = !next || next->week != weeks.currentWeek;
    if (!next)
        next = SongCatalog::ins->GetCurrentSong();
    if (!modeChoice.IsStoryMode() || !leavesWeek)
        return next;
    if (isTryWeek)
        return nullptr;
    // The week that this one opens goes before the next one in the list. If week 3 opens week 7,
    // the run goes on there, even though a song of week 4 follows. If there is no such song, the
    // candidate from the list remains and is tested below.
    if (const SongRef opened = SongToStart(weeks.GetNextWeekCanUnlock(weeks.currentWeek)))
        next = opened;
    // After the end of a branch, the next week in the list may belong to a branch that this week doesn't open.
    return next && (next->week == weeks.currentWeek || weeks.IsWeekUnlocked(modeChoice.gameMode, next->week)) ? next
                                                                                                              : nullptr;
}

SongRef SongRun::PreviousSong()
{
    numRevival = 0;
    ComingPlay::ins->ForgetChoices();
    SongCatalog& songCatalog = *SongCatalog::ins;
    // The revivals and choices are already reset at this point, even if there is no earlier song.
    if (songCatalog.currentSongId < 1)
        return nullptr;
    // Unlike NextSong, this changes the current song.
    --songCatalog.currentSongId;
    return songCatalog.GetCurrentSong();
}

// The end of a week

bool SongRun::IsClearWeek() const
{
    // A play by the bot never finishes a week.
    if (ComingPlay::ins->isBotPlay || !ModeChoice::ins->IsStoryMode())
        return false;
    SongRef song = SongCatalog::ins->GetCurrentSong(), next = SongCatalog::ins->GetNextSong();
    // The songs of a week stand together in the list. With weeks 1, 1, 2, the second song ends
    // week 1, and the third ends week 2 because nothing follows.
    return song && (!next || next->week != song->week);
}

bool SongRun::IsLastOfEventWeek() const
{
    const SongRef next = SongCatalog::ins->GetNextSong();
    // Weeks of an event are played in rising order, so only a higher number ends the current one.
    return ModeChoice::ins->gameMode == GameMode::EventMode && (!next || next->week > Weeks::ins->currentWeek);
}

void SongRun::FinishWeek()
{
    Weeks& weeks = *Weeks::ins;
    ModeChoice& modeChoice = *ModeChoice::ins;
    if (IsLastOfEventWeek()) {
        weeks.SetCurrentWeekUnlock(weeks.currentWeek + 1);
        // The cleared week is remembered by its id, while the unlocking above uses its number.
        if (const SongRef song = SongCatalog::ins->GetCurrentSong(); song && modeChoice.eventService.currentEvent)
            RememberClearedWeek(*modeChoice.eventService.currentEvent, song->weekId);
    }
    if (isTryWeek || !IsClearWeek())
        return;
    weeks.SetWeekCompleteStatus(modeChoice.gameMode, weeks.currentWeek, 1);
    for (int week : weeks.GetNextWeeksCanUnlock(weeks.currentWeek)) {
        // This is asked before UnlockWeek, because afterwards the week would count as open and
        // never be reported as new.
        if (!weeks.IsWeekUnlocked(modeChoice.gameMode, week))
            weeksJustOpened.push_back(week);
        weeks.UnlockWeek(week, modeChoice.gameMode); // stored even if its group opens it, because it is reached now
    }
    // This replaces the finished week, which EnterWeekOf stored when it was entered.
    if (const int next = weeks.GetNextWeekCanUnlock(weeks.currentWeek); next != Weeks::NoWeek)
        RememberWeekToGoOn(next);
    // An empty result isn't stored, so that it can't erase an ending the player still has to see.
    if (const std::string end = EndOfStory(); !end.empty())
        PendingEndOfStory = end;
}

bool SongRun::IsWeekJustOpened(int week) const { return std::ranges::count(weeksJustOpened, week) > 0; }

bool SongRun::CanUnlockSong() const
{
    return !isTryWeek && ModeChoice::ins->IsStoryMode() && GameConfig::CAN_UNLOCK_SONG_WHEN_PLAY_STORY_MODE > 0;
}

// Another song within the play

void SongRun::ReloadPlay()
{
    if (IRunningPlay* play = IRunningPlay::Get())
        play->Restart();
}

void SongRun::ChangeLevel(int index)
{
    // With 5 songs, index 5 becomes 4. The inner max keeps the upper bound at 0 for an empty list,
    // because clamp needs a valid range.
    SongCatalog::ins->currentSongId = std::clamp(index, 0, std::max(int(SongCatalog::ins->listSong.size()) - 1, 0));
    ComingPlay::ins->ForgetChoices();
    ReloadPlay();
}

// At the last song the index is clamped, so that song starts again.
void SongRun::NextLevel() { ChangeLevel(SongCatalog::ins->currentSongId + 1); }

void SongRun::ChangeLevelId(View songId)
{
    int index = SongCatalog::ins->IndexOf(songId);
    if (index >= 0)
        return ChangeLevel(index);
    // The index goes back to the first song, but the running play isn't restarted.
    SongCatalog::ins->currentSongId = 0;
    engine::LogError("Can not find level id {}", songId);
}

void SongRun::ChangeWeek(int week)
{
    const SongCatalog::Songs songs = SongCatalog::ins->GetWeekSong(week);
    // The view points into a song that `songs` keeps alive during the call. A week without songs
    // passes an empty id.
    ChangeLevelId(songs.empty() ? View() : View(songs.front()->id));
}

// Events

void SongRun::EnterEventMode()
{
    ModeChoice& mode = *ModeChoice::ins;
    mode.gameMode = GameMode::EventMode;
    // The list is rebuilt after the mode is set, so that it is the event's list.
    SongCatalog::ins->UpdateListSong();
    const ActiveEventFinder::Event& event = mode.eventService.currentEvent;
    mode.eventId = event ? event->eventId : "";
    // The result serves directly as the week number: 2 makes week 2 current. Without an event it
    // is week 0.
    Weeks::ins->currentWeek = event ? ClearedWeeks(*event) : 0;
}

void SongRun::QuitEventMode()
{
    ModeChoice::ins->eventId.clear();
    ModeChoice::ins->gameMode = GameMode::StoryMode;
    SongCatalog::ins->UpdateListSong();
    Weeks::ins->currentWeek = 0;
    // Week 0 is only a default here. EnterWeekOf sets the flag when 0 is really meant.
    Weeks::ins->isWeekWanted = false;
}

} // namespace rvx
