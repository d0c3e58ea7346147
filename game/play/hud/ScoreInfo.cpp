// The texts about the song and the score: one text above the lanes, or separate ones where there is room. They change
// with every hit, so the same strings are reused.
#include "engine/base/Numbers.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "game/content/characters/AutoPlaySkill.h"
#include "game/core/TextUtil.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/SettingController.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/Scores.h"
#include "game/levels/SongCatalog.h"
#include "game/play/GameController.h"
#include "game/play/hud/GameUI.h"

#include <utility>

namespace rvx {

using namespace engine;

SongRef GameUI::ShownSong() const { return SongCatalog::ins->GetCurrentSong(); }

/// Returns false for bot plays and in practice mode, because they have no score.
bool GameUI::Counts() { return !ComingPlay::ins->isBotPlay && !ModeChoice::ins->IsPracticeMode(); }

/// Returns true if there is room for separate texts, beside the lanes of an upright play or below the tap area of a
/// landscape one.
bool GameUI::HasRoomForParts()
{
    return Screen::Width() > Screen::Height() || Camera::ShownBeside().x > 0.36f * float(Screen::Width());
}

void GameUI::UpdateScoreInfo()
{
    const Ref<GameController> play = GameController::THIS;
    const SongRef song = ShownSong();
    if (!textInfo || !play || !song)
        return;
    TellInParts(HasRoomForParts());
    const std::string score = TextUtil::FormatScore(double(Scores::ins->currentScore) + play->score);
    WriteAbout(*song, play->GetSpeedRate());
    WriteFigures(score, *play);
    const auto show = [](TextElement& element, const std::string& text, bool isShown) {
        element.SetText(isShown ? std::string_view(text) : std::string_view());
    };
    show(*textScore, score, isInParts && Counts());
    show(*textOthers, figures, isInParts);
    show(*textSong, about, isInParts);
    if (!figures.empty())
        about.append("\n").append(figures);
    show(*textInfo, about, !isInParts);
}

void GameUI::TellInParts(bool inParts)
{
    constexpr float LineHeight = 80;
    if (std::exchange(isInParts, inParts) == inParts)
        return;
    for (const ObjectRef& part : beyondLine) {
        RectShape shape = *part->transform.Shape();
        const bool isAtTop = shape.anchorMin.y == 1;
        shape.anchoredPosition.y += inParts == isAtTop ? LineHeight : -LineHeight;
        part->transform.SetShape(shape);
    }
}

void GameUI::WriteAbout(const Song& song, float speed)
{
    const bool isBesideLanes = isInParts && Screen::Width() < Screen::Height(); // there is room for several lines
    const char* between = isBesideLanes ? "\n" : " | ";
    const char* afterKind = isInParts ? between : "\n";
    about.clear();
    if (!Counts())
        about.append(Pattern(ComingPlay::ins->isBotPlay ? "BOT PLAY" : "PRACTICE MODE")).append(afterKind);
    else if (AutoPlaySkill::TRIGGERED_AUTO_PLAY)
        about.append("<color=#00ff00>").append(Pattern("AUTO PLAY")).append("</color>").append(afterKind);
    if (tellsSinger)
        about.append(Translated(song.singer)).append(between);
    about.append(song.songName).append(between);
    Tell(about, "Speed: x{0}", TextUtil::InLanguage(Format("{0:0.#}", speed)));
}

/// Writes score, misses and accuracy. Leaves out the score if it has a text of its own.
void GameUI::WriteFigures(const std::string& score, const GameController& play)
{
    const char* between = isInParts ? "\n" : " | ";
    figures.clear();
    if (!Counts())
        return;
    if (!isInParts) {
        const bool hasSungBefore = Scores::ins->currentScore > 0; // in earlier songs of the week
        Tell(figures, hasSungBefore ? "Total: {0}" : "Score: {0}", score);
        figures += between;
    }
    if (tellsMisses) {
        Tell(figures, "Misses: {0}", play.missCount);
        figures += between;
    }
    Tell(figures, "Accuracy: {0}%", TextUtil::InLanguage(Text(play.GetAccuracy())));
}

/// Adds a value with its translated label. If the translation is broken, formatting returns it unchanged, and the
/// English label is used.
void GameUI::Tell(std::string& line, const char* english, const FormatArgument& value)
{
    const std::string& translated = Pattern(english);
    FormatListInto(fact, translated, {&value, 1});
    if (fact == translated)
        FormatListInto(fact, english, {&value, 1});
    line += fact;
}

const std::string& GameUI::Pattern(const char* english)
{
    if (const int language = SettingController::CurrentLanguage; std::exchange(patternLanguage, language) != language)
        patterns.clear();
    const auto [found, isNew] = patterns.try_emplace(english);
    if (isNew)
        found->second = Translated(english);
    return found->second;
}

} // namespace rvx
