// For drive scripts: `shapes` opens screens and changes the shape of the window, both while they are open and while
// they are closed. It compares each screen with the same one, newly opened in that shape. `shapes all` takes every
// screen, `shapes guns` those with "guns" in their name. `shapes once` opens every screen in one shape only, and checks
// that keys lead to all buttons.
#include "game/debug/Table.h"
#include "game/debug/shapes/Places.h"

#include <fmt/format.h>
#include <string_view>
#include <utility>

namespace rvx {

using namespace engine;

namespace {

/// The columns: name, scene, lines that open the screen, lines that close it, and lines that it needs to follow a new
/// shape of the window. A screen without lines that close it is only checked while it stays open. The tests visit those
/// with `+`.
constexpr std::string_view Screens = R"(
+home            | Home           |
 settings        | Home           | click Options | key Escape
+song-test       | Home           | click Options; wait 0.5; call ScrollView.SetVerticalPosition 0.85; wait 0.2; click Measure the delay with a song; wait 0.3; call ScrollView.SetVerticalPosition 1; wait 2 | key Escape; wait 0.5; key Escape
 click-test      | Home           | click Options; wait 0.5; call ScrollView.SetVerticalPosition 0.85; wait 0.2; click Measure the delay with clicks; wait 0.3; call ScrollView.SetVerticalPosition 1 | key Escape; wait 0.5; key Escape
+tap-area        | Home           | click Options; wait 0.5; call SettingScreen.OnShowCustomTapAreaPositionScreen | click OK; wait 0.5; key Escape
 languages       | Home           | call LanguageSettingPopupSmall.ShowListLanguages | call LanguageSettingPopupSmall.HideListLanguages
 player-name     | Home           | call PlayerNameButtonController.OnPlayerNameEdittingButtonClicked | key Escape
 player-picture  | Home           | call PlayerNameButtonController.OpenSelectPlayerAvatarPopup | key Escape
 support         | Home           | config IS_CALL_API_REQUEST 1; load Home; wait 1; click Write; config IS_CALL_API_REQUEST 0 | key Escape
 feedback        | Home           | config IS_CALL_API_REQUEST 1; load Home; wait 1; click Write; wait 0.7; click Tell; config IS_CALL_API_REQUEST 0 | key Escape; wait 0.5; key Escape
 exit            | Home           | call ExitGamePopup.Show | key Escape
 calendar        | Home           | config ISLOGINBE 1; load Home; wait 1.5
+modes           | ModeSelect5    |
 weeks           | ModeSelect5    | call ModeSelectController.OnClickStoryMode; wait 1.5 | key Escape
 achievements    | ModeSelect5    | config IS_REWARD_ACHIEVEMENT_ENABLED 1; click ACHIEVEMENTS | key Escape
 challenges      | ModeSelect5    | call ModeSelectController.OnChallengeMenuClicked | key Escape
 challenge       | ModeSelect5    | call ModeSelectController.OnChallengeMenuClicked; wait 0.7; click Copper Carnival | key Escape; wait 0.5; key Escape
 lanterns        | ModeSelect5    | call GachaController.OnClickGachaButton | key Escape
 songs           | ModeSelect5    | call ModeSelectController.OnClickFreePlay | key Escape
+folded-player   | ModeSelect5    | call ModeSelectController.OnClickFreePlay; wait 0.7; click Preview; wait 0.7; call MusicPlayerScreen.OnClickButtonHide | key Escape
 song-search     | ModeSelect5    | call ModeSelectController.OnClickFreePlay; wait 0.7; call FreePlayTabHeaderControllerNew.OpenSearchContainer | key Escape
 boosts          | ModeSelect5    | call ModeSelectController.OnClickFreePlay; wait 0.7; click Health | key Escape; wait 0.5; key Escape
 song-options    | ModeSelect5    | call ModeSelectController.OnClickFreePlay; wait 0.7; click Options | key Escape; wait 0.5; key Escape
 songs-landscape | ModeSelect5    | call ModeSelectController.OnClickFreePlayLandscape | key Escape
 songs-two       | ModeSelect5    | call ModeSelectController.OnClickFreePlayTwoJivler | key Escape
+guns            | ModeSelect5    | call ModeSelectController.OnClickFreePlayShottingGame; wait 0.7; click Guns | key Escape; wait 0.7; key Escape
+dressing-room   | ModeSelect5    | call ModeSelectController.OpenSubScreen character | key Escape
 looks-notes     | ModeSelect5    | call ModeSelectController.OpenSubScreen character; wait 0.7; call SelectCharacterViewUI.OpenListNotes | key Escape
 looks-bars      | ModeSelect5    | call ModeSelectController.OpenSubScreen character; wait 0.7; call SelectCharacterViewUI.OpenListHealthBars | key Escape
 looks-stages    | ModeSelect5    | call ModeSelectController.OpenSubScreen character; wait 0.7; call SelectCharacterViewUI.OpenListMaps | key Escape
 workshop        | CharacterMaker |
 workshop-parts  | CharacterMaker | click Make | click Home
+workshop-stage  | CharacterMaker | click Mix; wait 1.5 | click Home
 singers         | SelectCharacter |
 battle          | MusicBattle    |
 own-music       | OwnMusic       |
 room            | Room           |
 loops           | ModeSelect5    | call ModeSelectController.OnClickFreePlay; wait 0.5; play soundcheck; until MusicLoopGameController.gameState == 1 20; wait 1; click Juno; wait 1 | | wait 3
 talk            | ModeSelect5    | play lamplight-strut easy StoryMode; until Dialog.lineIndex == 0 20; wait 3
 kitchen         | GameFood       | wait 3; click SKIP; wait 1
 loops-lying     | ModeSelect5    | call ModeSelectController.OnClickFreePlay; wait 0.5; play soundcheck normal FreePlayLandscape; until MusicLoopGameController.gameState == 1 20; wait 1; click Juno; wait 1
+singer-test     | ModeSelect5    | play umbrella-boogie normal CharacterTest; until GameController.gameState == PAUSE_TUTORIAL 40; wait 1
 pause           | ModeSelect5    | play lamplight-strut normal FreePlay; until MusicController.currentBeat == 10 60; key Escape
 pause-settings  | ModeSelect5    | play lamplight-strut normal FreePlay; until MusicController.currentBeat == 10 60; key Escape; wait 1; click SETTINGS
 pause-up        | ModeSelect5    | play lamplight-strut normal FreePlayNoteUp; until MusicController.currentBeat == 10 60; key Escape
 pause-two       | ModeSelect5    | play lamplight-strut normal TwoJivler; until MusicController.currentBeat == 10 60; key Escape
 pause-guns      | ModeSelect5    | play lamplight-strut normal FreePlayShottingGame; until MusicController.currentBeat == 10 60; key Escape
 pause-lying     | ModeSelect5    | play lamplight-strut normal FreePlayLandscape; until MusicController.currentBeat == 10 60; key Escape
 won-two         | ModeSelect5    | play lamplight-strut normal TwoJivler; until GameController.gameState == PLAYING 60; wait 2; call GameController.SeekToTime 100; until scene TwoJivlerGameResult 60; wait 6
 won-challenge   | ModeSelect5    | config GACHA_SYSTEM_ENABLE 0; call ModeSelectController.OnChallengeMenuClicked; wait 0.7; click Copper Carnival; wait 0.5; click PLAY; until GameController.gameState == PLAYING 60; hands 0; until scene ChallengeGameResult 200; hands off; wait 6
 result          | ModeSelect5    | play lamplight-strut; until GameController.gameState == PLAYING 60; hands 0; wait 12; call GameController.EndSong; until scene GameResult 60; wait 5; play lamplight-strut; until GameController.gameState == PLAYING 60; hands 0; wait 12; call GameController.EndSong; until scene GameResult 60; wait 8
)";

// One row of `Screens`, taken apart into lines for a script. The first elements of `open` and
// `close` are read without asking whether there are any, so Parts has to give at least one part
// even for an empty column.
struct Entry {
    std::string name, scene;
    Drive::Words open, close, follow;
    // Set for rows that begin with `+`. A bare `shapes` takes only these, while the forms with a
    // word ignore the flag.
    bool isShort;

