/// Before a song in landscape, asks how to control the lanes by touch. The choice is stored. Players who use keys are
/// only asked for the direction of the notes.
#pragma once

#include "engine/ui/Image.h"
#include "game/menus/freeplay/ModeSongUI.h"

namespace rvx {

class SelectTapAreaControlMode : public engine::Component {
public:
    using ObjectRef = engine::Ref<engine::Object>;
    using ImageRef = engine::Ref<engine::Image>;

    void Describe(engine::Describer&);

    static inline engine::Ref<SelectTapAreaControlMode> ins; ///< the newest object

    ObjectRef container;
    ObjectRef tapAreaControl1, tapAreaControl2, tapAreaControl3, tapAreaControl4; ///< previews of the four ways
    ImageRef imageButtonControl1, imageButtonControl2, imageButtonControl3, imageButtonControl4;
    std::vector<ObjectRef> onlyForFingers;
    engine::Ref<SelectGameNoteDirection> noteDirection; ///< used instead of a selector in each row
    engine::Ref<GameLandscapeSongUI> songUI;            ///< the row that has opened this dialog

    void Show(engine::Ref<GameLandscapeSongUI> row);
    void Hide() { container->SetActive(false); }
    void OnSelectControlMode1() { Select(1); }
    void OnSelectControlMode2() { Select(2); }
    void OnSelectControlMode3() { Select(3); }
    void OnSelectControlMode4() { Select(4); }
    void OnPlaySong();

    void OnCreated() override { ins = this; }
    void OnStarted() override;

private:
    void Select(int mode);
    void UpdateControlModeView(int mode);
};

} // namespace rvx
