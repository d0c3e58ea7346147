// Deletes data, and has functions for testers.
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/scene/Scenes.h"
#include "game/content/characters/SelectedCharacterResource.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongDataLoaderController.h"
#include "game/menus/settings/NewProgress.h"
#include "game/menus/settings/SettingScreen.h"
#include "game/ui/SceneNames.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/dialogs/ToastManager.h"
#include "game/webgames/packages/WebGameCacheRegistry.h"

#include <utility>

namespace rvx {

using namespace engine;

// Runs only after the player has confirmed the question of OClearCachedDataButtonClicked. A folder
// that can't be deleted is logged, and the loop goes on with the next one.
static void DeleteDownloads()
{
    SongCatalog::ins->ClearAllCachedSongAssets();
    SelectedCharacterResource::Instance().DeleteAllDownloadedAssetFiles();
    // Also deletes files that are in no list any more. This comes last, because the calls above also forget the age of
    // each listed file.
    for (const char* downloads : {"/downloads", "/bundles", "/html5-games", "/web-game-packages",
                                  "/web-game-package-manifests", "/CloudBannerImage", "/characters/pictures"})
        if (const Outcome deleted = DeleteFolder(GetFolders().persistent + downloads); !deleted)
            LogWarning("{}", deleted.Message());
    // The files of the web games are deleted above, so the registry must not go on listing these
    // games as installed.
    WebGameCacheRegistry().ForgetInstalls();
    PlayerSettingStorage& storage = ApplicationStorageFactory::Instance().PlayerSettingStorage;
    storage.SaveSongDataCachedTime({}); // so that the lists are loaded again
    storage.SaveSongDataAdsCachedTime({});
    ToastManager::Instance().showToast(TextTranslator::Instance().GetCurrentLanguageText("text_3007", "Successfully"));
}

void SettingScreen::OClearCachedDataButtonClicked()
{
    const std::string question =
        Translated("Delete all downloaded songs, singers, looks and web games? They come again when you want them. "
                   "Your progress and your saved games stay.");
    // DeleteDownloads is handed over as a function and not called here, so nothing is deleted
    // before the answer.
    CommonPopup::ins()->AskBeforeLoss(question, CommonPopup::ins(), DeleteDownloads);
}

void SettingScreen::OnClearData()
{
    CommonPopup::ins()->AskBeforeLoss(Translated("Delete all your progress and options?"), CommonPopup::ins(),
                                      DeleteProgress);
}

/// Loads the song lists again, except those that are still loading, and returns to the first screen.
void SettingScreen::OnRestartApp()
{
    if (const Ref<SongDataLoaderController> loader = SongDataLoaderController::ins) {
        // Each list has two flags, one for a started load and one for a finished load. If the load
        // has finished, both are cleared, so the list can be loaded again. If it has started but
        // not finished, the start flag stays set, which prevents a second load beside the first.
        if (std::exchange(loader->isDownloadedSongData, false))
            loader->isStartDownloadSongData = false;
        if (std::exchange(loader->isDownloadedSongDataAds, false))
            loader->isStartDownloadSongDataAds = false;
    }
    // The flags are cleared before this, so that the first screen already finds them that way.
    LoadScene(SceneNames::SCENE_HOME);
}

void SettingScreen::OnClickEnableDebugMode()
{
    constexpr int TapsNeeded = 5;
    // While the configuration forbids the debug mode, the first condition ends the test and taps
    // aren't counted. Otherwise four taps return here, and the fifth goes on, because 5 < 5 is
    // false.
    if (GameConfig::DEBUG_MODE_ENABLE < 1 || ++debugTapCount < TapsNeeded)
        return;
    ToastManager::Instance().showToast("Debug mode enabled!");
    // Set before the scene is loaded, so that the new scene starts with the debug mode on.
    PlayerDataPrefs::isDebugMode = true;
    LoadScene(SceneNames::SCENE_HOME);
}

// This only stores the text. OnRestartApp is what clears the flags of lists that are already
// loaded.
void SettingScreen::OnSongDataUrlChanged() { S::SongDataUrl = debugSongDataUrl->Text(); }

} // namespace rvx
