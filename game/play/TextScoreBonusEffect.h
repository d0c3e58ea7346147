/// Shows how well a note was hit: a word, the digits of the combo and a line of text.
#pragma once

#include "engine/object/Component.h"
#include "engine/ui/Label.h"
#include "engine/view/SpriteRenderer.h"

#include <string>
#include <vector>

namespace rvx {

class TextScoreBonusEffect : public engine::Component {
public:
    void Describe(engine::Describer&);

    /// From best to worst. A miss has none.
    enum JudgementKind { PERFECT, GOOD, COOL, BAD };

    engine::Color colorEffectBad, colorEffectCool, colorEffectGood, colorEffectPerfect;
    engine::Ref<engine::Object> gTextBad, gTextCool, gTextGood, gTextPerfect;
    engine::Ref<engine::Object> container; ///< of everything; without one a short form is shown
    engine::Ref<engine::Object> ratingContainer;
    engine::Ref<engine::Object> comboContainer;
    engine::Ref<engine::Label> mainText;
    std::vector<engine::Ref<engine::SpriteRenderer>> numSprites; ///< from the left
    std::vector<engine::SpriteRef> numSpritesSource;             ///< 0 to 9
    std::string id = "default-id";                               ///< its pool: different looks have different ids
};

} // namespace rvx
