// Points, combo and accuracy of a play.
#include "game/core/TextUtil.h"
#include "game/data/GameConfig.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/online/PlayerPPManager.h"
#include "game/play/GameController.h"
#include "game/play/hud/GameUI.h"
#include "game/play/notes/BoxBase.h"
#include "game/progress/LuckyItems.h"
#include "game/stage/MapData.h"
#include "game/stage/TextScoreBonusEffect.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

namespace rvx {

using namespace engine;

namespace {

/// Returns a percentage with two decimals. Cuts off the rest instead of rounding, so that 99.999 doesn't become 100.
float CutPercent(float share) { return std::trunc(share * 10000) / 100; }

void CountHit(GameController& play, GameController::JudgementKind state)
{
    // The state is the index, so the order here must follow the numeric values of JudgementKind. A
    // value beyond the list raises no counter but still extends the combo, as a BAD hit does too.
    int* const counters[] = {&play.perfectCount, &play.goodCount, &play.coolCount, &play.badCount};
    if (size_t(state) < std::size(counters))
        ++*counters[size_t(state)];
    ++play.combo;
    play.playerPPSystem->maxCombo = std::max(play.playerPPSystem->maxCombo, play.combo);
}

/// Returns how late a hit was, such as "12.34ms". Negative if the hit was early.
std::string OffsetText(GameController& play, const BoxBase& note)
{
    const float above = note.boxPosition.y - play.GetPerfectAreaPosition(note.isForUpper).y;
    // A rising note is late above the line, a falling one below it. Distance divided by speed
    // gives seconds, so 0.012345 becomes 1234 after the cut and then 12.34 milliseconds.
    const float late = play.boxSpeed > 0 ? (note.isNoteDownToUp ? above : -above) / play.boxSpeed : 0;
    return TextUtil::InLanguage(fmt::format("{}ms", std::trunc(late * 100000) / 100 + 0.0f)); // + 0.0f avoids "-0"
}

void ShowJudgement(GameController& play, Ref<TextScoreBonusEffect> source, GameController::JudgementKind state,
                   std::string_view text)
{
    // The sorting order goes up with each text that is spawned, so a newer text has a higher
    // number than those before it.
    if (Ref<TextScoreBonusEffect> effect = play.SpawnTextScoreBonusEffect(source))
        effect->PlayEffectByState(state, fmt::format_int(play.combo).c_str(), text, ++play.textEffectSortingOrder);
}

} // namespace

GameController::JudgementKind GameController::PlayBoxTouchedEffectText(NoteRef note)
{
    const JudgementKind state = GetBoxTouchedState(note);
    // Must come before ShowJudgement, whose text includes this hit in the combo.
    CountHit(*this, state);
    if (MatchRecord record = CurrentGameActivity()) {
        record->PerfectCount = perfectCount;
        record->GoodCount = goodCount;
        record->CoolCount = coolCount;
    }
    ShowJudgement(*this, note->textScoreBonusEffectPrefab, state, OffsetText(*this, *note));
    return state;
}

void GameController::PlayBoxTouchedEffectTextByState(JudgementKind state)
{
    CountHit(*this, state);
    ShowJudgement(*this, {}, state, "");
}

int GameController::GetScoreTouchedBonus(JudgementKind state) const
{
    switch (state) {
    case JudgementKind::PERFECT:
        // Grows with the combo as it stands at the call: a combo of 1 adds nothing, a combo of 10
        // adds 9 points.
        return SCORE_TOUCHED_PERFECT + combo - 1;
    case JudgementKind::GOOD:
        return SCORE_TOUCHED_GOOD;
    case JudgementKind::COOL:
        return SCORE_TOUCHED_COOL;
    default:
        return 0;
    }
}

void GameController::AddScore(int points)
{
    if (ILuckyItems::current)
        points = int(ILuckyItems::current->GetScoreBoost() * float(points));
    updateScore(score + points);
}

void GameController::updateScore(int newScore)
{
    // In bot play and practice the old score stays, and neither the match record nor the display
    // is touched. AddScore ends here too, so it follows the same rule.
    if (ComingPlay::ins && (ComingPlay::ins->isBotPlay || ModeChoice::ins->IsPracticeMode()))
        return;
    score = newScore;
    if (MatchRecord record = CurrentGameActivity())
        record->Score = score;
    if (gameUI)
        gameUI->UpdateScoreInfo();
}

float GameController::GetAccuracy() const
{
    // Misses add to the number of notes but not to the hits. With 8 perfect, 1 good and 1 missed
    // note, the result is 8.75 / 10, or 87.5. Before the first note it is 100, which also avoids a
    // division by zero.
    const int notes = perfectCount + goodCount + coolCount + badCount + missCount;
    if (notes == 0)
        return 100;
    const float hits =
        float(perfectCount) + 0.75f * float(goodCount) + 0.5f * float(coolCount) + 0.25f * float(badCount);
    return CutPercent(hits / float(notes));
}

float GameController::GetPerfectPercent() const
{
    // Divides by the player's notes that have passed, not by the sum of the judgements as
    // GetAccuracy does.
    return playerNotesPassedCount ? CutPercent(float(perfectCount) / float(playerNotesPassedCount)) : 0;
}

int GameController::GetTopPercent() const
{
    // Lower is better. An accuracy of 70 with 40 percent perfect hits gives 200 - 140 - 20 = 40.
    return std::clamp(int(200 - 2 * GetAccuracy() - 0.5f * GetPerfectPercent()), 1, 99);
}

std::string GameController::GetRatingFC() const
{
    // Checks the worst judgement first, so each later line can rely on the earlier counts being 0.
    // Nine misses still give "SDCB", ten give "Clear", and "?" remains when nothing has been
    // counted.
    if (missCount > 0)
        return missCount < 10 ? "SDCB" : "Clear";
    if (coolCount > 0 || badCount > 0)
        return "FC";
    if (goodCount > 0)
        return "GFC";
    return perfectCount > 0 ? "SFC" : "?";
}

void GameController::OnUpdateAccuracy()
{
    if (!mapData)
        return;
    // Handlers on inactive objects are skipped and get the current value only at a later call.
    for (const Ref<GameAccuracyHandler>& handler : mapData->listGameAccuracyChangeHandlers)
        if (handler && handler->GetObject().IsActiveInTree())
            handler->OnGameValueChange(GetAccuracy());
}

// Slower notes than usual give 0, and fractions are cut off: 12.7 against a usual 10 gives 2.
int GameController::GetScoreBonusBySpeed() const { return int(std::max(0.0f, boxSpeed - defaultBoxSpeed)); }

// A game speed of 1.5 gives 5, and one of 0.5 gives -5.
int GameController::GetScoreBonusByGameSpeed() const { return int((gameSpeed - 1) * 10); }

} // namespace rvx
