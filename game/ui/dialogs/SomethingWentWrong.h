/// A panel of one screen that shows a message until the player closes it. The template is `ui/Notice`.
#pragma once

#include "engine/object/Component.h"
#include "engine/ui/Label.h"

namespace rvx {

class SomethingWentWrong : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Label> txtContent;

    void ShowWarning(std::string_view text);
    void Hide() { GetObject().SetActive(false); }
};

} // namespace rvx
