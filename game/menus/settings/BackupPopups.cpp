/*
 * Handles the clicks in the dialogs that back up and restore the progress. Both check CanAsk
 * first, then disable their button, send the request through IBackupClient and report the outcome
 * as a toast. The answer can arrive after a dialog is gone, so the callbacks test their references
 * or use nothing of the dialog. Each success ends in RefreshAfterProgressChange.
 */
#include "game/menus/settings/BackupPopups.h"

#include "engine/base/Unicode.h"
#include "engine/input/Clipboard.h"
#include "engine/object/Describe.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/menus/settings/NewProgress.h"
#include "game/online/backup/ApplicationBackupClient.h"
#include "game/ui/dialogs/ToastManager.h"

namespace rvx {

using namespace engine;

DESCRIBE(BackupGameDataPopup)
{
    FIELDS(backupDataId)
    CALLABLE(Show, OnBackupDataButtonClicked, OnCopyIdButtonClicked)
}
DESCRIBE(RestoreGameDataPopup)
{
    FIELDS(backupDataId, restoreButton)
    CALLABLE(Show, OnBackupDataIdChanged, OnRestoreDataButtonClicked)
}

namespace {

struct Message {
    const char* id;
    const char* text;
};
constexpr Message BackedUp{"text_3007", "Successfully"};
constexpr Message NotBackedUp{"text_3008", "Failed"};
constexpr Message Copied{"text_3026", "Copied to clipboard!"};
constexpr Message Restored{"text_3027", "Restore data successfully!"};
constexpr Message NotRestored{"text_3028", "Failed to restore data! Your backup data id may be expired."};

void Tell(const Message& message)
{
    ToastManager::Instance().showToast(TextTranslator::Instance().GetCurrentLanguageText(message.id, message.text));
}

} // namespace

static std::string OwnId() { return ApplicationStorageFactory::Instance().PlayerSettingStorage.GetBackupDataId(); }

void BackupGameDataPopup::Show()
{
    backupDataId->SetText(OwnId());
    GetObject().SetActive(true);
}

void BackupGameDataPopup::OnBackupDataButtonClicked(Ref<Button> button)
{
    // Holds its own reference to the button and tests it, since the button may no longer exist
    // when the answer comes. The callbacks copy this lambda because they outlive the function.
    const auto unlock = [button] {
        if (button)
            button->SetInteractable(true);
    };
    const auto fail = [unlock] {
        unlock();
        Tell(NotBackedUp);
    };
    if (!IBackupClient::CanAsk())
        return fail();
    // Stays disabled until success or failure unlocks it, so a second click can't send another
    // request meanwhile.
    button->SetInteractable(false);
    const auto succeed = [unlock](const GeneralResponse&) {
        unlock();
        Tell(BackedUp);
        RefreshAfterProgressChange(); // even if the player has left this screen
    };
    IBackupClient::current->Backup(OwnId(), succeed, fail);
}

void BackupGameDataPopup::OnCopyIdButtonClicked()
{
    Clipboard::SetText(OwnId());
    Tell(Copied);
}

void RestoreGameDataPopup::OnCreated()
{
    backupDataId->changed.Add(this, [this](const std::string& text) { OnBackupDataIdChanged(text); });
}

void RestoreGameDataPopup::Show()
{
    GetObject().SetActive(true);
    // The field may still hold text from an earlier opening, so the button is set to match it here
    // and not only after typing.
    OnBackupDataIdChanged(backupDataId->Text());
}

void RestoreGameDataPopup::OnBackupDataIdChanged(const std::string& text)
{
    // An id of nothing but spaces counts as empty, just as the request trims it before sending.
    restoreButton->SetInteractable(!Trim(text).empty());
}

void RestoreGameDataPopup::OnRestoreDataButtonClicked()
{
    if (!IBackupClient::CanAsk())
        return OnRestoreFailed();
    restoreButton->SetInteractable(false);
    const Ref<RestoreGameDataPopup> self = this;                // may be destroyed before the answer comes
    IBackupClient::current->Restore(Trim(backupDataId->Text()), // copied from a message, perhaps with spaces
                                    OnRestoreSucceeded, [self] { self ? self->OnRestoreFailed() : Tell(NotRestored); });
}

// Static, so that it can run without the dialog, which may be destroyed by then.
void RestoreGameDataPopup::OnRestoreSucceeded()
{
    Tell(Restored);
    RefreshAfterProgressChange();
}

void RestoreGameDataPopup::OnRestoreFailed()
{
    // Lets the player correct the id and try again.
    restoreButton->SetInteractable(true);
    Tell(NotRestored);
}

} // namespace rvx
