/*
 * Checks matches of two players on one screen: how points are counted, which notes each side gets,
 * and whose touch counts where. The first tests work on the score classes alone. The others start
 * a match with a text of notes for the lower and the upper player, send planned touches or keys
 * frame by frame, and compare both players' figures. The lower player is the first one in the
 * match's result. Window size, banner height and input are shared by the tests, so a test that
 * changes them puts them back.
 */
#include "engine/physics/BoxCollider2D.h"
#include "engine/ui/Label.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/StoryWeeks.h"
#include "game/levels/Weeks.h"
#include "game/modes/twoplayers/TwoJivlerGameController.h"
#include "game/modes/twoplayers/TwoPlayerMatchResult.h"
#include "game/play/judging/Feedback.h"
#include "game/ui/layout/BannerArea.h"
#include "tests/game/ads/OfferAds.h"
#include "tests/game/play/Fingers.h"
#include "tests/game/play/SongPlay.h"

#include <fmt/format.h>

using namespace engine;
using namespace rvx;
using namespace ::test;

// Makes a score counter without a match. The ratio scales the points, and 1 leaves them as they
// are.
static std::shared_ptr<PlayerScoreCounter> Counter(double ratio = 1, int pieces = 120, int notes = 100)
{
    return std::make_shared<PlayerScoreCounter>("Player 1", "P1", pieces, notes, nullptr, ratio);
}

TEST(TwoPlayerScore, HitsCountByJudgementComboAndRatio)
{
    struct Case {
        float ratio;
        std::string_view hits; ///< first letters of the judgements; - is a miss
        int score, combo, hitCount;
    };
    // In the first row, two perfect hits give 4 and 5, the good one 2, and after the miss a
    // perfect one starts again at 4: 15 in all. Only perfect hits grow with the combo. In the last
    // row, five hits of 1 make 5 * 0.6 = 3, while rounding each to 1 would give 5.
    const Case cases[] = {
        {1, "PPG-P", 15, 1, 3},   {1, "PPPPPPP", 4 + 5 + 6 + 7 + 8 * 3, 7, 7}, // the combo counts up to five
        {1, "B", 1, 1, 1},        {1.25f, "G", 2, 1, 1},                       // halves are rounded to the even number
        {1.5f, "C", 2, 1, 1},     {0.5f, "C", 0, 1, 1},
        {0.6f, "BBBBB", 3, 5, 5}, // the sum is rounded, not each hit
    };
    for (const Case& c : cases) {
        const auto player = Counter(c.ratio);
        // The place of a letter in "PGCB" is the number of its judgement, so the string must keep
        // the order of TouchedState.
        for (char hit : c.hits)
            hit == '-' ? player->AddMiss() : player->AddHit(1, TouchedState(std::string_view("PGCB").find(hit)));
        EXPECT_EQ(player->Score(), c.score) << c.hits;
        EXPECT_EQ(player->Combo(), c.combo) << c.hits;
        EXPECT_EQ(player->HitCount(), c.hitCount) << c.hits;
    }
    // Without any notes the percentage must be 0 rather than a division by zero.
    EXPECT_EQ(Counter(1, 0, 0)->GetHitPercent(), 0);
    EXPECT_EQ(Counter()->Text(),
              fmt::format("miss: 0, hit: 0, perfect: 0, total notes: 120, note score: {}", 200 / 120.f));
}

TEST(TwoPlayerScore, MoreWinsAndTheSameIsADraw)
{
    using enum TwoPlayerMatchOutcome;
    // A cool hit is worth one point at the ratio 1, so the numbers of hits are also the scores.
    for (auto [first, second, outcome] :
         {std::tuple{0, 0, Draw}, {1, 1, Draw}, {1, 0, FirstPlayerWin}, {1, 2, SecondPlayerWin}}) {
        TwoPlayerMatchResult match(Counter(), Counter());
        for (int i = 0; i < first; ++i)
            match.FirstPlayerHit(1, TouchedState::COOL);
        for (int i = 0; i < second; ++i)
            match.SecondPlayerHit(1, TouchedState::COOL);
        // Points alone don't change the result; it has to be decided first.
        EXPECT_EQ(match.Result(), Draw) << "must be a draw before it is decided";
        EXPECT_EQ(match.DecideResult(), outcome) << first << ":" << second;
        EXPECT_EQ(match.Result(), outcome);
    }
}

