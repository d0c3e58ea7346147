// For drive scripts: `flashes` goes from screen to screen and looks at every frame on the way. It fails if something is
// seen only for a moment. `flashes all` takes all transitions, `flashes defeat` those with "defeat" in their name.
#include "engine/object/World.h"
#include "engine/view/Display.h"
#include "game/debug/Table.h"
#include "game/debug/flashes/FlashWatch.h"

#include <fmt/format.h>
#include <optional>
#include <utility>

namespace rvx {

using namespace engine;

namespace {

/// The columns: name of the transition, script lines that lead to its start, lines that begin it, and lines that wait
/// for its end. The tests run those with `+`.
constexpr std::string_view Ways = R"(
 home-modes      | load Home | click PLAY | until scene ModeSelect5
 modes-home      | load ModeSelect5 | key Escape | until scene Home
 modes-songs     | load ModeSelect5 | call ModeSelectController.OnClickFreePlay |
 songs-modes     | load ModeSelect5; wait 1; call ModeSelectController.OnClickFreePlay | key Escape |
 modes-weeks     | load ModeSelect5 | call ModeSelectController.OnClickStoryMode |
 modes-dressing  | load ModeSelect5 | call ModeSelectController.OpenSubScreen character |
 modes-workshop  | load ModeSelect5 | call SceneController.LoadScene CharacterMaker | until scene CharacterMaker
 modes-kitchen   | load ModeSelect5 | call ModeSelectController.OnClickFoodMode | until scene GameFood
 kitchen-film    | load ModeSelect5; wait 1; call ModeSelectController.OnClickFoodMode; until scene GameFood | click SKIP |
 kitchen-home    | load ModeSelect5; wait 1; call ModeSelectController.OnClickFoodMode; until scene GameFood; wait 2; click SKIP; wait 1; key Escape; wait 1 | click HOME | until scene ModeSelect5
 modes-battle    | load ModeSelect5 | call SceneController.LoadScene MusicBattle | until scene MusicBattle
+song-starts     | load ModeSelect5; wait 1; call ModeSelectController.OnClickFreePlay; wait 1; key Down; wait 0.1 | key Return | until GameController.gameState == PLAYING
 song-lying      | load ModeSelect5; wait 1; call ModeSelectController.OnClickFreePlayLandscape; wait 1; key Down; wait 0.1 | key Return | until GameController.gameState == PLAYING
 song-two        | load ModeSelect5; wait 1; call ModeSelectController.OnClickFreePlayTwoJivler; wait 1; key Down; wait 0.1; key Return; wait 0.7 | click PLAY | until GameController.gameState == PLAYING
 song-guns       | load ModeSelect5; wait 1; call ModeSelectController.OnClickFreePlayShottingGame; wait 1; key Down; wait 0.1 | key Return | until GameController.gameState == PLAYING
 pause           | SONG; wait 1 | key Escape |
 pause-resume    | SONG; wait 1; key Escape; wait 1 | click RESUME |
+pause-home      | SONG; wait 1; key Escape; wait 1 | click HOME | until scene ModeSelect5
+won             | SONG; hands 0; wait 6 | call GameController.EndSong | until scene GameResult
 won-two         | load ModeSelect5; play lamplight-strut normal TwoJivler; until GameController.gameState == PLAYING; wait 2 | call GameController.SeekToTime 100 | until scene TwoJivlerGameResult 60
 result-next     | SONG; hands 0; wait 6; call GameController.EndSong; until scene GameResult; wait 8 | click NEXT | until GameController.gameState == PLAYING
 result-replay   | SONG; hands 0; wait 6; call GameController.EndSong; until scene GameResult; wait 8 | click REPLAY | until GameController.gameState == PLAYING
 result-home     | SONG; hands 0; wait 6; call GameController.EndSong; until scene GameResult; wait 8 | click HOME | until scene ModeSelect5
 defeat          | SONG; wait 1 | call HealthBar.RefillHealth -99 | until GameController.gameState == GAME_OVER
+defeat-result   | DEFEAT | click RESULT | until scene GameResult
 defeat-replay   | DEFEAT | click REPLAY | until GameController.gameState == PLAYING
 defeat-home     | DEFEAT | click HOME | until scene ModeSelect5
 defeat-continue | DEFEAT | click CONTINUE | until GameController.gameState == PLAYING
+talk-song       | TALK | click SKIP | until GameController.gameState == PLAYING
+talk-result     | TALK; click SKIP; until GameController.gameState == PLAYING; hands 0; wait 3; call GameController.EndSong; until Dialog.lineIndex == 0; wait 1 | click SKIP | until scene GameResult
 story-next      | TALK; click SKIP; until GameController.gameState == PLAYING; hands 0; wait 3; call GameController.EndSong; until Dialog.lineIndex == 0; wait 1; click SKIP; until scene GameResult; wait 8 | click NEXT | until Dialog.lineIndex == 0
)";

/// Starts that several transitions share.
constexpr std::pair<std::string_view, std::string_view> Beginnings[] = {
    {"SONG", "load ModeSelect5; wait 1; play lamplight-strut; until GameController.gameState == PLAYING"},
    {"DEFEAT", "load ModeSelect5; wait 1; play lamplight-strut; until GameController.gameState == PLAYING; "
               "call HealthBar.RefillHealth -99; until GameController.gameState == GAME_OVER; wait 6"},
    {"TALK", "load ModeSelect5; wait 1; play lamplight-strut easy StoryMode; until Dialog.lineIndex == 0; wait 1"},
};

// Replaces a shared start with its full steps and keeps what follows it: "SONG; wait 1" becomes
// the steps of `SONG`, ending in "until GameController.gameState == PLAYING", and then "; wait 1".
// The word counts only at the very start of the column.
std::string Begin(std::string steps)
{
    // One pass is enough, because each meaning begins with "load" and so can't match a later
    // entry.
    for (const auto& [name, meaning] : Beginnings)
        if (steps.starts_with(name))
            steps.replace(0, name.size(), meaning);
    return steps;
}

// The commands `watch` and `watched NAME`

std::optional<FlashWatch>& Watching()
{
    // Shared by both commands and the frame hook. Empty means that nobody is watching.
    static std::optional<FlashWatch> watching;
    return watching;
}

// Runs for each presented frame once `watch` has registered it, so it must return early while no
// watch is under way.
void LookAtFrame()
{
    Display* display = Display::Current();
    if (!Watching() || !display)
        return;
    // If the display doesn't draw by itself, the frame is drawn here, before the window is read.
    if (!display->draws)
        display->DrawFrame();
    // Each call counts as one frame, so the frame numbers in the report start with 0 at the first
    // picture after `watch`.
    Watching()->Look(display->ReadWindow());
}

Outcome Watch(const Drive::Words&)
{
    // Being static, the hook is registered by the first `watch` only. A second one would pass
    // every frame to the same watcher twice, and flashes would seem to last twice as long.
    static const InFrame inFrame(Phase::Present, LookAtFrame);
    // Starts afresh: pictures, count and flashes of an earlier watch are dropped.
    Watching().emplace();
    return Done{};
}

/// Fails if there were flashes. Their pictures are saved in the folder where the program was started.
Outcome Report(const Drive::Words& words)
{
    if (!Watching() || words.empty())
        return Error{"write \"watch\" first, then \"watched NAME\""};
    // Also ends the watch, so another `watched` fails until `watch` has run again. The flashes are
    // copied, because the optional that `exchange` returns is gone after this statement.
    const std::vector<FlashWatch::Flash> found = std::exchange(Watching(), std::nullopt)->found;
    std::string told;
    for (const FlashWatch::Flash& flash : found) {
        // For `watched pause` and a flash at frame 12, the pictures are flash-pause-12-1.png
        // (before), -2.png (during) and -3.png (after).
        const std::string file = fmt::format("flash-{}-{}", words[0], flash.frame);
        told += fmt::format("{}flash at frame {} (frames: {}, area: {:.0f} % of the picture), see {}-*.png",
                            told.empty() ? "" : "\n    ", flash.frame, flash.frames, flash.share * 100, file);
        // Pointers spare copies of the pictures. If one can't be written, its error is returned at
        // once in place of the text gathered so far.
        for (const auto& [when, picture] : {std::pair("1", &flash.before), {"2", &flash.during}, {"3", &flash.after}})
            if (const Outcome written = picture->WritePng(fmt::format("{}-{}.png", file, when)); !written)
                return written;
    }
    return found.empty() ? Outcome(Done{}) : Error{told};
}

// The command `flashes`

void Take(const Drive::Words& way, Drive::Words& lines)
{
    // Turns steps separated by semicolons into script lines. Empty steps are left out, so a
    // transition may have an empty last column.
    const auto say = [&lines](std::string_view steps) {
        for (const std::string& step : Parts(steps, ";"))
            if (!step.empty())
                lines.push_back(step);
    };
    // Every transition begins with the same settings and seed, whichever ran before. `hands off`
    // ends the playing that an earlier one may have begun with `hands 0`.
    say("hands off; config ISLOGINBE 0; config IS_REWARD_ACHIEVEMENT_ENABLED 0; config GACHA_SYSTEM_ENABLE 0; seed 7");
    // Closes the screen that was open there last.
    say("load ModeSelect5; wait 0.5; call ModeSelectController.OnCloseSubScreen");
    // Comes before `watch`, so flashes on the way to the start aren't reported. Only this column
    // may use the shared beginnings.
    say(Begin(way[1]));
    // The start gets a second to settle. Watching must begin before the transition does, since a
    // flash is only found by comparison with a picture before it.
    say("wait 1; watch");
    say(way[2]);
    say(way[3]);
    // The last second is still watched, which matters most where no line waits for the end.
    say("wait 1; watched " + way[0]);
}

Outcome WalkFromScreenToScreen(const Drive::Words& words)
{
    static bool isUnderWay = false;
    // The flag flips with each call: one call inserts the lines, the next only clears it, so that
    // the command doesn't insert them again after they have run.
    if (std::exchange(isUnderWay, !isUnderWay))
        return Done{};
    Drive::Words lines;
    for (const std::string& line : Lines(Ways)) {
        // The mark is cut off by using the bool as an offset, 1 or 0, so "+won" gives the name
        // "won". Without an argument only marked lines are taken. Otherwise the mark is ignored
        // and the name is searched: `talk` takes talk-song and talk-result, but not story-next,
        // although that begins with `TALK`.
        const bool isShort = line.starts_with('+');
        const Drive::Words way = Columns(line.substr(isShort), 4);
        if (words.empty() ? isShort : words[0] == "all" || way[0].find(words[0]) != std::string::npos)
            Take(way, lines);
    }
    // The lines run later, so success here only means that something was chosen. Flashes are
    // reported by each `watched`.
    Drive::InsertLines(lines);
    return lines.empty() ? Outcome(Error{"no transition has this name"}) : Done{};
}

// `flashes` is useless without the other two, as its lines call them.
const bool hasCommands = Drive::AddCommand("watch", Watch) && Drive::AddCommand("watched", Report) &&
                         Drive::AddCommand("flashes", WalkFromScreenToScreen);

} // namespace

} // namespace rvx
