/*
 * Plays one line at a time through two timed steps: typing raises the revealed share of the text
 * from 0 to 1, then hiding waits and clears it. Both steps end in callbacks on this object, and
 * Play restarts the chain.
 */
#include "game/ui/animation/TextAnimation.h"

#include "engine/object/Describe.h"
#include "engine/text/TextReveal.h"

namespace rvx {

using namespace engine;

DESCRIBE(TextAnimation)
{
    OPEN_CLASS()
    FIELDS(textUI, isPlayAnimation, autoHideWhenFinish, timeDisplayBeforeHide)
    CALLABLE(Play, ClearText)
}

void TextAnimation::Play(const std::string& text)
{
    GetObject().SetActive(true);
    typing.Kill();
    // Without this, the pending clearing of the previous line would empty the new one too early.
    hiding.Kill();
    if (!textUI)
        return;
    textUI->SetText(text);
    if (!isPlayAnimation) {
        textUI->SetRevealed(TextLayout::All);
        return OnTypingComplete();
    }
    textUI->SetRevealed(0);
    auto show = [this](float progress) { textUI->SetRevealed(RevealedCharacters(textUI->Characters(), progress)); };
    typing = Change(this, 0.0f, 1, RevealTime(text), show).OnComplete([this] { OnTypingComplete(); });
}

void TextAnimation::OnTypingComplete()
{
    if (!autoHideWhenFinish)
        return;
    if (timeDisplayBeforeHide <= 0)
        return ClearText();
    hiding = CallLater(this, float(timeDisplayBeforeHide), [this] { ClearText(); });
}

void TextAnimation::ClearText()
{
    if (textUI)
        textUI->SetText("");
}

} // namespace rvx