class TwoPlayers : public SongPlay {
protected:
    ~TwoPlayers() override { Input::Get().ReleaseAll(0); }

    // Starts a match and returns it while the song is running, so that Fingers can be planned at
    // once. Both texts use the same form as in UseNotes: milliseconds, lane, length.
    Ref<TwoJivlerGameController> StartMatch(const std::string& lower, const std::string& upper,
                                            Difficulty difficulty = Difficulty::hard)
    {
        UseNotes(lower, 120, upper);
        ComingPlay::ins->isSelectPlayer1 = true; // player 1 sits below and plays the player's part
        SongPlay::Start("click", difficulty, GameMode::TwoJivler);
        match = play.As<TwoJivlerGameController>();
        EXPECT_TRUE(Until([this] { return play->GetSongPosition() > 0.1f; }, 5));
        return match;
    }
    // Writes a chord, short notes in several lanes at one time: Row({0, 1}, 2000) gives
    // [2000,0,0],[2000,1,0].
    static std::string Row(std::initializer_list<int> lanes, int time)
    {
        std::string notes;
        for (int lane : lanes)
            notes += fmt::format("{}[{},{},0]", notes.empty() ? "" : ",", time, lane);
        return notes;
    }
    static std::string Figures(const IPlayerScoreCounter& player)
    {
        return fmt::format("{} points, {}/{}/{}/{}, {} missed", player.Score(), player.PerfectCount(),
                           player.GoodCount(), player.CoolCount(), player.BadCount(), player.MissCount());
    }
    // The first player, who sits below, stands before the colon.
    std::string Figures() const
    {
        return Figures(*match->matchResult->FirstPlayer()) + " : " + Figures(*match->matchResult->SecondPlayer());
    }
    // Fingers get the end of the coming frame, so that touches within it are sent before it runs.
    // The song must be playing, or the loop wouldn't end.
    void PlayWith(Fingers& fingers, double until, double step = 1 / 60.0)
    {
        while (play->GetSongPosition() < until) {
            fingers.MoveUntil(Time::RealNow() + step);
            Frames(1, step);
        }
    }

    Ref<TwoJivlerGameController> match;
};

TEST_F(TwoPlayers, BothReadTheirKeysAlsoBehindTheFirstWeek)
{
    Weeks::ins->BuildWeekRelationships();
    const std::vector<WeekInfo> story = StoryWeeks();
    ASSERT_FALSE(story.empty());
    // The letters must be shown even to someone who has finished the first week.
    Weeks::ins->SetWeekCompleteStatus(GameMode::StoryMode, story.front().week, 1);
    StartMatch("[9000,1,0]", "[9000,1,0]");
    for (const bool isUpper : {false, true}) {
        const Ref<Object> letters = match->GetPerfectArea(isUpper)->Find("KeyLetters(Clone)");
        ASSERT_TRUE(letters);
        // The lower player's keys begin with A, the upper one's with H.
        EXPECT_EQ(letters->Child(0)->Get<Label>()->Text(), isUpper ? "H" : "A");
    }
}

