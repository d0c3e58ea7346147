/*
 * Reveals the kitchen result as text that grows in steps. PlayResult empties the label, adds the
 * dish line after one second and the score line after two, and sets isPlayed after three. The
 * buttons that lead to another song are hidden, because replay and home are the choices here.
 */
#include "game/menus/results/FoodGameResult.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "game/core/TextUtil.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/Scores.h"
#include "game/modes/food/FoodGameController.h"
#include "game/sound/AudioManager2.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(FoodGameResultController) { BASES(GameResultSceneController) }
DESCRIBE(RVXGameResultFood) { BASES(RVXGameResult) }

void RVXGameResultFood::SetupButtons()
{
    for (const ObjectRef& button : {btnUnlockAndNext, btnUnlockAndReplay, btnNext})
        if (button)
            button->SetActive(false);
    btnReplay->SetActive(true);
    btnHome->SetActive(true);
}

Routine RVXGameResultFood::PlayResult()
{
    const int score = Scores::ins->currentScore;
    // The larger of both, so the high score on the screen can't be below the score beside it.
    const int bestScore = std::max(score, PlayerDataPrefs::GetHighScore(GameMode::Food, "mode-story"));
    // The leading line break belongs to the text, because AddLine adds none.
    const std::string scoreLine = Format(Translated("\nScore:{0} - <color=#FBEF73>High score: {1}</color>"),
                                         TextUtil::FormatScore(score), TextUtil::FormatScore(bestScore));
    txtResult->SetText("");
    co_await Seconds(1);
    AddLine(FoodGameController::DishLine());
    co_await Seconds(1);
    AddLine(scoreLine);
    co_await Seconds(1);
    isPlayed = true;
}

void RVXGameResultFood::AddLine(std::string_view line)
{
    AudioManager2::Instance().PlaySFX("confirmMenu");
    txtResult->SetText(txtResult->Text() + std::string(line));
}

} // namespace rvx
