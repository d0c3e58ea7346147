/// A button for one singer of the loop music. A tap puts the singer on the stage, the next one removes it. If the
/// singer isn't downloaded yet, the first tap downloads it.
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
    engine::Ref<engine::Image> icon; ///< the singer's picture; grey while the singer isn't on the stage
    engine::Ref<LoopCharacterSlot> slot;
    std::function<void()> onIconClick;
    engine::Ref<LoopCharacterSlot> tempSlot; ///< the place for the next placement; null: the selected place
    engine::Event<> onIconClickEvent, onSelectEvent, onUnSelectEvent;
    bool isLongTouch = false; ///< true while a finger holds the icon; taps are ignored then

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
