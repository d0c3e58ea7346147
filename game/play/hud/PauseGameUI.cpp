#include "game/play/hud/PauseGameUI.h"

#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "game/data/GameConfig.h"
#include "game/play/GameController.h"
#include "game/sound/AudioManager2.h"

namespace rvx {

using namespace engine;

DESCRIBE(PauseGameUI) { CALLABLE(OnBtnReplayClick) }

void PauseGameUI::OnBtnReplayClick()
{
    Time::SetScale(1);
    if (!replay || replay->IsDone())
        replay = Start(this, ReplayRoutine());
}

Routine PauseGameUI::ReplayRoutine()
{
    AudioManager2::Instance().StopBGM();
    GameController::THIS->StartLoadNextLevel();
    co_await Seconds(GameConfig::ANIM_TIME);
    GameController::THIS->ReplayLevel();
}

} // namespace rvx
