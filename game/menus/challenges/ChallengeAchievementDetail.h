/// The panel for one task of a challenge. Shows the conditions, lets the player choose a game mode, and starts the
/// play.
#pragma once

#include "engine/object/Routine.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/progress/challenges/BaseChallenge.h"
#include "game/ui/controls/Tabs.h"

namespace rvx {

class ChallengeAchievementDetail : public engine::Component {
public:
    using ObjectRef = engine::Ref<engine::Object>;

    void Describe(engine::Describer&);

    engine::Ref<engine::Label> txtDescription, txtTitle;
    ObjectRef adsIcon; ///< shown if the task was passed by an advertisement: playing it requires another one
    engine::Ref<engine::Image> imgIcon;
    engine::Ref<TabHeader> noteDownButton, noteUpButton, brindleButton, shootingGameButton;
    ObjectRef gameDificultModeEasy, gameDificultModeNormal, gameDificultModeHard, gameDificultModeHell;

    void Show(ChallengeRef challenge, ChallengeAchievementRef achievement);
    void OnPlayButtonClicked();
    void SelectNoteDownMode() { Select(GameMode::FreePlay); }
    void SelectNoteUpMode() { Select(GameMode::FreePlayNoteUp); }
    void SelectBrindleMode() { Select(GameMode::BrindleFreePlay); }
    void SelectShootingGameMode() { Select(GameMode::FreePlayShottingGame); }

private:
    static void Select(GameMode mode);
    void PlayChallenge();
    engine::Routine PrepareAndLoadRoutine(SongRef song);
    engine::Routine LoadChallengeScene();
    void Stay();

    ChallengeRef boundChallenge;
    ChallengeAchievementRef boundAchievement;
    bool isEntering = false; ///< true while the play is loading: further clicks are ignored
};

} // namespace rvx