    explicit Entry(std::string_view line) : isShort(line.starts_with('+'))
    {
        // The flag counts as a number here: 1 skips the `+`, 0 skips nothing. Many rows end after
        // two or three columns, but all five are read below, so the 5 has to fill up the rest with
        // empty ones.
        const Drive::Words columns = Columns(line.substr(isShort), 5);
        name = columns[0];
        scene = columns[1];
        open = Parts(columns[2], ";");
        close = Parts(columns[3], ";");
        follow = Parts(columns[4], ";");
    }
    // An empty fourth column leaves one empty part. The row `loops` has to write this empty column
    // out, because its `wait 3` belongs into the fifth.
    bool CanClose() const { return !close.front().empty(); }
};

// The commands `places` and `alike`

std::map<std::string, Places, std::less<>>& Seen()
{
    // Made at first use and kept between commands, so that a later line of a script finds what an
    // earlier one has recorded. `places` fills it, `alike` reads it and `shapes` empties it.
    static std::map<std::string, Places, std::less<>> seen;
    return seen;
}

Outcome LookAround(const Drive::Words& words)
{
    if (words.empty())
        return Error{"write it as: places NAME"};
    // A new name gets an empty record here. A known name keeps its record and the look widens the
    // ranges in it, so repeated calls with one name describe a whole movement.
    Seen()[words[0]].Look();
    return Done{};
}

Outcome Compare(const Drive::Words& words)
{
    constexpr size_t Shown = 12;
    // Both names must be known before `[]` is used below. It would add an empty record for a
    // misspelt name, and everything in the other record would then count as a difference.
    if (words.size() < 2 || !Seen().contains(words[0]) || !Seen().contains(words[1]))
        return Error{"write it as: alike NAME NAME, after \"places\" with both names"};
    const Drive::Words differences = Seen()[words[0]].DifferencesTo(Seen()[words[1]]);
    if (differences.empty())
        return Done{};
    std::string told;
    for (size_t i = 0; i < std::min(Shown, differences.size()); ++i)
        told += (i ? "\n    " : "") + differences[i];
    // With 15 differences, the loop above writes 12 and this adds "and 3 more". Up to 12 are told
    // in full.
    return Error{differences.size() > Shown ? fmt::format("{}\n    and {} more", told, differences.size() - Shown)
                                            : told};
}

// The command `shapes`

class Walk {
public:
    /// Adds the lines that check a screen when the window changes from the shape `before` to the shape `after`.
    void Visit(const Entry& screen, std::string_view before, std::string_view after)
    {
        // Only the width of the new shape goes into the name: `guns` with "1280 720" becomes
        // `guns-1280`. So the shapes passed as `after` for one screen need different widths, or
        // their recordings would run together under one name.
        const std::string name = fmt::format("{}-{}", screen.name, Parts(after, " ").front());
        Resize(before);
        Load(screen);
        Open(screen);
        Resize(after);
        // These steps run only for the screen that stays open through the change. `loops` waits 3
        // s longer here, for example.
        Do(screen.follow);
        LookAs(name + "-kept-open");
        if (screen.CanClose()) {
            // The screen is still open at this point. It goes back to the old shape and is closed
            // there, so that the next change of shape happens while it is closed.
            Resize(before);
            Do(screen.close);
            Resize(after);
            Open(screen);
            LookAs(name + "-reopened");
        }
        // Starts the scene anew in the final shape, so this screen has never seen the old one. The
        // other recordings are measured against it.
        Load(screen);
        Open(screen);
        Resize(after); // the shape is the same, but this waits as long as above
        // Has to run while the screen is open, because it checks only what is there at that
        // moment.
        lines.emplace_back("reach");
        LookAs(name + "-fresh");
        // Comes after both recordings, because `alike` refuses names without a record. The fresh
        // screen is named second, so "exists only in the second" in a message means that the
        // screen kept open lacks the element.
        lines.push_back(fmt::format("alike {0}-kept-open {0}-fresh", name));
        if (screen.CanClose())
            lines.push_back(fmt::format("alike {0}-reopened {0}-fresh", name));
    }