TEST_F(TwoPlayers, TargetsStandAboveABannerAndBothPlayersNotesHaveTheSameWay)
{
    OfferAds(false);
    const Ref<LocalAds> network = FindFirst<LocalAds>();
    network->bannerStrip = Resources::Template("ads/Banner");
    network->SwitchOn("banner");
    const AdsManager& ads = *AdsManager::ins;
    ASSERT_TRUE(Until([&ads] { return ads.IsBannerDisplayed(); }, 3));
    StartMatch("[9000,1,0]", "[9000,1,0]");
    const float lowerTarget = match->tTapArea->transform.Position().y, half = GameConfig::DEFAULT_BOX_SIZE / 2;
    // The height over the width, times the aspect, is the banner's share of the window's height.
    // The view is two camera sizes high, from -1 to 1. A share of 0.09 gives 0.18, so the banner
    // ends at -0.82 camera sizes.
    const float banner = 2 * BannerArea::heightDevideWidth * match->mainCamera->Aspect();
    EXPECT_GE(lowerTarget - half, (banner - 1) * match->mainCamera->size - 0.01f);
    // The upper targets mirror the lower ones, so the notes of both have the same way to go.
    EXPECT_FLOAT_EQ(match->tTapArea2->transform.Position().y, -lowerTarget);

    Screen::Fit(960, 540); // the players sit side by side, and the banner is below both
    Play(1);
    constexpr float HalfShape = 0.6f; // half the height of a drawn target
    for (const Ref<Object>& targets : {match->tTapArea, match->tTapArea2}) {
        // Measured on the screen this time, from the lower edge of the drawn targets, as both rows
        // now stand above the banner.
        const Vec3 lowest = targets->transform.Position() - Vec3{0, HalfShape, 0};
        EXPECT_GE(match->mainCamera->WorldToScreen(lowest).y, AdsManager::ins->GetBannerHeight() - 0.1f);
    }
    // Window, ads and banner height would otherwise reach into later tests.
    Screen::Fit(540, 960);
    EndAds();
    BannerArea::heightDevideWidth = 0;
}

TEST_F(TwoPlayers, ASideWithFewerNotesEarnsMoreForEach)
{
    struct Case {
        int player, opponent;
        double playerRatio, opponentRatio;
        int flawless;
    };
    // A flawless part earns 4 + 5 + 6 + 7 and then 8 a note: 470 for 60 notes and 310 for 40.
    // Times about 0.795 and 1.205, both come to 374. When one side has no notes, nobody can earn
    // points, and without any notes the ratios stay at 1.
    for (const Case& c : {Case{60, 40, 0.80, 1.21, 374}, {1, 300, 2, 0, 8}, {5, 0, 0, 2, 0}, {0, 0, 1, 1, 0}}) {
        std::vector<BoxRef> notes;
        for (int i = 0; i < c.player + c.opponent; ++i) {
            notes.push_back(std::make_shared<BoxBaseData>());
            notes.back()->mustHitSection = i < c.player;
            notes.back()->length = i < c.player ? 1 : 0; // long notes earn no more than others
        }
        const LevelNoteCountStats stats(notes);
        EXPECT_NEAR(stats.playerScoreRatio, c.playerRatio, 0.006);
        EXPECT_NEAR(stats.opponentScoreRatio, c.opponentRatio, 0.006);
        // Plays each side without a mistake; both must reach the same score.
        for (auto [count, ratio] :
             {std::pair{c.player, stats.playerScoreRatio}, {c.opponent, stats.opponentScoreRatio}}) {
            const auto player = Counter(ratio);
            for (int i = 0; i < count; ++i)
                player->AddHit(1, TouchedState::PERFECT);
            EXPECT_EQ(player->Score(), c.flawless) << count << " notes";
        }
    }
}

