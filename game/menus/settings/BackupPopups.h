/// Two dialogs for the player's progress. One moves it to the server, the other one restores it on this or another
/// device. Afterwards the menu is loaded again, so that everything shows the current progress.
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

    engine::Ref<engine::InputField> backupDataId; ///< the id that the player has typed; must not be logged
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
