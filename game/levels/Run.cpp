// The run of the level controller: from the choice of a song to the next one, and out again.

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Unicode.h"
#include "game/ads/LocalAdCard.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/EventWeeks.h"
#include "game/levels/LevelController.h"
#include "game/levels/SceneController.h"
#include "game/levels/Scores.h"
#include "game/levels/StoryWeeks.h"
#include "game/levels/Weeks.h"
#include "game/sound/AudioManager2.h"
#include "game/stage/IRunningPlay.h"

#include <algorithm>

namespace rvx {

using engine::Ref;

// Searches from the start again after each removal, so a match that only forms when the text
// closes up is removed too. `part` must not be empty, or the loop would never end.
static void RemoveAll(std::string& text, std::string_view part)
{
    for (size_t at; (at = text.find(part)) != text.npos;)
        text.erase(at, part.size());
}

void LevelController::StartGame(GameMode mode, std::string songId, bool isTry)
{
    RemoveAll(songId, "(Clone)");
    PlayerDataPrefs::SetLastLevel(mode, songId);
    ContinueGame(mode, std::move(songId), isTry);
    Scores& scores = *Scores::ins;
    // The scores are reset after ContinueGame, which can call TakeKeptScores itself. The call
    // below has to follow the reset, which would otherwise wipe out what it sets in these fields.
    scores.currentScore = scores.weekScore = 0;
    scores.weekScoreWeek = Weeks::NoWeek;
    TakeKeptScores();
}

// Sets up the mode, the song and the week, but doesn't reset the scores; StartGame does that on
// top. An id that isn't in the list is logged, and the run goes on with the first song.
void LevelController::ContinueGame(GameMode mode, std::string songId, bool isTry)
{
    currentSongId = 0;
    isTryWeek = isTry;
    weeksJustOpened.clear();
    numRevival = 0;
    ForgetChoices();
    engine::AssetRef<SongData> waiting = std::exchange(newSongs, nullptr); // the song was chosen among the old ones
    SetGameMode(mode);
    newSongs = std::move(waiting);
    const bool isEvent = mode == GameMode::EventMode;
    Weeks& weeks = *Weeks::ins;
    // Without an id, a run of a week begins with the first song of the current week.
    if (songId.empty() && HasRunOfWeek())
        if (const Songs songs = GetWeekSong(weeks.currentWeek); !songs.empty())
            songId = songs.front()->id;
    // In an event the id alone isn't enough: the song must also lie in the current week.
    auto found = std::ranges::find_if(listSong, [&](const SongRef& song) {
        return song->id == songId && (!isEvent || song->week == weeks.currentWeek);
    });
    if (found == listSong.end())
        engine::LogError("Can not find level id {}", songId);
    currentSongId = found == listSong.end() ? 0 : int(found - listSong.begin());
    if (SongRef song = GetCurrentSong())
        LocalAdCard::nameOfSongAtHand = song->songName;
    if (SongRef song = GetCurrentSong(); song && IsStoryMode()) {
        // `exchange` returns the former week. Going from week 3 to a song of week 4 gives true,
        // and currentWeek is already 4 when the lines below use it.
        const bool isNewWeek = std::exchange(weeks.currentWeek, song->week) != song->week;
        if (isNewWeek && song != GetWeekSong(song->week).front())
            TakeKeptScores();      // it was left half way
        weeks.isWeekWanted = true; // whoever leaves the play comes back to it, also to the first one
        if (!isTry && weeks.IsWeekUnlocked(mode, weeks.currentWeek))
            weeks.UnlockWeek(weeks.currentWeek,
                             mode); // for good: what opens it now may change with the next list
    }
}

// Practises the song that was just lost. The order matters: ContinueGame forgets the choices and
// changes the mode, so the choices, the lost mode and the run are saved before it, and the choices
// are put back after it.
void LevelController::StartPractice()
{
    const SongRef song = ReplaySong(); // without the points of the play that was lost
    if (!song)
        return;
    PlayChoices chosen = *this; // what was lost is practised: that part, on that stage
    chosen.isBotPlay = false;
    chosen.practisedFor = gameMode;
    KeepRun(song);
    ContinueGame(GameMode::PracticeFreePlay, song->id, false);
    // Assigns only the PlayChoices part of this object, so the song and mode that ContinueGame has
    // just set stay.
    static_cast<PlayChoices&>(*this) = std::move(chosen);
}

// If no song is stored for the mode, falls back to the first one in the list. The result is empty
// if the list is empty too.
std::string LevelController::GetLastLevel(GameMode mode) const
{
    std::string last = PlayerDataPrefs::GetLastLevel(mode);
    return last.empty() && !listSong.empty() ? listSong.front()->id : last;
}

void LevelController::GoToLevel(int index)
{
    // The cast turns a negative index into a huge number, so -1 fails the same comparison as an
    // index behind the end.
    if (size_t(index) >= listSong.size()) {
        DebugLog::LogWarning("Index out of range: {}", index);
        index = 0;
    }
    AudioManager2::Instance().PlaySFX("confirmMenu");
    Ref<SceneController> screen = engine::FindFirst<SceneController>();
    SongRef song = GetSongByIndex(index);
    // The flags mean: not a trial, a new run, load the play scene afterwards, no callback, short
    // ads allowed.
    if (screen && song)
        Start(screen, screen->EnterGameCor(song, gameMode, gameDifficultMode, false, false, true, {}, true));
    else if (screen)
        screen->GoToHome();
}

// Takes the points of the last play back. In a story only that song's points go: a run at 500
// whose last song gave 200 continues at 300. In other modes the totals start from 0 again.
SongRef LevelController::ReplaySong()
{
    numRevival = 0;
    Scores& scores = *Scores::ins;
    if (IsStoryMode()) {
        scores.currentScore -= DataTransaction::Instance().songScore;
        scores.weekScore -= DataTransaction::Instance().songScore;
    } else {
        scores.currentScore = scores.weekScore = 0;
        scores.weekScoreWeek = Weeks::NoWeek;
    }
    return GetCurrentSong();
}

/// Behind the last song of all that one comes again.
SongRef LevelController::NextSong() const
{
    SongRef next = GetNextSong();
    if (Rules().songs == ModeSongs::OfSingerTest)
        return next;
    if (IsLastOfEventWeek() || (next && next->week > GameConfig::MAX_WEEK_SHOW_IN_GAME))
        return nullptr;
    Weeks& weeks = *Weeks::ins;
    const bool leavesWeek = !next || next->week != weeks.currentWeek;
    if (!next)
        next = GetCurrentSong();
    // Outside the story, or within one week, the order of the list decides. The rest deals only
    // with a story that leaves its week.
    if (!IsStoryMode() || !leavesWeek)
        return next;
    if (isTryWeek)
        return nullptr;
    // The week that this one can unlock takes precedence over the next one in the list, provided
    // that it has a song to start.
    if (const SongRef opened = SongToStart(weeks.GetNextWeekCanUnlock(weeks.currentWeek)))
        next = opened;
    // Behind the end of a branch lies a week that this one doesn't open.
    return next && (next->week == weeks.currentWeek || weeks.IsWeekUnlocked(gameMode, next->week)) ? next : nullptr;
}

// Resets the revivals and the choices even if there is no earlier song. In that case the current
// song stays and the result is null.
SongRef LevelController::PreviousSong()
{
    numRevival = 0;
    ForgetChoices();
    if (currentSongId < 1)
        return nullptr;
    --currentSongId;
    return GetCurrentSong();
}

// The end of a week

bool LevelController::IsClearWeek() const
{
    if (isBotPlay || !IsStoryMode())
        return false;
    SongRef song = GetCurrentSong(), next = GetNextSong();
    // A week ends where the list ends or the next song has another week, so the songs of a week
    // must stand together in listSong. Whether the song was won isn't checked here.
    return song && (!next || next->week != song->week);
}

bool LevelController::IsLastOfEventWeek() const
{
    const SongRef next = GetNextSong();
    return gameMode == GameMode::EventMode && (!next || next->week > Weeks::ins->currentWeek);
}

// The event part comes first and doesn't depend on the test for a trial or an uncleared week,
// which guards only the story part below it.
void LevelController::FinishWeek()
{
    Weeks& weeks = *Weeks::ins;
    if (IsLastOfEventWeek()) {
        weeks.SetCurrentWeekUnlock(weeks.currentWeek + 1);
        if (const SongRef song = GetCurrentSong(); song && eventService.currentEvent)
            RememberClearedWeek(*eventService.currentEvent, song->weekId);
    }
    if (isTryWeek || !IsClearWeek())
        return;
    weeks.SetWeekCompleteStatus(gameMode, weeks.currentWeek, 1);
    for (int week : weeks.GetNextWeeksCanUnlock(weeks.currentWeek)) {
        // This has to be asked before UnlockWeek; afterwards the week would count as unlocked and
        // IsWeekJustOpened would miss it.
        if (!weeks.IsWeekUnlocked(gameMode, week))
            weeksJustOpened.push_back(week);
        weeks.UnlockWeek(week, gameMode); // also one that its group has opened: it is reached from now on
    }
    // An empty text leaves an UntoldEndOfStory from before in place.
    if (const std::string end = EndOfStory(*this); !end.empty())
        UntoldEndOfStory = end;
}

bool LevelController::IsWeekJustOpened(int week) const { return std::ranges::count(weeksJustOpened, week) > 0; }

bool LevelController::CanUnlockSong() const
{
    return !isTryWeek && IsStoryMode() && GameConfig::CAN_UNLOCK_SONG_WHEN_PLAY_STORY_MODE > 0;
}

// Another song within the play

void LevelController::ReloadPlay()
{
    // If no play is running, ChangeLevel only changes the selected song.
    if (IRunningPlay* play = IRunningPlay::Get())
        play->Restart();
}

void LevelController::ChangeLevel(int index)
{
    // With 5 songs, index 7 becomes 4 and -1 becomes 0. The inner `max` keeps the upper bound at 0
    // for an empty list, because `clamp` needs a lower bound that isn't above the upper one.
    currentSongId = std::clamp(index, 0, std::max(int(listSong.size()) - 1, 0));
    ForgetChoices();
    ReloadPlay();
}

// At the last song the clamp in ChangeLevel keeps the index, so the same song is restarted.
void LevelController::NextLevel() { ChangeLevel(currentSongId + 1); }

void LevelController::ChangeLevelId(View songId)
{
    int index = IndexOf(songId);
    if (index >= 0)
        return ChangeLevel(index);
    // An unknown id selects the first song but, unlike a known one, doesn't restart the play or
    // forget the choices.
    currentSongId = 0;
    engine::LogError("Can not find level id {}", songId);
}

void LevelController::ChangeWeek(int week)
{
    Songs songs = GetWeekSong(week);
    // The view points into the first song, which `songs` keeps alive during the call. A week
    // without songs passes an empty id on.
    ChangeLevelId(songs.empty() ? View() : View(songs.front()->id));
}

/// The songs of a list "a,b,c" that the catalogue has.
LevelController::Songs LevelController::CatalogSongs(View songIds) const
{
    // The result follows the order of the ids. An id named twice gives its song twice, and an
    // unknown one is skipped without a message.
    Songs songs;
    if (!songData)
        return songs;
    for (const std::string& id : engine::Split(songIds, ",")) {
        auto found =
            std::ranges::find_if(songData->listSong, [&](const SongRef& song) { return song && song->id == id; });
        if (found != songData->listSong.end())
            songs.push_back(*found);
    }
    return songs;
}

// Replaces the songs of one week, or the whole list if the week is "all". With "w2:a,b" the songs
// of w2 are removed, and a and b are put where its first song was.
void LevelController::ChangeListSongWeek(View text)
{
    const size_t colon = text.find(':');
    const View weekId = text.substr(0, colon);
    auto isOfWeek = [&](const SongRef& song) { return song->weekId == weekId; };
    auto place = std::ranges::find_if(listSong, isOfWeek);
    if (colon == text.npos || (weekId != "all" && place == listSong.end()))
        return engine::LogError("No songs of a week to change: {}", text);

    Songs songs = CatalogSongs(text.substr(colon + 1));
    if (weekId == "all") {
        listSong = std::move(songs);
    } else {
        // The position is saved as an index because erasing invalidates the iterator. No song
        // before it belongs to the week, so it still marks the same place afterwards.
        size_t index = place - listSong.begin();
        std::erase_if(listSong, isOfWeek);
        listSong.insert(listSong.begin() + index, songs.begin(), songs.end());
    }
}

// Events

void LevelController::EnterEventMode()
{
    gameMode = GameMode::EventMode;
    UpdateListSong();
    eventId = eventService.currentEvent ? eventService.currentEvent->eventId : "";
    // Set after the list is updated, because an update may change the week numbers.
    Weeks::ins->currentWeek = eventService.currentEvent ? ClearedWeeks(*this, *eventService.currentEvent) : 0;
}

// Leads to the story at week 0, not back to the mode that was active before the event.
void LevelController::QuitEventMode()
{
    eventId.clear();
    gameMode = GameMode::StoryMode;
    UpdateListSong();
    Weeks::ins->currentWeek = 0;
    Weeks::ins->isWeekWanted = false;
}

// Only picks a song and doesn't make it the current one. Returns null if the list is empty.
SongRef LevelController::SetRandomSong() const
{
    return listSong.empty() ? nullptr : listSong[engine::SharedRandom().Index(listSong.size())];
}

} // namespace rvx
