/// The list of asset packs. Each row shows whether its pack is installed, and can download it.
#pragma once

#include "engine/ui/Button.h"
#include "game/content/downloads/GameAssetManager.h"
#include "game/ui/controls/ProgressBar.h"

namespace rvx {

/// A pack as a store's delivery service describes it. This program has no such service, so every pack counts as
/// installed.
class GameAssetPack : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::string AssetPackName;
    bool IsSingleAssetBundlePack = true;
    int64_t AssetPackSize = 0; ///< bytes
    bool IsAssetPackSizeValid = false;
    bool IsCellularConfirmationActive = false, DidApproveCellularData = false;

    void StartDownload() {}
    void RequestCellularDataDownload() {}
    bool IsDownloadActive() const { return false; }
    bool IsDownloaded() const { return true; }
};

enum class AssetPackStatus {
    PACKSTATUS_PENDING,
    PACKSTATUS_NEEDS_DOWNLOAD,
    PACKSTATUS_NEEDS_PERMISSION,
    PACKSTATUS_DOWNLOADING,
    PACKSTATUS_READY,
    PACKSTATUS_ERROR,
};

class AssetPackInfoController : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Label> assetPackNameLabel, assetPackStatusLabel, assetPackDownloadLabel;
    engine::Ref<engine::Button> assetPackDownloadButton;
    engine::Ref<ProgressBar> assetPackProgressBar;
    AssetPackStatus packStatus = AssetPackStatus::PACKSTATUS_PENDING;

    void SetAssetPack(const std::string& name, bool isSingleAssetBundlePack);
    void StartDownload();

    void OnFrame() override { UpdatePackStatus(); }

private:
    void UpdatePackStatus();
    void SetReady();
    void ShowNeedsDownload();
    void ShowDownloading();
    void PermissionResult(bool approved);

    engine::Ref<GameAssetPack> assetPack;
    bool cellularRetryPending = false;
};

class AssetPackListController : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<AssetPackInfoController> assetPackInfoPrefab;
    engine::Ref<engine::Object> assetPackListContent;

    void OnStarted() override;
};

} // namespace rvx
