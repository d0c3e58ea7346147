/// The bar over the loop music: the way out, a new start, turning the screen, and a tape recorder. It keeps nothing
/// itself: what it shows is what can be done next.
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
    engine::Ref<engine::Image> timeBar; ///< the clock of the loops draws it
    ObjectRef buttonRotateScreen;

    void ShowRecording(); ///< one that runs or was made, also before the screen was turned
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
    void ShowMade();
    void ShowTape();
};

} // namespace rvx
