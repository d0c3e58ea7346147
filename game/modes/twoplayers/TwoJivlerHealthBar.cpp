/*
 * Draws the standing of a match between two players on one bar. UpdateBar turns both scores into
 * the first player's share, moves the fill and the slider by it, chooses the singers' faces and
 * passes the points on to the texts. The score factors come separately through
 * UpdateScoreRatioText, which keeps each factor in a ScoreRatioText beside its label. Optional
 * parts of the bar are skipped if they aren't set.
 */
#include "game/modes/twoplayers/TwoJivlerHealthBar.h"

#include "engine/object/Describe.h"
#include "engine/ui/InterfaceTweens.h"
#include "game/core/ImageLayoutUtil.h"
#include "game/core/TextUtil.h"
#include "game/core/language/TextTranslator.h"
#include "game/core/language/TextTranslatorUI.h"
#include "game/levels/ComingPlay.h"
#include "game/modes/twoplayers/TwoPlayerMatchResult.h"
#include "game/play/GameController.h"
#include "game/stage/MapData.h"

#include <cmath>
#include <fmt/format.h>

namespace rvx {

using namespace engine;

/// Shows the factor for a player's points. Updates the text when the language changes, which can happen during a pause.
class ScoreRatioText : public InScriptTextTranslatorUI {
public:
    void Describe(Describer&);

    void Show(double newRatio)
    {
        ratio = newRatio;
        OnUpdateTextLanguage();
    }
    void OnUpdateTextLanguage() override
    {
        // Rounds to hundredths before formatting, so a factor of 1.3333 appears as 1.33.
        Get<Label>()->SetText(fmt::format("{} x{}", Translated("Score"),
                                          TextUtil::InLanguage(fmt::format("{}", std::nearbyint(ratio * 100) / 100))));
    }

private:
    double ratio = 1;
};

DESCRIBE(ScoreRatioText) { BASES(InScriptTextTranslatorUI) }

DESCRIBE(TwoJivlerHealthBar)
{
    BASES(HealthBar)
    FIELDS(txtOpponentHealth, txtPlayerHealth, txtOpponentScoreRatio, txtPlayerScoreRatio, turn)
}

void TwoJivlerHealthBar::OnStarted()
{
    if (ComingPlay::ins && ComingPlay::ins->isSelectPlayer1)
        TurnToPlayers();
}

/// In the scene, the first player is above or on the right. If the first player sits on the other side, turns the bar
/// over and its texts back.
void TwoJivlerHealthBar::TurnToPlayers()
{
    GetTransform().SetLocalRotation(turn);
    // The half turn is added to the current rotation, so a second call would turn the texts over
    // again.
    for (const Ref<Label>& text : {txtOpponentHealth, txtPlayerHealth, txtOpponentScoreRatio, txtPlayerScoreRatio})
        if (text)
            text->GetTransform().SetLocalRotation(text->GetTransform().LocalRotation() + Vec3{0, 180, 0});
}

static void ShowFace(const Ref<Image>& icon, const Ref<Character>& singer, bool isLosing)
{
    // Without a singer, the icon keeps the picture it has.
    if (!singer)
        return;
    icon->SetSprite(isLosing ? singer->iconDie : singer->icon);
    ImageLayoutUtil::FitHeightToSprite(icon);
}

void TwoJivlerHealthBar::UpdateBar(const ITwoPlayerMatchResult& match)
{
    constexpr float Time = 0.5f, FarBehind = 0.25f;
    const int first = match.FirstPlayer()->Score(), second = match.SecondPlayer()->Score();
    // Before the first point, both get half, which also avoids a division by zero. With 300 points
    // against 100, the share is 0.75: the fill goes to 0.25, the slider to 0.75, and the second
    // singer gets the losing face, because both limits are inclusive.
    const float share = first + second < 1 ? 0.5f : float(first) / float(first + second);
    if (fillImage)
        FillTo(fillImage, 1 - share, Time);
    if (iconSlider)
        SlideTo(iconSlider, share, Time);

    const Ref<GameController> play = GameController::THIS;
    // If the play, its map data or an icon is absent, the faces and also the point texts stay as
    // they are, while the bar has already moved.
    if (!play || !play->mapData || !myIcon || !opIcon)
        return;
    ShowFace(myIcon, play->mapData->myPlayer, share <= FarBehind);
    ShowFace(opIcon, play->mapData->opPlayer, share >= 1 - FarBehind);
    UpdateHealthText(first, second);
}

static void Show(const Ref<Label>& label, const std::string& text)
{
    if (label)
        label->SetText(text);
}

void TwoJivlerHealthBar::UpdateHealthText(int first, int second)
{
    Show(txtPlayerHealth, std::to_string(first));
    Show(txtOpponentHealth, std::to_string(second));
}

void TwoJivlerHealthBar::UpdateScoreRatioText(double player, double opponent)
{
    for (const auto& [label, ratio] : {std::pair{txtPlayerScoreRatio, player}, {txtOpponentScoreRatio, opponent}})
        if (label)
            label->GetObject().GetOrAdd<ScoreRatioText>()->Show(ratio);
}

} // namespace rvx
