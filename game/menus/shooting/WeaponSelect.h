/// A row of weapons for a singer's hand. Some are unlocked from the start, others with an advertisement or coins. One
/// of them is in use.
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"

#include <string>
#include <string_view>
#include <vector>

namespace rvx {

class WeaponSelect;

/// How a weapon is held. Belongs to the weapon's model.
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
    int coin = 0;          ///< price; if it is below 1, an advertisement unlocks the weapon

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

    std::vector<std::string> listDefault; ///< ids of the weapons that are unlocked from the start
    ObjectRef tParentIcon;                ///< the parent of the cells
    ObjectRef tWeaponShow;                ///< contains a singer with a PlayerProperty, who holds the selected weapon
    ObjectRef gButtonUse, gButtonUnlockAds, gButtonUnlockCoin;
    engine::Ref<engine::Label> tCoinNumber, tName;
    engine::Ref<engine::ScrollView> scrollRect;
    CellRef selectedCell; ///< the cell to which the buttons refer

    void Open();
    void Close();
    void OnPreviewUse();
    void OnPreviewUnlockWithAds();
    void OnUnlockWithCoin();

    void OnCellClick(CellRef cell);
    void UpdateState();
    void OnWeaponUse(CellRef cell);
    /// Unlocks the weapon of the cell, or of the selected one if `cell` is null.
    void OnCellUnlock(CellRef cell, bool use);
    ObjectRef GetWeapon() const;

private:
    std::vector<CellRef> Cells() const; ///< only those that are active
    std::string IdInUse() const;
    void ShowChoice();
    void ShowInHand();

    bool isInitialized = false;
    ObjectRef shownWeapon;
};

} // namespace rvx
