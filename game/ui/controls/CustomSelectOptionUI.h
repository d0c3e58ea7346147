/// Shows one of several objects, with buttons for the next and the previous one.
#pragma once

#include "engine/ui/Button.h"

#include <functional>
#include <vector>

namespace rvx {

class CustomSelectOptionUI : public engine::Component {
public:
    void Describe(engine::Describer&);

    bool isCircleLoop = false; ///< if false, the buttons are hidden at the ends
    std::vector<engine::Ref<engine::Object>> optionObjs;
    engine::Ref<engine::Button> btnNext, btnPrevious;
    engine::Ref<engine::Button> btnSelection; ///< also selects the next object; may be null

    std::function<void(int)> onNextAction, onPreviousAction;

    void SetCurrentSelection(int index); ///< calls neither action
    int GetCurrentSelection() const { return currentIndex; }
    void SelectNext();
    void SelectPrevious();

    void OnStarted() override;

private:
    void Show(int index);

    int currentIndex = -1, optionCount = 0;
};

} // namespace rvx
