/// Singers of moving pictures, made by the player or by others: one list for all three roles.
#pragma once

#include "game/menus/collections/CharacterResourceCollectionController.h"

namespace rvx {

class CustomCharacterListController : public CharacterResourceCollectionController {
public:
    using Resources = std::vector<engine::AssetRef<CharacterResource>>;

    void Describe(engine::Describer&);

    std::vector<engine::SpriteRef> spritesIcon; ///< of the roles: the player's, the one between, the opponent
    engine::Ref<engine::Image> imgIconType;     ///< of the present one
    engine::SpriteRef missingIcon;              ///< for who has none, or none yet
    int characterTypeIndex = 0;

    static Resources LoadCharacterList(); ///< made here; one without its file is left out
    static Resources All();               ///< and those of the server's list
    void OnSwitchCharacterType();

protected:
    Items MakeItems() override;
    engine::Routine LoadPreviewRoutine(SelectionItem item) override;
    engine::Routine UseCellRoutine(SelectionItem item) override;
    void OnUnlocked(const SelectionItem& item) override;

private:
    engine::Routine LoadIconRoutine(SelectionItem item);
    void ShowIcon(const SelectionItem& item, const engine::SpriteRef& icon);

    engine::RoutineRef iconRoutine;
};

} // namespace rvx
