/*
 * Fills a label with a stored score and hides the whole object if that score is below 1.
 * RefreshInfo keeps the mode and the key, so that a change of language can repeat the last
 * request.
 */
#include "game/menus/results/HighScore.h"

#include "engine/object/Describe.h"
#include "engine/ui/Label.h"
#include "game/core/TextUtil.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/PlayerDataPrefs.h"

namespace rvx {

using namespace engine;

DESCRIBE(HighScore)
{
    BASES(TextTranslatorUI)
    FIELDS(gameMode, hasPrefix)
}

void HighScore::OnCreated()
{
    textUI.Reset();
    FindText();
    TextTranslatorUI::OnCreated();
}

/// Finds the label. Called by RefreshInfo too, because rows may call that before OnCreated.
void HighScore::FindText()
{
    if (!textUI)
        textUI = GetObject().GetInChildren<Label>();
    if (!textUI)
        textUI = Get<Label>();
}

void HighScore::RefreshInfo(GameMode mode, std::string scoreKey)
{
    const int score = PlayerDataPrefs::GetHighScore(mode, scoreKey);
    if (score < 1)
        return GetObject().SetActive(false);
    gameMode = mode;
    id = std::move(scoreKey);
    FindText();
    const std::string number = TextUtil::FormatScore(score);
    // The text is set before the object is activated, so a reused row doesn't show its old number.
    textUI->SetText(hasPrefix ? Translated("HighScore") + ": " + number : number);
    GetObject().SetActive(true);
}

} // namespace rvx
