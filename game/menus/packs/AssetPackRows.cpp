/*
 * Fills a list with a row for each asset pack, from which the player can download it. A row is a
 * small state machine over packStatus: it leaves the pending state once the pack is downloaded or
 * its size is known, a press on the button starts the download, and a refusal of cellular data
 * leads to a state in which the button asks again. UpdatePackStatus compares the row with its
 * pack, so the row notices a finished download only when this is called again.
 */
#include "game/menus/packs/AssetPackRows.h"

#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "game/core/CommonUtils.h"
#include "game/core/TextUtil.h"
#include "game/core/language/TextTranslator.h"

namespace rvx {

using namespace engine;
using enum AssetPackStatus;

DESCRIBE_ENUM(AssetPackStatus, PACKSTATUS_PENDING, PACKSTATUS_NEEDS_DOWNLOAD, PACKSTATUS_NEEDS_PERMISSION,
              PACKSTATUS_DOWNLOADING, PACKSTATUS_READY, PACKSTATUS_ERROR)
DESCRIBE(GameAssetPack)
{
    RUNTIME(AssetPackName, IsSingleAssetBundlePack, AssetPackSize, IsAssetPackSizeValid, IsCellularConfirmationActive,
            DidApproveCellularData)
}

DESCRIBE(AssetPackInfoController)
{
    FIELDS(assetPackNameLabel, assetPackStatusLabel, assetPackDownloadLabel, assetPackDownloadButton,
           assetPackProgressBar)
    RUNTIME(packStatus)
    CALLABLE(StartDownload)
}

DESCRIBE(AssetPackListController) { FIELDS(assetPackInfoPrefab, assetPackListContent) }

void AssetPackInfoController::SetAssetPack(const std::string& name, bool isSingleAssetBundlePack)
{
    assetPack = GetObject().Add<GameAssetPack>();
    // The pack needs its name before UpdatePackStatus below asks for its state.
    assetPack->AssetPackName = name;
    assetPack->IsSingleAssetBundlePack = isSingleAssetBundlePack;
    assetPackNameLabel->SetText(name);
    assetPackStatusLabel->SetText(Translated("Pending"));
    UpdatePackStatus();
}

void AssetPackInfoController::UpdatePackStatus()
{
    if (!assetPack)
        return;
    if (packStatus == PACKSTATUS_NEEDS_PERMISSION) {
        if (cellularRetryPending && !assetPack->IsCellularConfirmationActive) {
            // Cleared before the answer is handled, so that the button can ask again after another
            // refusal.
            cellularRetryPending = false;
            PermissionResult(assetPack->DidApproveCellularData);
        }
    } else if (!assetPack->IsDownloadActive()) {
        if (assetPack->IsDownloaded() && packStatus != PACKSTATUS_READY)
            SetReady();
        else if (!assetPack->IsDownloaded() && packStatus == PACKSTATUS_PENDING)
            ShowNeedsDownload();
    }
}

void AssetPackInfoController::SetReady()
{
    packStatus = PACKSTATUS_READY;
    assetPackStatusLabel->SetText(Translated("Ready"));
    assetPackDownloadButton->GetObject().SetActive(false);
    assetPackProgressBar->GetObject().SetActive(false);
}

void AssetPackInfoController::ShowNeedsDownload()
{
    // The row stays pending while the size is unknown, and the next UpdatePackStatus tries again.
    if (!assetPack->IsAssetPackSizeValid)
        return;
    packStatus = PACKSTATUS_NEEDS_DOWNLOAD;
    assetPackStatusLabel->SetText(Translated("Needs Download"));
    // A megabyte is 1048576 bytes here, so 2621440 bytes give 2.5. The label shows 2.5, but the
    // bar gets 2, because int cuts off the fraction.
    const double megabytes = double(assetPack->AssetPackSize) / (1 << 20);
    assetPackProgressBar->SetTotalDownloadSizeInMB(int(megabytes));
    assetPackDownloadLabel->SetText(
        Format(Translated("Download {0:0.#} MB"), TextUtil::InLanguage(Format("{0:0.#}", megabytes))));
    assetPackDownloadButton->GetObject().SetActive(true);
    assetPackProgressBar->GetObject().SetActive(false);
}

void AssetPackInfoController::ShowDownloading()
{
    packStatus = PACKSTATUS_DOWNLOADING;
    assetPackStatusLabel->SetText(Translated("Downloading"));
    assetPackProgressBar->SetPercentComplete(0);
    assetPackDownloadButton->GetObject().SetActive(false);
    assetPackProgressBar->GetObject().SetActive(true);
}

void AssetPackInfoController::StartDownload()
{
    if (packStatus == PACKSTATUS_NEEDS_DOWNLOAD) {
        assetPack->StartDownload();
        // Changes the status at once, so that a second press doesn't start the download again.
        ShowDownloading();
    } else if (packStatus == PACKSTATUS_NEEDS_PERMISSION && !std::exchange(cellularRetryPending, true)) {
        // The exchange has set the flag and returned its old value, so further presses do nothing
        // until UpdatePackStatus has handled the answer.
        LogInfo("Cellular data request retry");
        assetPack->RequestCellularDataDownload();
    }
}

/// Called with the player's answer. After a refusal, the next press on the button asks again.
void AssetPackInfoController::PermissionResult(bool approved)
{
    if (approved)
        return ShowDownloading();
    ShowNeedsDownload();
    // Must follow ShowNeedsDownload, which sets PACKSTATUS_NEEDS_DOWNLOAD. With that status, the
    // button would start the download instead of asking.
    packStatus = PACKSTATUS_NEEDS_PERMISSION;
}

void AssetPackListController::OnStarted()
{
    const Ref<GameAssetManager> manager = GameAssetManager::Find();
    // Without a manager, the list stays empty.
    if (!manager)
        return;
    for (const std::string& name : manager->GetAssetPackNameList())
        Instantiate(assetPackInfoPrefab, assetPackListContent)
            ->SetAssetPack(name, manager->IsSingleAssetBundleAssetPack(name));
}

} // namespace rvx
