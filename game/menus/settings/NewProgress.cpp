#include "game/menus/settings/NewProgress.h"

#include "engine/base/Log.h"
#include "engine/base/SettingsCopy.h"
#include "engine/object/World.h"
#include "engine/scene/Scenes.h"
#include "game/content/characters/SelectedCharacterResource.h"
#include "game/data/BinaryObjectStore.h"
#include "game/data/OwnKeys.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/SettingController.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/Scores.h"
#include "game/levels/StoryWeeks.h"
#include "game/levels/Weeks.h"
#include "game/menus/settings/SettingScreen.h"
#include "game/online/PlayerPPManager.h"
#include "game/progress/BoostEffectState.h"
#include "game/progress/PlayerInfoController.h"
#include "game/progress/filters/TargetFilters.h"
#include "game/sound/AudioManager2.h"
#include "game/stage/PlayUnderWay.h"
#include "game/ui/loading/SceneLoading.h"

namespace rvx {

using namespace engine;

/// A server's answer can come late, so the player may be on any screen, or in a song.
static void ForgetOldProgress()
{
    SelectedCharacterResource::Instance().ResetSelectedCharacter();
    VolatineCountableFilter::BeginAnew();
    BoostEffectState::ResetBoosts(); // the new progress may not have the chosen items
    if (!IsPlayUnderWay()) {
        Weeks::ins->isWeekWanted = false; // the week that was played last may be locked now
        DataTransaction::Instance().ratingLevelFreePlay = Rating::None; // its badge would still appear in the song list
    }
    PlayerDataPrefs::SetHighScoreConverted(0); // a backup may have scores in an old format
    Scores::ins->ConvertHighScoreOldToNew();
    OpenWhatIsEarned();
    PlayerInfoController::Instance().UpdatePlayerCoin();
    PlayerInfoController::Instance().UpdatePlayerInfo();
}

void RefreshAfterProgressChange()
{
    ForgetOldProgress();
    const bool isOnTheWay = SceneLoading::Instance()->content->IsActive(); // a scene is loading, perhaps a play
    if (!IsPlayUnderWay() && !isOnTheWay && FindFirst<SettingScreen>(true))
        LoadScene(World::Get().ActiveScene());
}

static void EraseSettings()
{
    for (const std::string& key : StoredSettings().Keys())
        if (!OutlivesProgress(key))
            StoredSettings().Erase(key);
    // otherwise, the statistics would be loaded from the server again
    PlayerDataPrefs::SetPlayerStatisticsFromPPInfoDone(1);
    RefuseSettingsCopy(); // deletes the copy that may be offered at the next start
    CopySettingsAnew();
}

/// Deletes the statistics of the profile, which have files of their own.
static void DeleteStatistics()
{
    for (const std::string& list : {PlayerPPManager::AllSongPPKey(), PlayerInfoController::NumTimePlaySongTableKey()})
        if (const Outcome deleted = BinaryObjectStore::Instance().Delete(list); !deleted)
            LogError("{}", deleted.Message());
}

/// Resets the difficulty to the default, but keeps it for a running play.
static void ForgetDifficulty()
{
    ModeChoice& mode = *ModeChoice::ins;
    const Difficulty now = mode.gameDifficultMode;
    mode.ResetDifficulty();
    if (IsPlayUnderWay())
        mode.SetDifficultyForNextPlay(now);
}

void DeleteProgress()
{
    DeleteStatistics();
    EraseSettings();
    ForgetDifficulty();
    SettingController::ApplySetting();
    AudioManager2::Instance().UpdateVolume();
    if (const Ref<SettingScreen> settings = FindFirst<SettingScreen>())
        settings->InitSettingUI(); // the settings stay open over a play
    RefreshAfterProgressChange();
}

} // namespace rvx