    // Sends no `size`, so the screen is checked in the shape that the window has at that time.
    // Nothing is recorded or compared.
    void VisitOnce(const Entry& screen)
    {
        Load(screen);
        Open(screen);
        lines.emplace_back("reach");
    }

    // The script so far. Walk only collects lines and runs none of them, so the state of the game
    // can't be asked while they are added.
    Drive::Words lines;

private:
    void Open(const Entry& screen)
    {
        if (!screen.open.front().empty()) // else the scene itself is the screen, which may change while one waits
            Do(screen.open);
    }
    // Ends each group of steps with a pause, even if the group is empty, so that the screen can
    // settle before the next group or recording.
    void Do(const Drive::Words& steps)
    {
        lines.insert(lines.end(), steps.begin(), steps.end());
        lines.emplace_back("wait 0.8");
    }
    void Resize(std::string_view size) { Do({fmt::format("size {}", size)}); }
    // The settings and the seed come before the scene is loaded. They are set again for each load,
    // so that the screens to be compared begin with the same random numbers.
    void Load(const Entry& screen)
    {
        // Gifts would cover the screens.
        Do({"config ISLOGINBE 0", "config IS_REWARD_ACHIEVEMENT_ENABLED 0", "seed 7"});
        if (screen.scene == "ModeSelect5") // it opens the screen that was open there last
            Do({"load ModeSelect5", "wait 0.5", "call ModeSelectController.OnCloseSubScreen"});
        // For ModeSelect5 this is the second load. The first one served only to close the screen
        // that was open there, and this one starts without it.
        Do({"load " + screen.scene, "wait 0.5"});
    }
    /// Records the places several times, because some elements move.
    void LookAs(const std::string& name)
    {
        // Six looks 0.23 s apart span 5 * 0.23 = 1.15 s. They share one name, so they widen the
        // same ranges. Fewer looks would see less of each movement.
        for (int i = 0; i < 6; ++i)
            lines.insert(lines.end(), {"places " + name, "wait 0.23"});
    }
};

Outcome WalkThroughShapes(const Drive::Words& words)
{
    static bool isUnderWay = false;
    // Flips the flag and tests its old value. The first call finds false and builds the script.
    // The next finds true, drops the records and is done. If they stayed, a later `shapes` would
    // widen old ranges under the same names and could miss differences.
    if (std::exchange(isUnderWay, !isUnderWay)) {
        Seen().clear();
        return Done{};
    }
    Walk walk;
    for (const std::string& line : Lines(Screens)) {
        const Entry screen(line);
        if (!words.empty() && words[0] == "once") {
            walk.VisitOnce(screen);
            continue;
        }
        // Without a word, only rows with `+` pass. Otherwise any part of a name will do: `guns`
        // takes both `guns` and `pause-guns`. The word `once` never gets here.
        if (words.empty() ? !screen.isShort : words[0] != "all" && screen.name.find(words[0]) == std::string::npos)
            continue;
        walk.Visit(screen, "540 960", "1280 720");
        // A bare `shapes` makes do with the one change above. With a word, each screen goes
        // through four changes, to the widths 1280, 540, 720 and 1920.
        if (!words.empty()) {
            walk.Visit(screen, "1280 720", "540 1100");
            walk.Visit(screen, "480 1080", "720 960");
            walk.Visit(screen, "720 960", "1920 800");
        }
    }
    Drive::InsertLines(walk.lines);
    return walk.lines.empty() ? Outcome(Error{"no screen has this name"}) : Done{};
}

// Adds the commands while the program's static variables are set up. Because of `&&`, each is
// added only if AddCommand returned true for the one before.
const bool hasCommands = Drive::AddCommand("places", LookAround) && Drive::AddCommand("alike", Compare) &&
                         Drive::AddCommand("shapes", WalkThroughShapes);

} // namespace

} // namespace rvx
