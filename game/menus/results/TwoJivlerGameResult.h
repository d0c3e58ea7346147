/// The result screen for two players. Shows who has won, then the card of each player, then the buttons.
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/menus/results/AdForSong.h"
#include "game/menus/results/GameResultSceneController.h"
#include "game/modes/twoplayers/TwoPlayerMatchResult.h"
#include "game/progress/rewards/ResultReveal.h"

namespace rvx {

class TwoJivlerGameResult : public engine::Component, public IResultReveal {
public:
    using ObjectRef = engine::Ref<engine::Object>;
    using Match = std::shared_ptr<ITwoPlayerMatchResult>;

    void Describe(engine::Describer&);

    // Hidden until they are revealed
    ObjectRef firstPlayerContainer, secondPlayerContainer, buttonContainer;
    engine::Ref<engine::Label> gameResult; ///< "WIN: Player 1"

    engine::Ref<engine::Label> firstPlayerGameInformation, secondPlayerGameInformation;
    engine::Ref<engine::Image> firstPlayerIcon, secondPlayerIcon;
    engine::Ref<engine::Label> txtFirstPlayerTag, txtSecondPlayerTag;
    ObjectRef title;
    ObjectRef btnReplay, btnUnlockAndReplay; ///< the second one is shown if the song is locked in this mode
    float animTime = 0.5f;                   ///< seconds between two reveals

    void Show(Match match);
    bool IsStillShowing() const override { return !buttonContainer->IsActive(); }
    void OnClickBtnReplay();
    void OnClickBtnUnlockAndReplay();

private:
    engine::Routine RevealResultRoutine(Match match);
    void FillCard(const IPlayerScoreCounter& player, bool isFirst, bool hasLost);

    AdForSong adForSong;
};

class TwoJivlerGameResultController : public GameResultSceneController {
public:
    void Describe(engine::Describer&);
    engine::Ref<TwoJivlerGameResult> twoJivlerGameResult;

    void PresentResult() override;
};

} // namespace rvx
