#include "game/menus/notices/SavingNotice.h"

#include "engine/base/Files.h"
#include "engine/base/Numbers.h"
#include "engine/base/SavedSettings.h"
#include "engine/object/Describe.h"
#include "game/core/language/TextTranslator.h"
#include "game/progress/FreeForQuestion.h"
#include "game/stage/PlayUnderWay.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/dialogs/ToastManager.h"

namespace rvx {

using namespace engine;

DESCRIBE(SavingNotice) {}

void SavingNotice::OnFrame()
{
    const bool canSave = CanSaveSettings();
    if (canSave != isTold || IsPlayUnderWay() || !IsFreeForQuestion())
        return;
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
