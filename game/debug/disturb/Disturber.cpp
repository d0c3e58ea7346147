#include "game/debug/disturb/Disturber.h"

#include "engine/base/Unicode.h"
#include "engine/input/Input.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "game/core/language/TextTranslator.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/GameModes.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/levels/StoryWeeks.h"
#include "game/modes/food/FoodGameController.h"
#include "game/modes/twoplayers/TwoPlayerMatchResult.h"
#include "game/play/GameController.h"

#include <algorithm>
#include <array>
#include <fmt/format.h>
#include <iterator>

namespace rvx {

using namespace engine;

namespace {

constexpr double Frame = 1 / 60.0, Patience = 90, LongestPlay = 1200; // seconds

constexpr std::string_view Death = "call GameController.PreGameOver", Jump = "call GameController.SkipTime 7",
                           Replay = "click REPLAY";

/// A disturbance. It is possible if the button can be clicked, or, without a button, if the condition is true (written
/// as in scripts). `~` stands for a random time: after `stall` up to two seconds. `stall ~~` lasts up to a minute.
struct Deed {
    std::string_view button, condition, lines;
};
constexpr Deed Deeds[] = {
    {"", "", "leave; wait ~; return"},
    {"", "", "leave; wait ~; return"},
    {"", "", "leave; wait ~; return; wait ~; leave; return"},
    {"", "", "key Escape"},
    {"", "", "key Escape"},
    {"", "", "key Escape"},
    {"", "", "stall ~"},
    {"", "", "stall ~"},
    {"", "", "stall ~; wait ~; stall ~"},
    {"", "", "stall ~; wait ~; key Escape"},
    {"", "", "stall ~~"},
    {"", "", "stall ~~"},
    {"", "", "stall ~~; key Escape; stall ~~"},
    {"Pause", "", "click Pause"},
    {"RESUME", "", "click RESUME"},
    {"OK", "", "click OK"},
    {"REPLAY", "", Replay},
    {"SETTINGS", "", "click SETTINGS"},
    {"SETTINGS", "", "click SETTINGS; until SettingScreen; wait 0.5; call ScrollView.SetVerticalPosition 0.85"},
    {"SETTINGS", "", "click SETTINGS; until SettingScreen; wait 0.5; call ScrollView.SetVerticalPosition 0.85"},
    {"Storm Kite", "", "click Storm Kite; wait 0.1; leave; wait ~; return"}, // the banner
    {"Storm Kite", "", "click Storm Kite; wait 0.1; leave; wait 11; return"},
    {"", "GameController", "output bluetooth; call GameController.OnAudioOutputChanged true"},
    {"", "GameController", "output speaker; call GameController.OnAudioOutputChanged true"},
    {"", "GameController", "leave; output speaker; call GameController.OnAudioOutputChanged true; wait ~; return"},
    {"", "", "size 960 540; wait 0.1"},
    {"", "", "size 480 1080; wait 0.1"},
    {"", "", "size 540 960; wait 0.1"},
    {"", "SettingScreen", "call ScrollView.SetVerticalPosition 0.85"},
    {"", "SettingScreen", "call SettingScreen.OnPreviousLanguageIndex; wait ~; call SettingScreen.OnNextLanguageIndex"},
    {"", "SettingScreen", "call SettingScreen.OnMinusTapAreaPosition"},
    {"Measure the delay with clicks", "", "click Measure the delay with clicks"},
    {"Measure the delay with a song", "", "click Measure the delay with a song"},
    {"START", "", "click START"},
    {"", "", "call LocalAds.SwitchOn interstitial"},
    {"", "", "call LocalAds.SwitchOn appOpen"},
    {"", "", "network off; wait ~; network on"},
    {"", "SkillItemController", "call SkillItemController.OnClick"},
    {"", "GameController.gameState == PLAYING", Death},
    {"", "GameController.gameState == PLAYING", Jump},
};

/// Buttons that lead back to the song, whatever covers it.
constexpr const char* WaysOn[] = {"SKIP", "Close", "CLOSE",  "CONTINUE", "RESULT",
                                  "DONE", "OK",    "CANCEL", "No",       "RESUME"};

/// Returns true if the player has lost the song. Buttons other than those above would then give it up.
bool IsDead() { return GameController::THIS && GameController::THIS->State() == GameState::GAME_OVER; }

/// Returns the name of the button, or its text in the player's language, if it can be clicked. Returns "" if neither
/// can.
std::string Clickable(const std::string& english)
{
    for (const std::string& name : {english, Translated(english)})
        if (Drive::CanClick(name))
            return name;
    return "";
}

bool IsPossible(const Deed& deed)
{
    if (IsDead() && (!deed.button.empty() || deed.lines.find("key Escape") != deed.lines.npos))
        return false;
    if (!deed.button.empty())
        return !Clickable(std::string(deed.button)).empty();
    return deed.condition.empty() || bool(CheckCondition(Split(deed.condition, " ")));
}

/// Returns true for disturbances that must not come while the program hangs. After a change of the window's shape, the
/// player must see where the targets are. A jump would skip notes whose presses the game hasn't received yet.
bool NeedsCalm(const Deed& deed) { return deed.lines.starts_with("size") || deed.lines == Jump; }

/// Returns the index of a song in the list, as the testers' commands need it.
ptrdiff_t PlaceInList(const std::string& song)
{
    const SongCatalog::Songs& songs = SongCatalog::ins->listSong;
    return std::ranges::find(songs, Split(song, " ")[0], &Song::id) - songs.begin();
}

} // namespace

Disturber::Disturber(int plays, unsigned seed, std::string song)
    : wantedSong(std::move(song)), playsLeft(plays), seed(seed), random(seed)
{}

Drive::Words Disturber::Next()
{
    if (std::ranges::any_of(lines, [](const std::string& line) { return line.starts_with("stall"); }))
        hungIn = Time::FrameCount();
    lines.clear();
    if (!isUnderWay && playsLeft > 0)
        Begin();
    else if (isUnderWay && deedsLeft > 0 && Time::RealNow() >= nextDeed)
        Disturb();
    else if (isUnderWay && isCalm)
        GoOn();
    else if (isUnderWay)
        Say("wait {:.3f}", nextDeed - Time::RealNow() + Frame);
    return lines;
}

/// Begins a play. The first play of each song isn't disturbed, so that the others can be compared with it.
void Disturber::Begin()
{
    random.Seed(seed);
    song = AnySong(); // also drawn if a song is given, so that the seed disturbs both in the same way
    if (!wantedSong.empty())
        song = wantedSong;
    const bool isDisturbed = undisturbed.contains(song);
    deedsLeft = isDisturbed ? random.Int(1, 12) : 0;
    nextDeed = Time::RealNow() + random.Float(1.5f, 20);
    isUnderWay = isCalm = true;
    hasField = hasJumped = false;
    isInKitchen = song.ends_with("Food");
    hasDied = song.ends_with("TwoJivler"); // players have no health in this mode
    begun = lastChange = Time::RealNow();
    for (const char* line :
         {"size 540 960", "output speaker", "config ISLOGINBE 0", "config GACHA_SYSTEM_ENABLE 0",
          "config IS_REWARD_ACHIEVEMENT_ENABLED 0", "config NTPGTSHBR 0", "config UBANRIG 1", "config ISBINGAME 1",
          "config TIMEFOODS 999", "config TIMECTS 999", "call LocalAds.SwitchOn banner", "load Home", "wait 1"})
        Say("{}", line);
    // A frame passes on only one press and its end. At lower frame rates, songs with many notes would be over before
    // all presses were passed on.
    const int least = song.find(" hard") != std::string::npos || song.find(" hell") != std::string::npos ? 24 : 5;
    constexpr int frameRates[] = {5, 7, 10, 15, 24, 30, 60, 60, 60, 75, 144, 240};
    Say("step {}", isDisturbed ? std::max(least, OneOf(frameRates)) : 60);
    Say("seed {}", isInKitchen ? 0 : seed); // so that the plates are always the same
    Say("play {} # {}", song, isDisturbed ? fmt::format("disturbed with seed {}", seed) : "undisturbed");
    Say("wait 0.1");
    LetPlay(isDisturbed && random.Float() < 0.5f ? "fingers 0" : "hands 0");
}

void Disturber::LetPlay(std::string_view player)
{
    const bool isShooting = song.ends_with("FreePlayShottingGame");
    needsPreparation = isShooting || isInKitchen;
    if (isShooting) { // guns must be aimed, so the game plays by itself
        Say("hands off");
        Say("until GameController.gameState == PLAYING 60");
        Say("call GameController.AutoPlay");
        return;
    }
    if (isInKitchen) {
        Say("until FoodGameController.canStartGame == yes 60");
        Say("call GameController.DebugNextGame {}", PlaceInList(song));
    }
    Say("{}", player);
}

std::string Disturber::AnySong()
{
    using enum GameMode;
    constexpr float Lessons = 0.08f; // of all plays
    if (random.Float() < Lessons)
        return "tutorial easy StoryMode";
    constexpr GameMode modes[] = {FreePlay,
                                  FreePlay,
                                  StoryMode,
                                  TwoJivler,
                                  FreePlayLandscape,
                                  FreePlayNoteUpLandscape,
                                  StoryMode,
                                  FreePlayNoteUp,
                                  PracticeFreePlay,
                                  FreePlayShottingGame,
                                  StoryModeNoteUp,
                                  Challenge,
                                  Food,
                                  CharacterTestV2};
    constexpr const char* difficulties[] = {"easy", "normal", "hard", "hell"};
    SongCatalog::Songs songs = SongCatalog::ins->Catalogue();
    std::erase_if(songs, [](const SongRef& each) { return each->gameType != SongGameType::RVX; });
    const SongRef song = OneOf(songs);
    const std::string difficulty = OneOf(difficulties);
    const GameMode mode = OneOf(modes);
    const bool isThere =
        RulesOf(mode).kind == ModeKind::Weeks ? IsInStory(*song, mode) : song->IsGameModeAvailable(mode);
    return fmt::format("{} {} {}", song->id, difficulty, NameOf(isThere ? mode : FreePlay));
}

/// Returns true if the song in the kitchen is over. The game would then continue with another song.
static bool IsPlateServed(const Ref<GameController>& play)
{
    const Ref<FoodGameController> kitchen = play.As<FoodGameController>();
    return kitchen && std::ranges::any_of(kitchen->disks, [](const auto& plate) { return plate->hasFood(); });
}

Outcome Disturber::Watch()
{
    if (!isUnderWay)
        return Done{};
    const Ref<GameController> play = GameController::THIS;
    if (play) {
        hasField = true;
        combo = play->combo;
        seen = CountOf(*play);
    }
    const bool isReplayed = World::Get().ActiveScene() == SongRun::ins->GetSceneGameName();
    return hasField && (play ? IsPlateServed(play) : !isReplayed) ? Finish() : CheckProgress();
}

/// Returns the counts of a running play, or of the data that it has passed to the result.
template<class Play> Disturber::Count Disturber::CountOf(const Play& play) const
{
    return {fmt::format("{} perfect, combo {}", play.perfectCount, combo),
            fmt::format("{} cool, {} good, {} bad, {} missed", play.coolCount, play.goodCount, play.badCount,
                        play.missCount)};
}

Disturber::Count Disturber::Counted() const
{
    const DataTransaction& play = DataTransaction::Instance();
    if (World::Get().ActiveScene() == "TwoJivlerGameResult") {
        const auto first = play.twoJivlerGamePlay->FirstPlayer(), second = play.twoJivlerGamePlay->SecondPlayer();
        return {fmt::format("{} and {} perfect", first->PerfectCount(), second->PerfectCount()),
                fmt::format("{} and {} missed", first->MissCount(), second->MissCount())};
    }
    if (isInKitchen)
        return seen;
    Count count = World::Get().ActiveScene() == SceneNames::SCENE_GAME_RESULT() ? CountOf(play) : seen;
    count.mistakes += fmt::format(", {}, {} coins", play.IsWin() ? "won" : "lost", play.coinBonus);
    return count;
}

Outcome Disturber::Finish()
{
    isUnderWay = false;
    if (const std::string& scene = World::Get().ActiveScene();
        !isInKitchen && scene.find("Result") == std::string::npos) {
        --playsLeft;
        return Error{
            fmt::format("{}, disturbed with seed {}: the play was left, now in scene {}", song, seed++, scene)};
    }
    const Count count = Counted();
    const auto [reference, isFirst] = undisturbed.try_emplace(song, count);
    if (isFirst) {
        LogInfo("{}: {}, {}", song, count.hits, count.mistakes);
        return Done{}; // the same song follows again, disturbed
    }
    --playsLeft;
    const unsigned played = seed++;
    const Count& wanted = reference->second;
    // After a jump over notes, the player has hit fewer of them.
    if (count.mistakes == wanted.mistakes && (hasJumped || count.hits == wanted.hits))
        return Done{};
    return Error{fmt::format("{}, disturbed with seed {}: {}, {}. Undisturbed: {}, {}", song, played, count.hits,
                             count.mistakes, wanted.hits, wanted.mistakes)};
}

Outcome Disturber::CheckProgress()
{
    std::string now = World::Get().ActiveScene();
    if (const Ref<GameController> play = GameController::THIS)
        now += fmt::format(", state {}, at {:.0f} s", int(play->State()), play->GetSongPosition());
    if (now != picture)
        lastChange = Time::RealNow();
    picture = now;
    if (Time::RealNow() < lastChange + Patience && Time::RealNow() < begun + LongestPlay)
        return Done{};
    isUnderWay = false;
    --playsLeft;
    return Error{fmt::format("{}, disturbed with seed {}: stuck in {}", song, seed++, now)};
}

void Disturber::Disturb()
{
    std::vector<Deed> possible;
    const bool isSlow = Time::FrameCount() <= hungIn + 1 || Input::Get().KnownUntil() < Time::RealNow();
    std::ranges::copy_if(Deeds, std::back_inserter(possible), [this, isSlow](const Deed& deed) {
        return !(deed.lines == Death && hasDied) && // the number of revivals is limited
               !(deed.lines == Replay && needsPreparation) && !(NeedsCalm(deed) && isSlow) && IsPossible(deed);
    });
    const Deed& deed = OneOf(possible);
    --deedsLeft;
    hasDied |= deed.lines == Death;
    hasJumped |= deed.lines == Jump;
    constexpr float whiles[] = {0.04f, 0.05f, 0.07f, 0.1f, 0.3f, 0.5f, 0.7f, 1, 1.5f, 2, 3};
    for (const std::string& line : Split(deed.lines, "; "))
        if (line == "wait ~")
            Say("wait {}", OneOf(whiles));
        else if (line == "stall ~")
            Hang(random.Float(0.1f, 2));
        else if (line == "stall ~~")
            Hang(random.Float(2, 60));
        else if (line.starts_with("click "))
            Say("click {}", Clickable(std::string(deed.button)));
        else
            Say("{}", line);
    isCalm = deedsLeft == 0 || random.Float() < 0.3f;
    nextDeed = Time::RealNow() + double(isCalm ? random.Float(5, 30) : OneOf(whiles));
}

/// Lets the program hang. This time doesn't count when a play seems to be stuck.
void Disturber::Hang(float seconds)
{
    Say("stall {:.3f}", seconds);
    begun += double(seconds);
    lastChange += double(seconds);
}

void Disturber::GoOn()
{
    const Ref<GameController> play = GameController::THIS;
    const bool isDead = IsDead();
    for (const std::string_view way : WaysOn) {
        // The player is only revived after a whole advertisement, so it isn't skipped.
        const bool costsAnAd = isDead && (way == "SKIP" || way == "Close");
        if (const std::string button = costsAnAd ? "" : Clickable(std::string(way)); !button.empty()) {
            Say("click {}", button);
            break;
        }
    }
    if (play && play->State() == GameState::PAUSE_TUTORIAL)
        // Continues after a text of the lesson, or plays the note that it waits for.
        Say("key {}", OneOf(std::array{"Space", "D"}));
    Say("wait 0.5");
}

} // namespace rvx
