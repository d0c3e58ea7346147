// Reveals the results of a play line by line.

#include "engine/base/Numbers.h"
#include "engine/base/Unicode.h"
#include "engine/object/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/SizeWatch.h"
#include "game/core/SetShown.h"
#include "game/core/TextUtil.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/GameConfig.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/Scores.h"
#include "game/levels/SongCatalog.h"
#include "game/menus/freeplay/SongServices.h"
#include "game/menus/results/RVXGameResult.h"
#include "game/online/PlayerPPManager.h"
#include "game/play/triggers/LogicTrigger.h"
#include "game/progress/FreeForQuestion.h"
#include "game/ui/animation/TextScroller.h"

#include <fmt/format.h>
#include <set>

namespace rvx {

using namespace engine;

constexpr float LineTime = 0.535f; ///< seconds; one beat of the result music

void RVXGameResult::OnEnabled()
{
    IResultReveal::current = this;
    // IsStillShowing asks this handle too, so a panel whose reveal was never started doesn't count
    // as showing.
    if (!isPlayed)
        reveal = Start(this, PlayResult());
}

/// Inserts the arguments into the translated text, or into the English one if the translation has no placeholders.
template<class... A> static std::string Fill(std::string_view english, const A&... arguments)
{
    const std::string pattern = Translated(english);
    // A pattern without placeholders comes back unchanged, which is how a translation that would
    // drop the values is noticed. If "Top {0}% player" were translated without "{0}", the English
    // text with the number is used.
    std::string text = Format(pattern, arguments...);
    return text == pattern ? Format(english, arguments...) : text;
}

/// Returns the words for a good rating, for example "No miss" for "FC". Returns "" for other ratings.
static std::string InWords(std::string_view rating)
{
    constexpr std::pair<std::string_view, std::string_view> Words[] = {
        {"SFC", "All perfect"}, {"GFC", "All good"}, {"FC", "No miss"}, {"SDCB", "Few misses"}};
    const auto* found = std::ranges::find(Words, rating, &std::pair<std::string_view, std::string_view>::first);
    return found == std::end(Words) ? "" : Translated(found->second);
}

static std::vector<std::string> PerformanceLines()
{
    const DataTransaction& play = DataTransaction::Instance();
    // A lost play gets no words here, since it may have ended before the first miss. The line
    // "RATING:" is still shown, with nothing after it.
    const std::string rating = play.IsWin() ? InWords(play.ratingFC) : "";
    // Placeholders go by the number of the argument, not by their place in the text: the total is
    // the last argument but stands in the first line. The labels differ from the field names, as
    // coolCount is shown as BAD and badCount as SHIT.
    const std::string text = Fill(
        "TOTAL NOTES  {7}\n<color=#53A562>SICK!!            {0}</color> \n<color=#5DBAE7>GOOD!            {1}</color> "
        "\n<color=#E3BD54>BAD               {2}</color> \n<color=#CA4B44>SHIT              {3}</color> \n"
        "<color=#8B4BBB>MISSED          {4}</color> \nACCURACY:    {5}% \nRATING:         {6}",
        play.perfectCount, play.goodCount, play.coolCount, play.badCount, play.missCount,
        TextUtil::InLanguage(Text(play.gameAccuracy)), rating, play.TotalNote());
    // Each line closes its own colour tag, so the text is well-formed after every step of the
    // reveal. Translations must keep to this too.
    return Split(text, "\n");
}

/// Returns the line with the performance points of this play, or asks for the name without which they aren't ranked.
/// Returns "" if there is nothing to show.
static std::string PointsLine()
{
    const int points = DataTransaction::Instance().playerPP;
    if (!PlayerPPManager::IsPPRankingEnabled() || points < 1)
        return "";
    const bool hasName = ApplicationStorageFactory::Instance().PlayerSettingStorage.HasPlayerName();
    // Begins with a line break, because the last of the performance lines is added without one.
    return fmt::format("\n<color=#4bff99>{}</color>",
                       hasName ? fmt::format("PP: {}", points) : Translated("Add your name to be ranked"));
}

// Figures and coins appear at once, while the text grows by a line per beat. The English text has
// 8 lines, so its last one comes after 8 * 0.535 = 4.28 s. Points, ranking and recommended songs
// follow, each taking a further beat only if there is something to show.
Routine RVXGameResult::PlayResult()
{
    co_await NextFixedStep();
    const bool isPractice = ModeChoice::ins->IsPracticeMode(), isBot = ComingPlay::ins->isBotPlay;
    ShowFigures();
    ShowCoins();
    // AddText only appends, so a reveal that starts again would otherwise continue the old text.
    txtResult->SetText("");
    const std::vector<std::string> lines = PerformanceLines();
    for (size_t i = 0; i < lines.size(); ++i) {
        co_await Seconds(LineTime);
        AddText(lines[i] + (i + 1 < lines.size() ? "\n" : ""));
    }
    const DataTransaction& play = DataTransaction::Instance();
    const bool isOwnWin = play.IsWin() && !isPractice && !isBot;
    if (const std::string points = PointsLine(); !points.empty()) {
        co_await Seconds(LineTime);
        AddText(points);
    }
    // Only after a win: players who lost early may have hit everything until then.
    if (PlayerPPManager::IsPPRankingEnabled() && isOwnWin && play.topPercent <= 90) {
        co_await Seconds(LineTime);
        AddText(Fill("\n<color=#4BCEFF>Top {0}% player</color>", play.topPercent));
    }
    SongRef song = SongCatalog::ins->GetCurrentSong();
    if (song && GameConfig::ENABLE_RECOMMEND_SONG_IN_RESULT >= 1 && ModeChoice::ins->CanShowListSongRecommend()) {
        co_await Seconds(LineTime);
        ShowRecommendSongs(*song);
    }
    co_await Seconds(LineTime);
    // From here on IsStillShowing returns false, although the routine goes on until the question
    // about a review. It is also what keeps OnEnabled from revealing everything a second time.
    isPlayed = true;
    co_await Seconds(LineTime); // lets rewards open first
    co_await Until(IsFreeForQuestion);
    AskForReview();
}

void RVXGameResult::AddText(std::string_view text) { txtResult->SetText(txtResult->Text() + std::string(text)); }

/// Returns the score with leading zeros. For practice and automatic play, which give no points, returns the name of the
/// mode.
static std::string ScoreText()
{
    if (ModeChoice::ins->IsPracticeMode() || ComingPlay::ins->isBotPlay)
        return Translated(ModeChoice::ins->IsPracticeMode() ? "PRACTICE MODE" : "BOT PLAY");
    const std::string score = std::to_string(Scores::ins->currentScore);
    // Fills up to ten digits: 48250 gets five zeros in front. The size is compared first because
    // it is unsigned, and the subtraction would wrap around for longer scores.
    const std::string zeros(score.size() < 10 ? 10 - score.size() : 0, '0');
    return fmt::format("<color=#0A09AB>{}</color>{}", zeros, score);
}

void RVXGameResult::ShowFigures()
{
    const DataTransaction& play = DataTransaction::Instance();
    SongRef song = SongCatalog::ins->GetCurrentSong();
    if (gameResultText) {
        gameResultText->SetText(play.IsWin() ? fmt::format("<color=#FBEF73>{}</color>", Translated("VICTORY"))
                                             : fmt::format("<color=#FF1300>{}</color>", Translated("LOSE")));
    }
    if (txtScore)
        txtScore->SetText(ScoreText());
    if (txtSongName && song) {
        const std::string name = Translated(song->singer) + " - " + song->songName;
        const Ref<TextScroller> ticker = txtSongName->Get<TextScroller>();
        // With a scroller the text gets a separator at its end. The scroller is told only after
        // the label has its new text.
        txtSongName->SetText(ticker ? name + " - " : name);
        if (ticker)
            ticker->OnTextChange();
    }
    // The current score adds up the songs of a run. If it is 30000 and this song gave 12000, the
    // hint is shown; for a single song both are equal and it stays hidden.
    if (sumOfRun)
        sumOfRun->SetActive(Scores::ins->currentScore > play.songScore);
    gNewHighScore->SetActive(play.hasNewBest);
}

void RVXGameResult::ShowCoins()
{
    const DataTransaction& play = DataTransaction::Instance();
    if (!coinRewardInfo)
        return;
    Object& panel = coinRewardInfo->GetObject();
    // Leaves before any callback is set, so a play without coins can't start an animation.
    if (play.coinBonus < 1)
        return panel.SetActive(false);
    panel.SetActive(true);
    coinRewardInfo->SetInfo(play.coinBonus, play.xCoinTimes);
    coinRewardInfo->SetItemRewardInfo(play.listGachaItemRewards);
    if (!coinAnimationController)
        return;
    if (Ref<LogicTrigger> trigger = panel.Get<LogicTrigger>()) {
        // The reveal may run more than once. Old callbacks are removed so that one activation of
        // the panel plays one animation.
        trigger->OnEnableEvent.RemoveAll();
        trigger->OnEnableEvent.Add(this, [this] { PlayCoinBonusAnimation(); });
    }
    coinRewardInfo->OnBoostCoinCallback.RemoveAll();
    coinRewardInfo->OnBoostCoinCallback.Add(this, [this] { PlayBoostedCoinAnimation(); });
}

void RVXGameResult::PlayCoinBonusAnimation()
{
    // Needs no null check, because ShowCoins adds this callback only if there is a controller.
    coinAnimationController->PlayAnimation(DataTransaction::Instance().coinBonus);
}

void RVXGameResult::PlayBoostedCoinAnimation()
{
    coinAnimationController->Announce(coinRewardInfo->numCoinBoosted);
    coinAnimationController->PlayAnimation(coinRewardInfo->numCoinBoosted);
}

/// Returns each recommended song once, without the one that was just played. The recommendations come from several
/// lists, which may share songs.
static SongCatalog::Songs OtherSongsOnce(const SongCatalog::Songs& songs, const Song& played)
{
    // Starting with the played song makes the loop skip it like a duplicate. After playing A, the
    // list B, A, C, B becomes B, C, in the order of first appearance.
    std::set<std::string> taken = {played.id};
    SongCatalog::Songs others;
    for (const SongRef& song : songs)
        if (taken.insert(song->id).second)
            others.push_back(song);
    return others;
}

/// Shows the recommended songs only if the first one fits without scrolling, because the buttons below would cut
/// through it.
static void ShowWhereRoomIs(Object& songs, const ScrollView& view)
{
    // The songs must be active and laid out before they are measured, even if they end up hidden.
    // At least one song must exist, as the first row is used without a check.
    songs.SetActive(true);
    Canvas::LayoutNow();
    const Transform &content = view.content->transform, &first = songs.GetInChildren<SongUI>()->GetTransform();
    // The lower edge of the first song, in the coordinates of the content, where y grows upwards.
    // With the content's top at 0 and this edge at -620, the song needs 620 units: a view 600 high
    // hides the list, one 700 high shows it.
    const float end = content.PointToLocal(first.PointToWorld({0, first.LocalRect().y, 0})).y;
    songs.SetActive(content.LocalRect().Top() - end <= view.GetTransform().Size().y);
}

void RVXGameResult::ShowRecommendSongs(const Song& played)
{
    // The flag is set on the first call that has a container, so a repeated reveal doesn't add the
    // same rows again.
    if (!container || std::exchange(isRecommendListBuilt, true))
        return;
    const GameMode mode = ModeChoice::ins->gameMode;
    const SongCatalog::Songs songs = OtherSongsOnce(SongCatalog::ins->GetListSongRecommend(played), played);
    container->SetActive(!songs.empty());
    const Ref<SongUI>& own = mode == GameMode::FreePlayShottingGame ? shootingSongPrefab
                             : mode == GameMode::FreePlayLandscape  ? landscapeSongPrefab
                                                                    : songPrefab;
    // The prefabs for the special modes may be unset, but songPrefab is then required.
    const Ref<SongUI>& original = own ? own : songPrefab;
    std::function<void(SongRef)> showBoard;
    // Without a leaderboard the function stays empty. Otherwise it looks again when it is called,
    // because the leaderboard may be gone by then.
    if (ISongLeaderboard::current)
        showBoard = [](SongRef song) {
            if (ISongLeaderboard::current)
                ISongLeaderboard::current->Show(std::move(song));
        };
    for (const SongRef& song : songs) {
        Ref<SongUI> row = Instantiate(original, container);
        row->GetTransform().SetLocalScale({1, 1, 1});
        row->ShowSong(mode, "", song, {});
        SetShown(row->btnPreviewMusic, false);
        row->AllowSongLeaderboard(showBoard);
    }
    // Whether the first song fits depends on the height of the view, so the check is tied to its
    // size instead of being made once. An empty list is not watched, because the check needs a
    // first song and would activate the container again.
    if (const Ref<ScrollView> view = container->GetInParents<ScrollView>(); view && !songs.empty())
        SizeWatch::Of(view->GetObject()).Add(this, [this, view] { ShowWhereRoomIs(*container, *view); });
}

} // namespace rvx
