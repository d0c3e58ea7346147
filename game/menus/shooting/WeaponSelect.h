/// A row of weapons for a singer's hand. Some are there from the start, others are opened by an advertisement or with
/// coins; one of them is in use.
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"

#include <string>
#include <string_view>
#include <vector>

namespace rvx {

class WeaponSelect;

/// How a weapon lies in the hand. Stands on its model.
class WeaponProperty : public engine::Component {
public:
    void Describe(engine::Describer&);

    float scale = 1;
    engine::Vec3 offsetPosition, offsetRotation;
    engine::Vec3 offsetScale{1, 1, 1};
    std::string description;
};

class WeaponSelectCell : public engine::Component {
public:
    using ObjectRef = engine::Ref<engine::Object>;

    void Describe(engine::Describer&);

    engine::Ref<WeaponSelect> BGSelect;
    ObjectRef gLock, gSelect, gInUse;
    ObjectRef weaponModel; ///< its name is the weapon's id
    int coin = 0;          ///< price; below 1 an advertisement opens it

    bool isLock = false, isSelect = false, isInUse = false;

    void Init(engine::Ref<WeaponSelect> panel, ObjectRef model);
    void OnClick();
    void UpdateStatus(bool locked, bool selected, bool inUse);
    const std::string& GetId() const { return weaponModel->name; }
    std::string GetDisplayName() const;
};

class WeaponSelect : public engine::Component {
public:
    using ObjectRef = engine::Ref<engine::Object>;
    using CellRef = engine::Ref<WeaponSelectCell>;

    void Describe(engine::Describer&);

    std::vector<std::string> listDefault; ///< open from the start
    ObjectRef tParentIcon;                ///< of the cells
    ObjectRef tWeaponShow;                ///< where somebody with a PlayerProperty holds the chosen one
    ObjectRef gButtonUse, gButtonUnlockAds, gButtonUnlockCoin;
    engine::Ref<engine::Label> tCoinNumber, tName;
    engine::Ref<engine::ScrollView> scrollRect;
    CellRef selectedCell; ///< what the buttons are about

    void Open();
    void Close();
    void OnPreviewUse();
    void OnPreviewUnlockWithAds();
    void OnUnlockWithCoin();

    void OnCellClick(CellRef cell);
    void UpdateState();
    void OnWeaponUse(CellRef cell);
    /// Without a cell the selected one.
    void OnCellUnlock(CellRef cell, bool use);
    ObjectRef GetWeapon() const;

private:
    std::vector<CellRef> Cells() const; ///< those that are shown
    std::string IdInUse() const;
    void ShowChoice();
    void ShowInHand();

    bool isInitialized = false;
    ObjectRef shownWeapon;
};

} // namespace rvx