TEST_F(TwoPlayers, NeitherSideGetsNotesThatNobodyCouldPlay)
{
    // Two notes at almost the same time, a short note inside a long one, and a chord for four fingers
    const std::string notes = "[1000,0,0],[1005,0,0],[1500,1,1000],[2000,1,0]," + Row({0, 1, 2, 3}, 3500);
    // Eight notes are written for each side, and on this difficulty four may remain.
    StartMatch(notes, notes, Difficulty::normal);
    for (const auto& player : {match->matchResult->FirstPlayer(), match->matchResult->SecondPlayer()})
        EXPECT_EQ(player->NoteCount(), 4);
    // Plays past the last chord without a touch. Exactly the remaining four are missed, so notes
    // that were left out cost nothing.
    Play(5);
    EXPECT_EQ(Figures(), "0 points, 0/0/0/0, 4 missed : 0 points, 0/0/0/0, 4 missed");
}

/// Plays all songs of the game from the first note to the last, in three difficulties. The songs are divided between
/// three tests.
class FlawlessPlayers : public TwoPlayers, public testing::WithParamInterface<size_t> {};

TEST_P(FlawlessPlayers, DrawInEverySong)
{
    std::vector<SongRef> songs = SongCatalog::ins->listSong;
    // The click track and the tutorial are no songs for a match.
    std::erase_if(songs, [](const SongRef& song) { return song->id == "click" || song->id == Song::TutorialId; });
    EXPECT_GT(songs.size(), 8u);
    // The parameter is the first song, and every third follows, so the three tests share the list
    // without overlap. The difficulty changes with each step: test 1 plays song 1 hard, song 4
    // normal and song 7 easy.
    for (size_t i = GetParam(); i < songs.size(); i += 3) {
        const Difficulty difficulty = std::array{Difficulty::hard, Difficulty::normal, Difficulty::easy}[i / 3 % 3];
        SCOPED_TRACE(songs[i]->id);
        match = SongPlay::Start(songs[i]->id.c_str(), difficulty, GameMode::TwoJivler).As<TwoJivlerGameController>();
        // Returns false even after a hit, so that the search goes on and visits all notes of the
        // frame, including those of a chord.
        auto hitInTime = [this](BoxBase& note) {
            if (match->isTriggerPerfect(&note))
                note.touchedBox();
            return false;
        };
        // Ends when the match is no longer playing; the result scene follows after that.
        ASSERT_TRUE(Until([&] { return AnyNote(*match, hitInTime) || !match->isPlaying(); }, 200, 1 / 30.0));
        ASSERT_TRUE(Until([] { return World::Get().ActiveScene() == "TwoJivlerGameResult"; }, 30));
        // The match scene is gone by now, so its result is read from where the result scene gets
        // it.
        const TwoPlayerMatchResult& result = *DataTransaction::Instance().twoJivlerGamePlay;
        for (const auto& player : {result.FirstPlayer(), result.SecondPlayer()}) {
            EXPECT_EQ(player->PerfectCount(), player->NoteCount());
            EXPECT_EQ(player->MissCount(), 0);
            // Keeps a draw at next to no points from passing.
            EXPECT_GT(player->Score(), 100);
        }
        EXPECT_EQ(result.FirstPlayer()->Score(), result.SecondPlayer()->Score());
        EXPECT_EQ(result.Result(), TwoPlayerMatchOutcome::Draw);
    }
}
INSTANTIATE_TEST_SUITE_P(, FlawlessPlayers, testing::Values(0, 1, 2));

TEST_F(TwoPlayers, EightFingersAtOnceHitEightNotes)
{
    // The default difficulty, hard, keeps chords of four, which normal would thin out.
    StartMatch(Row({0, 1, 2, 3}, 2000), Row({0, 1, 2, 3}, 2000));
    Fingers fingers(*play);
    for (int lane = 0; lane < 4; ++lane)
        for (float height : {-1.5f, 4.5f}) // anywhere in the half of a player
            fingers.Press(lane, 2, 0.1f, height);
    PlayWith(fingers, 3);
    // Four perfect hits in a row are worth 4 + 5 + 6 + 7 = 22, also when they fall into one frame.
    EXPECT_EQ(Figures(), "22 points, 4/0/0/0, 0 missed : 22 points, 4/0/0/0, 0 missed");
}

