/// The list of singers for one role: the player's singer, the partner between the singers, or the opponent.
#pragma once

#include "game/content/characters/SelectedCharacterResource.h"
#include "game/menus/collections/CharacterSelect.h"
#include "game/progress/skills/SkillContainerController.h"

namespace rvx {

class CharacterResourceCollectionController : public CharacterSelect {
public:
    void Describe(engine::Describer&);

    std::string collectionResourcePath; ///< the last part is the name of the collection
    engine::Ref<SkillContainerController> skillContainer;

    void Reset() override;
    void OnDisabled() override;

    /// Returns the price of the singer at this index of the list, or 0 if the singer costs no coins. One in every few
    /// singers costs coins instead of an advertisement, each more than the one before, up to a maximum.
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
