/*
 * Looks in each frame for news about saved progress and shows one message at a time. Damage comes
 * first and is looked into once; after that, isTold is compared with CanSaveSettings to notice a
 * change. If the player accepts the copy, it is joined with the stored settings, and then
 * settings, difficulty and progress are applied anew.
 */
#include "game/menus/notices/SavingNotice.h"

#include "engine/base/Files.h"
#include "engine/base/Numbers.h"
#include "engine/base/SavedSettings.h"
#include "engine/base/SettingsCopy.h"
#include "engine/object/Describe.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/SettingController.h"
#include "game/levels/ModeChoice.h"
#include "game/menus/settings/NewProgress.h"
#include "game/online/backup/JoinedProgress.h"
#include "game/progress/FreeForQuestion.h"
#include "game/stage/PlayUnderWay.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/dialogs/ToastManager.h"

namespace rvx {

using namespace engine;

DESCRIBE(SavingNotice) {}

static void TakeCopy()
{
    CommonPopup::ins()->Hide();
    // The joined result is written back into copy, which the handler gets by reference.
    TakeSettingsCopy([](Settings& copy) { copy = Joined(StoredSettings(), copy); });
    SettingController::ApplySetting();
    ModeChoice::ins->ResetDifficulty();
    RefreshAfterProgressChange();
}

static void RefuseCopy()
{
    CommonPopup::ins()->Hide();
    RefuseSettingsCopy();
}

void SavingNotice::TellOfDamage()
{
    // Set even if nothing turns out to be damaged, so that OnFrame doesn't come back here.
    isDamageTold = true;
    const std::string offer =
        Translated("Some of your saved progress was damaged. Shall what is missing come back as it "
                   "was at your last visit?");
    const std::string loss =
        Translated("Some of your saved progress was damaged and is missing. The old file is kept:\n{0}");
    if (IsSettingsCopyOffered()) // if the player doesn't answer, the next start asks again
        CommonPopup::ins()->Show("", offer, Translated("Yes"), TakeCopy, Translated("No"), RefuseCopy);
    else if (const std::string& file = StoredSettings().DamagedFile(); !file.empty())
        CommonPopup::ins()->Show("", Format(loss, file), Translated("OK"), [] { CommonPopup::ins()->Hide(); });
}

void SavingNotice::OnFrame()
{
    const bool canSave = CanSaveSettings();
    // While there is no news, canSave and isTold differ. When saving fails, both are false, so the
    // notice is shown and isTold becomes true; in the next frame they differ again and this
    // returns.
    if ((canSave != isTold && isDamageTold) || IsPlayUnderWay() || !IsFreeForQuestion())
        return;
    // Ends this frame's work, so that a message about saving can't replace this one in the shared
    // popup.
    if (!isDamageTold)
        return TellOfDamage();
    isTold = !canSave;
    if (canSave)
        return TellPlayer("Saving works again. Your coins and prizes are safe.");
    const std::string text = Translated(
        "Nothing can be saved! What you win now will be gone at the next start. Make room on the disk, or let the game "
        "write to this folder:\n{0}");
    CommonPopup::ins()->Show("", Format(text, GetFolders().settings), Translated("OK"),
                             [] { CommonPopup::ins()->Hide(); });
}

} // namespace rvx
