#include "game/menus/settings/NewProgress.h"

#include "engine/object/World.h"
#include "engine/scene/Scenes.h"
#include "game/content/characters/SelectedCharacterResource.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/LevelController.h"
#include "game/levels/StoryWeeks.h"
#include "game/menus/settings/SettingScreen.h"
#include "game/progress/BoostEffectState.h"
#include "game/progress/PlayerInfoController.h"
#include "game/progress/filters/TargetFilters.h"
#include "game/stage/PlayUnderWay.h"
#include "game/ui/loading/SceneLoading.h"

namespace rvx {

void BeginWithStoredProgress()
{
    LevelController& levels = *LevelController::ins;
    SelectedCharacterResource::Instance().ResetSelectedCharacter();
    VolatineCountableFilter::BeginAnew();
    if (!IsPlayUnderWay()) {
        BoostEffectState::ResetBoosts(); // the player may not have those that were chosen
        levels.isWeekWanted = false;     // the week that was sung last may be closed
        DataTransaction::Instance().ratingLevelFreePlay = Rating::None; // its badge would fly into the list
    }
    PlayerDataPrefs::SetHighScoreConverted(0); // a backup may be older than the present form
    levels.ConvertHighScoreOldToNew();
    levels.UnlockFirstWeek();
    OpenWhatFollowsFinishedWeeks(levels);
    OpenSongsOfFinishedWeeks(levels);
    // A server may answer when the player has gone on to another screen.
    PlayerInfoController::Instance().UpdatePlayerCoin();
    PlayerInfoController::Instance().UpdatePlayerInfo();
}

void ShowStoredProgress()
{
    const bool isOnTheWay = SceneLoading::Instance()->content->IsActive(); // to a song, perhaps
    if (!IsPlayUnderWay() && !isOnTheWay && engine::FindFirst<SettingScreen>(true))
        engine::LoadScene(engine::World::Get().ActiveScene());
}

} // namespace rvx
