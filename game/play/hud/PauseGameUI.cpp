/*
 * Handles the buttons of the pause menu, which set the time scale back to 1 before they leave the
 * pause.
 */
#include "game/play/hud/PauseGameUI.h"

#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "game/core/SetShown.h"
#include "game/data/GameConfig.h"
#include "game/play/GameController.h"
#include "game/play/judging/LaneKeys.h"
#include "game/sound/AudioManager2.h"

namespace rvx {

using namespace engine;

DESCRIBE(PauseGameUI)
{
    FIELDS(keys)
    CALLABLE(OnBtnReplayClick, OnBtnSkipLessonClick)
}

void PauseGameUI::OnEnabled()
{
    const Ref<LaneKeys> lanes = FindFirst<LaneKeys>();
    SetShown(keys, lanes && !lanes->keys.empty() && !Input::Get().UsesFingers());
}

void PauseGameUI::OnBtnReplayClick()
{
    Time::SetScale(1);
    // Further clicks are ignored while a restart is waiting, so the level is reloaded once.
    if (!replay || replay->IsDone())
        replay = Start(this, ReplayRoutine());
}

void PauseGameUI::OnBtnSkipLessonClick()
{
    Time::SetScale(1);
    GameController::THIS->NextLevel();
}

Routine PauseGameUI::ReplayRoutine()
{
    AudioManager2::Instance().StopBGM();
    // Loading is started before the wait, and the level is replayed only after ANIM_TIME has
    // passed.
    GameController::THIS->StartLoadNextLevel();
    co_await Seconds(GameConfig::ANIM_TIME);
    GameController::THIS->ReplayLevel();
}

} // namespace rvx
