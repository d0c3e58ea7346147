/// The bar above the loop music: back, restart, turning the screen, and a recorder. It has no state of its own, but
/// shows the buttons that can be used next.
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace rvx {

class LoopGameTopBarMenuUI : public engine::Component {
public:
    using ObjectRef = engine::Ref<engine::Object>;

    void Describe(engine::Describer&);

    ObjectRef buttonRecord, buttonStopRecord, buttonPreviewRecord, buttonStopPreviewRecord;
    ObjectRef buttonSaveRecord, buttonDeleteRecord, buttonShareRecord;
    engine::Ref<engine::Label> timeRecordTxt;
    ObjectRef recordBarMenu, topBar, topBarMenu, listIconAds;
    engine::Ref<engine::Image> timeBar; ///< drawn by LoopMusicController
    ObjectRef buttonRotateScreen;

    /// Shows the buttons for a recording that is running or finished, also after the screen was turned.
    void ShowRecording();
    void OnStartRecord();
    void OnStopRecord();
    void OnPreviewRecord();
    void OnStopPreviewRecord();
    void OnSaveRecord();
    void OnShareRecord();
    void OnDeleteRecord();
    void ShowTopBarMenu();
    void HideTopBarMenu();
    void OnClickButtonBack();
    void OnClickButtonRestart();
    void OnClickButtonRotateScreen();

    void OnStarted() override;
    void OnFrame() override;

private:
    struct Controls;
    void Show(const Controls& shown);
    void ShowFinishedRecording();
    void UpdateRecorderVisibility();
};

} // namespace rvx
