/// Types a line out letter by letter and clears it after a while: the lyrics of a song.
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
    bool isPlayAnimation = true; ///< else the line is there at once
    bool autoHideWhenFinish = true;
    int timeDisplayBeforeHide = 0; ///< seconds that the whole line stays

    void Play(const std::string& text);
    void ClearText();

private:
    void OnTypingComplete();

    engine::Tween typing, hiding;
};

} // namespace rvx
