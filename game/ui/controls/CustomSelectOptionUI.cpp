/*
 * Keeps one index into a list of objects and activates only the object at that index. The buttons
 * step through SelectNext and SelectPrevious, which report the new index to a callback, while
 * SetCurrentSelection changes it silently. All of them end in Show.
 */
#include "game/ui/controls/CustomSelectOptionUI.h"

#include "engine/object/Describe.h"

namespace rvx {

using namespace engine;

DESCRIBE(CustomSelectOptionUI)
{
    FIELDS(isCircleLoop, optionObjs, btnNext, btnPrevious, btnSelection)
    RUNTIME(currentIndex)
    CALLABLE(SetCurrentSelection, SelectNext, SelectPrevious)
}

void CustomSelectOptionUI::OnStarted()
{
    // Counted once. Until then the count is 0, so selections made earlier are ignored.
    optionCount = int(optionObjs.size());
    const auto bind = [this](const Ref<Button>& button, void (CustomSelectOptionUI::*step)()) {
        if (!button)
            return;
        // Empties the event first, so that a click makes just the one step bound here.
        button->click.calls.clear();
        button->click.RemoveAll();
        button->click.Add(this, [this, step] { (this->*step)(); });
    };
    bind(btnNext, &CustomSelectOptionUI::SelectNext);
    bind(btnPrevious, &CustomSelectOptionUI::SelectPrevious);
    bind(btnSelection, &CustomSelectOptionUI::SelectNext);
    SetCurrentSelection(0);
}

void CustomSelectOptionUI::SetCurrentSelection(int index)
{
    // The index starts at -1, so the first call with 0 isn't taken for a repetition.
    if (index >= 0 && index < optionCount && index != currentIndex)
        Show(index);
}

void CustomSelectOptionUI::Show(int index)
{
    currentIndex = index;
    for (int i = 0; i < optionCount; ++i)
        optionObjs[size_t(i)]->SetActive(i == currentIndex);
    if (isCircleLoop)
        return;
    btnNext->GetObject().SetActive(currentIndex < optionCount - 1);
    btnPrevious->GetObject().SetActive(currentIndex > 0);
}

void CustomSelectOptionUI::SelectNext()
{
    if (optionCount == 0 || (!isCircleLoop && currentIndex >= optionCount - 1))
        return;
    Show((currentIndex + 1) % optionCount);
    if (onNextAction)
        onNextAction(currentIndex);
}

void CustomSelectOptionUI::SelectPrevious()
{
    if (optionCount == 0 || (!isCircleLoop && currentIndex <= 0))
        return;
    // Adding the count avoids a negative remainder: with 3 options, index 0 leads to (0 + 3 - 1) %
    // 3 = 2.
    Show((currentIndex + optionCount - 1) % optionCount);
    if (onPreviousAction)
        onPreviousAction(currentIndex);
}

} // namespace rvx