TEST_F(TwoPlayers, NotesGoBeforeTheThingsOfTheStage)
{
    StartMatch(Row({1}, 2000), Row({1}, 2000));
    const Ref<BoxCollider2D> thing = CreateObject("Thing")->Add<BoxCollider2D>();
    // Large enough to lie under every touch of the test.
    thing->size = {99, 99};
    for (const bool isTime : {false, true}) {
        // At 0.5 s the note is far away and the thing takes the touch. At 1.97 s the note is
        // almost due and goes first, in both halves.
        ASSERT_TRUE(Until([&] { return play->GetSongPosition() > (isTime ? 1.97f : 0.5f); }, 5));
        for (float height : {-3.f, 3.f})
            EXPECT_EQ(play->IsTouchBlocked({thing}, {play->GetPressPoint(1, false).x, height}), !isTime) << height;
    }
}

TEST_F(TwoPlayers, FingersAndNotesBelongToTheirHalf)
{
    StartMatch(Row({0}, 2000), Row({3}, 4000));
    Fingers fingers(*play);
    fingers.Press(0, 2, 0.1f, 2); // the upper player presses what the lower one should
    fingers.Press(3, 4, 0.1f, 0); // the middle belongs to the upper player
    PlayWith(fingers, 6);
    // The lower player's note passes untouched and is missed. The upper player gets a miss for the
    // press at 2 s, which met no note of theirs, and 4 points for the perfect hit at 4 s.
    EXPECT_EQ(Figures(), "0 points, 0/0/0/0, 1 missed : 4 points, 1/0/0/0, 1 missed");
}

TEST_F(TwoPlayers, TheWindowMayLieDownAndStandUpInTheMatch)
{
    struct Note {
        double time;
        int lane;
        double length;
    };
    constexpr Note Notes[] = {{2, 0, 0.05}, {3, 1, 2}, {6, 2, 0.05}, {8, 3, 0.05}};
    const std::string notes = "[2000,0,0],[3000,1,2000],[6000,2,0],[8000,3,0]";
    Input::Get().InjectKey('z', true); // on a touch screen, the players would sit face to face in any window
    StartMatch(notes, notes);
    // The window turns wide between two notes, narrow in the middle of the long one, which lasts
    // from 3 to 5 s, and wide again 0.1 s before the note at 6 s.
    const std::pair<double, Vec2> shapes[] = {{2.5, {1707, 960}}, {4, {540, 960}}, {5.9, {1366, 768}}};
    const double start = Time::RealNow() - play->GetSongPosition();
    // Presses or releases the key of this lane for both players, with the planned time.
    auto press = [&](const Note& note, bool isDown, double time) {
        for (const std::string_view keys : {"ASDF", "HJKL"})
            Input::Get().InjectKey(Input::KeyFromName(keys.substr(size_t(note.lane), 1)), isDown, start + time);
    };
    // Each round covers the times after before and up to now, the end of the coming frame. As the
    // rounds join without a gap, each change of the window and each key falls into exactly one.
    for (double before = 0, now = 0; now < 9; before = now) {
        now = Time::RealNow() - start + 1 / 60.0;
        for (const auto& [time, size] : shapes)
            if (time > before && time <= now)
                Screen::Fit(int(size.x), int(size.y));
        // End 0 is the press and the note's length the release, so the key of the long note goes
        // down at 3 s and up at 5 s.
        for (const Note& note : Notes)
            for (const double end : {0.0, note.length})
                if (note.time + end > before && note.time + end <= now)
                    press(note, end == 0, note.time + end);
        Input::Get().Update(Screen::Height(), 1);
        Frames(1);
    }
    // No turn of the window may cost a hit or break the long note.
    EXPECT_EQ(Figures(), "22 points, 4/0/0/0, 0 missed : 22 points, 4/0/0/0, 0 missed");
    const Vec3 left = match->tTapArea->transform.Position(), right = match->tTapArea2->transform.Position();
    // In a wide window the targets are level, and neither side reaches across the middle at x = 0.
    EXPECT_EQ(left.y, right.y);
    EXPECT_LT(left.x + 2.8f, 0);
    EXPECT_GT(right.x - 2.8f, 0);
    Screen::Fit(540, 960);
}

