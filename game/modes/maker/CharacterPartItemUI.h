/// The cells of the workshop's list: a part, and a row of parts.
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/List.h"
#include "game/modes/maker/CharacterMakerData.h"

namespace rvx {

using CharacterParts = std::vector<std::shared_ptr<CharacterPartData>>;

class CharacterPartItemUI : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Image> icon;
    std::shared_ptr<CharacterPartData> characterPartData;
    engine::Ref<engine::Object> iconSelected; ///< visible while the part is chosen

    void SetData(std::shared_ptr<CharacterPartData> part);
    void OnClick();
    void SetSelectedState(bool selected) { iconSelected->SetActive(selected); }
};

class CharacterPartItemRowUI : public engine::CellView {
public:
    void Describe(engine::Describer&);

    std::vector<engine::Ref<CharacterPartItemUI>> listCharacterPartItemUIs;
    CharacterParts listCharacterPartData;

    void SetData(CharacterParts parts);
};

} // namespace rvx
