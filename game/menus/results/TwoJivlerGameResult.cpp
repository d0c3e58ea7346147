/*
 * Presents the outcome of a two-player match step by step. The controller takes the match from
 * DataTransaction and hands it to Show, which picks the replay button and starts a routine. That
 * routine reveals the title, the card of each player and the buttons in turn, pausing for animTime
 * after the title and after each card. The button container comes last, and its activation is what
 * makes IsStillShowing return false. Both replay buttons end in OnClickBtnReplay, the one for a
 * locked song by way of adForSong.
 */
#include "game/menus/results/TwoJivlerGameResult.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "game/core/ImageLayoutUtil.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/DebugLog.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongOwnership.h"
#include "game/sound/AudioManager2.h"

namespace rvx {

using namespace engine;

DESCRIBE(TwoJivlerGameResult)
{
    FIELDS(firstPlayerContainer, secondPlayerContainer, buttonContainer, gameResult, firstPlayerGameInformation)
    FIELDS(secondPlayerGameInformation, firstPlayerIcon, secondPlayerIcon, txtFirstPlayerTag, txtSecondPlayerTag)
    FIELDS(title, btnReplay, btnUnlockAndReplay, animTime)
    CALLABLE(OnClickBtnReplay, OnClickBtnUnlockAndReplay)
}
DESCRIBE(TwoJivlerGameResultController)
{
    BASES(GameResultSceneController)
    FIELDS(twoJivlerGameResult)
}

void TwoJivlerGameResultController::PresentResult()
{
    if (const auto match = DataTransaction::Instance().twoJivlerGamePlay)
        twoJivlerGameResult->Show(match);
    else
        OnBtnHomeClick(); // no match was played
}

// The reveal

void TwoJivlerGameResult::Show(Match match)
{
    IResultReveal::current = this;
    DebugLog::Log("FIRST PLAYER RESULT: {}", match->FirstPlayer()->Text());
    DebugLog::Log("SECOND PLAYER RESULT: {}", match->SecondPlayer()->Text());
    const SongRef song = SongCatalog::ins->GetCurrentSong();
    // Without a current song, the plain replay button is shown. The null test must come first
    // because the song is dereferenced after it.
    const bool isOpen = !song || IsSongOpen(GameMode::TwoJivler, *song);
    btnReplay->SetActive(isOpen);
    btnUnlockAndReplay->SetActive(!isOpen);
    GetObject().SetActive(true);
    if (match->Result() != TwoPlayerMatchOutcome::Draw)
        AudioManager2::Instance().PlaySFX("cheeringppl");
    Start(this, RevealResultRoutine(match));
}

static std::string Statistics(const IPlayerScoreCounter& player)
{
    const std::pair<const char*, int> lines[] = {{"Score", player.Score()},    {"Perfect", player.PerfectCount()},
                                                 {"Good", player.GoodCount()}, {"Cool", player.CoolCount()},
                                                 {"Bad", player.BadCount()},   {"Miss", player.MissCount()}};
    std::string text;
    for (const auto& [label, value] : lines)
        text += Format(Translated("{0}: {1}"), Translated(label), value) + "\n";
    return text;
}

static std::string TitleFor(const ITwoPlayerMatchResult& match)
{
    if (match.Result() == TwoPlayerMatchOutcome::Draw)
        return Translated("DRAW");
    // A draw has already returned, so any result other than a win of the first player names the
    // second one.
    const bool isFirst = match.Result() == TwoPlayerMatchOutcome::FirstPlayerWin;
    const IPlayerScoreCounter& winner = *(isFirst ? match.FirstPlayer() : match.SecondPlayer());
    return Format(Translated("{0}: {1}"), Translated("WIN"), Translated(winner.PlayerName()));
}

static void Reveal(const Ref<Object>& part)
{
    part->SetActive(true);
    AudioManager2::Instance().PlaySFX("clickText");
}

// In a draw, hasLost is false for both players, so both icons keep their full colour. Only a
// loser's icon is darkened to half.
void TwoJivlerGameResult::FillCard(const IPlayerScoreCounter& player, bool isFirst, bool hasLost)
{
    const Ref<Image>& icon = isFirst ? firstPlayerIcon : secondPlayerIcon;
    icon->SetSprite(player.Avatar());
    icon->color = hasLost ? Color{0.5f, 0.5f, 0.5f} : Color{1, 1, 1};
    ImageLayoutUtil::FitHeightToSprite(icon);
    (isFirst ? txtFirstPlayerTag : txtSecondPlayerTag)->SetText(Translated(player.PlayerName()));
    (isFirst ? firstPlayerGameInformation : secondPlayerGameInformation)->SetText(Statistics(player));
}

// Takes the match by value, so the coroutine shares its ownership through all pauses. With
// animTime at 0.5, the title appears at 0 s, the cards at 0.5 s and 1 s, and the buttons at 1.5 s.
Routine TwoJivlerGameResult::RevealResultRoutine(Match match)
{
    gameResult->SetText(TitleFor(*match));
    Reveal(&gameResult->GetObject());
    co_await Seconds(animTime);

    // Both cards are filled before the first one is revealed, so neither appears with old
    // contents.
    FillCard(*match->FirstPlayer(), true, match->Result() == TwoPlayerMatchOutcome::SecondPlayerWin);
    FillCard(*match->SecondPlayer(), false, match->Result() == TwoPlayerMatchOutcome::FirstPlayerWin);
    for (const ObjectRef& card : {firstPlayerContainer, secondPlayerContainer}) {
        Reveal(card);
        co_await Seconds(animTime);
    }
    Reveal(buttonContainer);
}

// Replay

void TwoJivlerGameResult::OnClickBtnReplay()
{
    // A click does nothing while adForSong is waiting.
    if (!adForSong.IsWaiting())
        GameResultSceneController::ins->OnBtnReplayClick();
}

void TwoJivlerGameResult::OnClickBtnUnlockAndReplay()
{
    if (GameResultSceneController::ins->CanLeave())
        adForSong.Watch(this, SongCatalog::ins->GetCurrentSong(), [this] { OnClickBtnReplay(); });
}

} // namespace rvx
