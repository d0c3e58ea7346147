/*
 * Creates a preview of each configured gun on the first Show, and then switches between them.
 * LoadGuns fills listGuns and sets currentIndex, Turn moves that index, and ShowState compares the
 * name of the shown preview with the stored id to set the button and the text. A choice goes from
 * SelectGun through a rewarded advertisement to ApplySelection, which stores the id.
 */
#include "game/menus/shooting/SelectGunController.h"

#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "game/ads/AdsManager.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/ui/dialogs/ToastManager.h"

namespace rvx {

using namespace engine;

DESCRIBE(SelectGunController)
{
    FIELDS(gunsConfig, container, btnSelectGun, guideText)
    RUNTIME(listGuns, currentIndex)
    CALLABLE(Show, Hide, NextGun, PrevGun, SelectGun)
}

void SelectGunController::Show()
{
    GetObject().SetActive(true);
    if (!std::exchange(isLoaded, true))
        LoadGuns();
}

void SelectGunController::LoadGuns()
{
    const std::string chosen = PlayerDataPrefs::currentGunId;
    for (const Ref<GunController>& gun : gunsConfig->listGuns) {
        const ObjectRef preview = Instantiate(gun->gunTrans, container);
        preview->name = gun->gunID;
        preview->transform.SetLocalPosition({});
        preview->transform.SetLocalScale({1, 1, 1});
        preview->SetActive(gun->gunID == chosen);
        // The size before the preview is added is the index that it will get.
        if (gun->gunID == chosen)
            currentIndex = int(listGuns.size());
        listGuns.push_back(preview);
    }
    // If the stored id belongs to no gun, currentIndex stays 0 and the name there differs. Then no
    // preview is active until the first Turn.
    if (!listGuns.empty() && listGuns[size_t(currentIndex)]->name == chosen)
        ShowState();
}

void SelectGunController::Turn(int step)
{
    const int count = int(listGuns.size());
    if (count == 0)
        return;
    listGuns[size_t(currentIndex)]->SetActive(false);
    // Adding count keeps the sum from being negative: with 4 guns, a step of -1 from index 0 gives
    // (0 - 1 + 4) % 4 = 3.
    currentIndex = (currentIndex + step + count) % count;
    listGuns[size_t(currentIndex)]->SetActive(true);
    ShowState();
}

void SelectGunController::ShowState()
{
    const bool isChosen = listGuns[size_t(currentIndex)]->name == PlayerDataPrefs::currentGunId.Read();
    btnSelectGun->SetActive(!isChosen);
    guideText->SetText(Translated(isChosen ? "You are selected this gun" : "Watch an ads to try this gun"));
}

void SelectGunController::SelectGun()
{
    // ApplySelection reads from the list without a check, so an empty list must be caught before
    // the advertisement.
    if (listGuns.empty())
        return;
    if (AdsManager::ins)
        AdsManager::ins->ShowRewardedAd({this, [this] { ApplySelection(); }}, {this, TellNoAds}, {this, TellNoAds},
                                        true);
    else
        TellNoAds();
}

void SelectGunController::ApplySelection()
{
    PlayerDataPrefs::currentGunId = listGuns[size_t(currentIndex)]->name;
    ShowState();
}

} // namespace rvx
