/// Shows the guns one at a time. For an advertisement, the player gets the gun that is shown, and keeps it until
/// choosing another one.
#pragma once

#include "engine/ui/Label.h"
#include "game/modes/shooting/GunController.h"

namespace rvx {

class SelectGunController : public engine::Component {
public:
    using ObjectRef = engine::Ref<engine::Object>;

    void Describe(engine::Describer&);

    engine::AssetRef<GunsConfig> gunsConfig;
    ObjectRef container;             ///< the parent of the previews
    std::vector<ObjectRef> listGuns; ///< the previews, whose names are the ids of the guns
    ObjectRef btnSelectGun;
    engine::Ref<engine::Label> guideText;
    int currentIndex = 0;

    void Show();
    void Hide() { GetObject().SetActive(false); }
    void NextGun() { Turn(1); }
    void PrevGun() { Turn(-1); }
    void SelectGun();

private:
    void LoadGuns();
    void Turn(int step);
    void ApplySelection();
    void ShowState();

    bool isLoaded = false;
};

} // namespace rvx
