/// The dialog with a row of boxes that opens before an advertisement.
#pragma once

#include "engine/object/Component.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/ui/animation/CheckBoxAnimation.h"

#include <functional>
#include <vector>

namespace rvx {

class AdAccumulateRewardPopup : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> container;
    engine::Ref<engine::Label> titleTxt;
    engine::Ref<engine::Image> progressImg;
    std::vector<engine::Ref<CheckBoxAnimation>> checkBoxAnimations; ///< those beyond the length of the row are hidden
    engine::Ref<engine::Image> rewardIconImg;
    engine::Ref<engine::Label> rewardDescriptionTxt, numRewardRemainTxt;

    void Show(std::function<void()> goOn);
    void Hide(); ///< calls all waiting callbacks

private:
    void Refresh();

    std::vector<std::function<void()>> pendingCallbacks;
};

} // namespace rvx
