/*
 * Answers the player's yes: opens the settings, shows the calibration screen and advances the
 * dialog to its next line, where the button to continue replaces the two answers.
 */
#include "game/menus/settings/RecommendAdjustLatencyDialog.h"

#include "engine/motion/Tween.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "game/menus/settings/SettingAdjustLatencyAudioController.h"
#include "game/menus/settings/SettingScreen.h"
#include "game/play/GameController.h"
#include "game/play/GameStatic.h"
#include "game/play/hud/HealthBar.h"

namespace rvx {

using namespace engine;

DESCRIBE(RecommendAdjustLatencyDialog)
{
    BASES(Dialog)
    FIELDS(buttonYes, buttonNo, buttonContinue)
    CALLABLE(OnClickYes)
}

void RecommendAdjustLatencyDialog::OnClickYes()
{
    const Ref<SettingScreen> settings = FindFirst<SettingScreen>(true);
    const auto adjuster = FindFirst<SettingAdjustLatencyAudioController>(true);
    // Both screens are looked up before anything is changed, so a scene that lacks one of them
    // just ends the dialog.
    if (!settings || !adjuster)
        return End();
    // Moves the settings out of a hidden panel, so that they are visible.
    const Ref<GameController> play = GameStatic::ins ? GameStatic::ins->gameController : nullptr;
    const ObjectRef parent = settings->GetObject().Parent();
    // During a play the settings go beside the health bar; without one they move up a single
    // level, next to the hidden panel. Settings whose parent is already active stay where they
    // are.
    if (parent && !parent->IsActiveInTree())
        settings->GetObject().SetParent(play ? play->healthBar->GetObject().Parent() : parent->Parent());
    settings->Open();
    adjuster->GetObject().SetActive(true);
    hasSound = false;
    KillTweens(dialogText, true); // completes a line that is still being typed
    NextLine();
    buttonYes->SetActive(false);
    buttonNo->SetActive(false);
    buttonContinue->SetActive(true);
}

} // namespace rvx
