/// The list of singers that players have made from GIF pictures. The same list serves all three roles.
#pragma once

#include "game/menus/collections/CharacterResourceCollectionController.h"

#include <map>

namespace rvx {

class CustomCharacterListController : public CharacterResourceCollectionController {
public:
    using Resources = std::vector<engine::AssetRef<CharacterResource>>;

    void Describe(engine::Describer&);

    std::vector<engine::SpriteRef> spritesIcon; ///< icons of the roles: player, partner, opponent
    engine::Ref<engine::Image> imgIconType;     ///< the icon of the selected role
    engine::SpriteRef missingIcon;              ///< for singers without an icon, or until it is loaded
    int characterTypeIndex = 0;

    static Resources LoadCharacterList(); ///< made on this device, without those whose file can't be read
    static Resources All();               ///< the same, and the singers of the server's list
    void OnSwitchCharacterType();

    void OnFrame() override;

protected:
    Items MakeItems() override;
    engine::Routine LoadPreviewRoutine(SelectionItem item) override;
    engine::Routine UseCellRoutine(SelectionItem item) override;
    void OnUnlocked(const SelectionItem& item) override;

private:
    engine::Routine LoadIconRoutine(SelectionItem item);
    void ShowIcon(const SelectionItem& item, const engine::SpriteRef& icon);

    std::map<std::string, engine::RoutineRef> iconRoutines; ///< by singer; still here when they have ended
};

} // namespace rvx
