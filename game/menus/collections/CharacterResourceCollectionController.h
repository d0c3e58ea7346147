/// The singers for one role: the player's, the one between them, or the opponent.
#pragma once

#include "game/content/characters/SelectedCharacterResource.h"
#include "game/menus/collections/CharacterSelect.h"
#include "game/progress/skills/SkillContainerController.h"

namespace rvx {

class CharacterResourceCollectionController : public CharacterSelect {
public:
    void Describe(engine::Describer&);

    std::string collectionResourcePath; ///< its last part names the collection
    engine::Ref<SkillContainerController> skillContainer;

    void Reset() override;
    void OnDisabled() override;

    /// Every so many singers that an advertisement could open cost coins in its place, each more than the last.
    static int CoinPrice(const CharacterResource& resource, int place);

protected:
    Items MakeItems() override;
    std::string_view GuideText() const override;
    engine::Routine LoadPreviewRoutine(SelectionItem item) override;
    void SetupPreview(ObjectRef preview, SelectionItem item) override;
    void OnReselectCell() override;
    engine::Routine UseCellRoutine(SelectionItem item) override;

private:
    void ShowSkills(const SelectionItem& item);
};

} // namespace rvx
