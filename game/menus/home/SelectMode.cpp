#include "game/menus/home/SelectMode.h"

#include "engine/object/Describe.h"
#include "game/ads/AdsManager.h"
#include "game/levels/LevelController.h"

namespace rvx {

using namespace engine;

DESCRIBE(SelectMode)
{
    FIELDS(listDifficultMode, onValueChanged, canShowAds, isOfSong)
    RUNTIME(currentDifficultMode)
    CALLABLE(NextMode, PreviousMode, OnClickCurrentMode)
}

void SelectMode::ShowChosen()
{
    if (LevelController::ins)
        currentDifficultMode = LevelController::ins->gameDifficultMode;
    UpdateTextDifficultMode();
    onValueChanged();
}

void SelectMode::Step(int by)
{
    const int count = int(EnumOf<Difficulty>().entries.size());
    currentDifficultMode = Difficulty((int(currentDifficultMode) + by + count) % count);
    UpdateTextDifficultMode();
    onValueChanged();
    if (canShowAds && AdsManager::ins)
        AdsManager::ins->ShowAdsAndLoading(false);
}

void SelectMode::UpdateTextDifficultMode()
{
    for (size_t i = 0; i < listDifficultMode.size(); ++i)
        listDifficultMode[i]->SetActive(i == size_t(currentDifficultMode));
    if (LevelController::ins && !isOfSong)
        LevelController::ins->gameDifficultMode = currentDifficultMode;
}

} // namespace rvx
