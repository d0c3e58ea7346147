/// A button for one singer of the loop music: puts it on the stage, and takes it off again. One that isn't there yet is
/// fetched by the first tap.
#pragma once

#include "engine/ui/Image.h"
#include "game/content/downloads/DownloadAsset.h"
#include "game/modes/loops/LoopCharacterSlot.h"

#include <functional>

namespace rvx {

enum class LoopCharacterIconState { UnSelected, Selected };

class LoopCharacterIcon : public DownloadAsset {
public:
    void Describe(engine::Describer&);

    LoopCharacterIconState state = LoopCharacterIconState::UnSelected;
    engine::Ref<LoopCharacter> character;
    engine::Ref<engine::Image> icon; ///< its picture: grey while the singer is off the stage
    engine::Ref<LoopCharacterSlot> slot;
    std::function<void()> onIconClick;
    engine::Ref<LoopCharacterSlot> tempSlot; ///< where the next placement goes; none: the selected place
    engine::Event<> onIconClickEvent, onSelectEvent, onUnSelectEvent;
    bool isLongTouch = false; ///< somebody holds it: no tap

    void OnClick();
    void OnSelect();
    void OnUnSelect();
    bool IsSelected() const { return state == LoopCharacterIconState::Selected; }
    void UpdateState();
    void InvokeAllOnClickEvent();
    void ChangeCharacter(engine::Ref<LoopCharacter> newCharacter);
    void SwapCharacter(bool isHorror);

    void OnDownloaded(engine::Ref<engine::Object> loaded) override;
    void OnStarted() override;

private:
    void ShowPicture();
    void Record(engine::Ref<LoopCharacterSlot> place) const;
    void PlaceTwin(engine::Ref<LoopCharacter> twin);
};

} // namespace rvx
