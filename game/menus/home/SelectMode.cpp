/*
 * Steps through the difficulties in a circle and shows the object that belongs to the current one.
 * A selector that appears takes its value from the next song of the week or else from ModeChoice.
 * A step writes the value back to ModeChoice, except for a single song, and a week selector also
 * changes its run. Both ways end by updating the objects and raising onValueChanged.
 */
#include "game/menus/home/SelectMode.h"

#include "engine/object/Describe.h"
#include "game/ads/AdsManager.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/StoredValue.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongRun.h"
#include "game/levels/Weeks.h"
#include "game/ui/dialogs/ToastManager.h"

namespace rvx {

using namespace engine;

DESCRIBE(SelectMode)
{
    FIELDS(listDifficultMode, onValueChanged, canShowAds, isOfSong, isOfWeek)
    RUNTIME(currentDifficultMode)
    CALLABLE(NextMode, PreviousMode, OnClickCurrentMode)
}

/// Explains the hell difficulty once, because the opponent's notes take hearts there. Players who don't know that would
/// lose without missing a note.
static void ExplainHell()
{
    static constexpr StoredValue<bool> isExplained("HellExplained", false);
    // Returns before the flag is stored, so choosing hell in a mode without hearts doesn't use up
    // the explanation.
    if (isExplained || !ModeChoice::ins || ModeChoice::ins->Rules().Has(GameModeRules::NoHearts))
        return;
    isExplained = true;
    ToastManager::Instance().showToast(Translated("Careful: the other singer's notes take your hearts!"));
}

static SongRef NextOfWeek() { return SongRun::ins->SongToStart(Weeks::ins->currentWeek); }

void SelectMode::ShowChosen()
{
    // A week without a next song falls back to the general choice; without ModeChoice, the old
    // value stays.
    if (const SongRef next = isOfWeek ? NextOfWeek() : nullptr)
        currentDifficultMode = SongRun::ins->DifficultyOf(*next);
    else if (ModeChoice::ins)
        currentDifficultMode = ModeChoice::ins->gameDifficultMode;
    UpdateTextDifficultMode();
    onValueChanged();
}

void SelectMode::Step(int by)
{
    const int count = int(EnumOf<Difficulty>().entries.size());
    // Adding count keeps the remainder from going negative: with 4 entries, -1 from 0 gives (0 - 1
    // + 4) % 4 = 3.
    currentDifficultMode = Difficulty((int(currentDifficultMode) + by + count) % count);
    if (ModeChoice::ins && !isOfSong)
        ModeChoice::ins->ChooseDifficulty(currentDifficultMode);
    if (isOfWeek)
        SongRun::ins->ChangeDifficultyOfRun(Weeks::ins->currentWeek);
    UpdateTextDifficultMode();
    onValueChanged();
    if (currentDifficultMode == Difficulty::hell)
        ExplainHell();
    if (canShowAds && AdsManager::ins)
        AdsManager::ins->ShowAdsAndLoading(false);
}

void SelectMode::UpdateTextDifficultMode()
{
    for (size_t i = 0; i < listDifficultMode.size(); ++i)
        listDifficultMode[i]->SetActive(i == size_t(currentDifficultMode));
}

} // namespace rvx
