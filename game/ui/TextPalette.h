/// Replaces the plain colours that texts name by those of `content/art/palette.md`, which are readable on panels and
/// rows.
#pragma once

#include "engine/object/Component.h"
#include "engine/text/TagColors.h"

namespace rvx {

struct TextColor : engine::TagColor {
    void Describe(engine::Describer&);
};

class TextPalette : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::vector<TextColor> colors;

    void OnCreated() override { engine::SetTagColors({colors.begin(), colors.end()}); }
    void OnDestroyed() override { engine::SetTagColors({}); }
};

} // namespace rvx
