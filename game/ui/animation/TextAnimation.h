/// Shows the lyrics of a song: reveals a line letter by letter, and clears it after a while.
#pragma once

#include "engine/motion/Tween.h"
#include "engine/object/Component.h"
#include "engine/ui/Label.h"

#include <string>

namespace rvx {

class TextAnimation : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::TextElement> textUI;
    bool isPlayAnimation = true; ///< if false, the whole line appears at once
    bool autoHideWhenFinish = true;
    int timeDisplayBeforeHide = 0; ///< seconds until the complete line is cleared

    void Play(const std::string& text);
    void ClearText();

private:
    void OnTypingComplete();

    engine::Tween typing, hiding;
};

} // namespace rvx