TEST_F(TwoPlayers, OnlyTheFirstPlayersMissesCostTheSealOfATurn)
{
    StartMatch("[2000,1,0]", "[1000,1,0]");
    // Puts both counts into one number: 1 means that only the second player has missed, 11 that
    // both have. A first miss by the first player would give 10 and fail the wait for 1.
    auto misses = [this] {
        return match->matchResult->FirstPlayer()->MissCount() * 10 + match->matchResult->SecondPlayer()->MissCount();
    };
    ASSERT_TRUE(Until([&] { return misses() == 1; }, 10));
    EXPECT_TRUE(match->feedback.isComboInTurnAlive);
    ASSERT_TRUE(Until([&] { return misses() == 11; }, 10));
    EXPECT_FALSE(match->feedback.isComboInTurnAlive);
}

TEST_F(TwoPlayers, ResultsDontDependOnTheFrameRate)
{
    std::string lower, upper;
    // Groups of four notes go to the lower and the upper player in turn, one every 250 ms. Every
    // fifth is long: i = 5 gives the upper player [3250,3,200].
    for (int i = 0; i < 40; ++i)
        (i % 8 < 4 ? lower : upper) += fmt::format("{}[{},{},{}]", (i % 8 < 4 ? lower : upper).empty() ? "" : ",",
                                                   2000 + 250 * i, i * 3 % 4, i % 5 == 0 ? 200 : 0);
    std::string first;
    for (int rate : {30, 60, 144}) {
        StartMatch(lower, upper);
        Fingers fingers(*play);
        // Every seventh note is left out, and the others are pressed up to 0.066 s early or late,
        // so that the judgements differ.
        for (int i = 0; i < 40; ++i)
            if (i % 7 != 0)
                fingers.Press(i * 3 % 4, 2 + 0.25f * float(i) + 0.011f * float(i % 13 - 6), i % 5 ? 0.05f : 0.2f,
                              i % 8 < 4 ? -3.f : 3.f);
        PlayWith(fingers, 14, 1.0 / rate);
        // The first frame rate sets the figures that the others must match.
        if (first.empty())
            first = Figures();
        EXPECT_EQ(Figures(), first) << rate << " frames a second";
    }
    // Both players must have missed something, or the misses wouldn't have been compared.
    EXPECT_EQ(first.find(" 0 missed"), std::string::npos) << first;
}

TEST_F(TwoPlayers, WhoIsEquallyLateIsJudgedEquallyInBothHalves)
{
    const std::string notes = "[2000,0,0],[3000,1,500],[5000,2,0]";
    // At 0.08, the presses come at 2.08, 3.08 and 5.08 s, and the long note is held until 3.48 s.
    for (const float late : {-0.12f, 0.08f, 0.15f, 0.2f}) {
        StartMatch(notes, notes);
        Fingers fingers(*play);
        for (const float height : {-3.f, 3.f}) {
            fingers.Press(0, 2 + late, 0.05f, height);
            fingers.Press(1, 3 + late, 0.4f, height);
            fingers.Press(2, 5 + late, 0.05f, height);
        }
        PlayWith(fingers, 6.5);
        // Hides the fixture's match, which is why that one is reached through this.
        const TwoPlayerMatchResult& match = *this->match->matchResult;
        EXPECT_EQ(Figures(*match.FirstPlayer()), Figures(*match.SecondPlayer())) << late << " s late";
        // Being 0.2 s late may cost points but is still a hit.
        EXPECT_EQ(match.FirstPlayer()->MissCount(), 0) << late << " s late";
    }
}
