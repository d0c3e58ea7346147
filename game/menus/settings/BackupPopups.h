/// Two windows for the player's progress: one moves it to the server, the other brings it back, here or on another
/// device. Afterwards the scene starts anew, so that all of it shows what is stored now.
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"

namespace rvx {

class BackupGameDataPopup : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Label> backupDataId;

    void Show();
    void OnBackupDataButtonClicked(engine::Ref<engine::Button> button);
    void OnCopyIdButtonClicked();
};

class RestoreGameDataPopup : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::InputField> backupDataId; ///< as typed: not for the log
    engine::Ref<engine::Button> restoreButton;

    void Show();
    void OnBackupDataIdChanged(const std::string& text);
    void OnRestoreDataButtonClicked();

    void OnCreated() override;

private:
    static void OnRestoreSucceeded();
    void OnRestoreFailed();
};

} // namespace rvx
