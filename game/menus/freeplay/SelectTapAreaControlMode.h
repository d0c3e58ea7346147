/// Asks how the lanes of a lying screen are to be controlled, before a song that is played so. The choice lasts as long
/// as the program runs. Who plays with keys is only asked about the notes' direction.
#pragma once

#include "engine/ui/Image.h"
#include "game/menus/freeplay/ModeSongUI.h"

namespace rvx {

class SelectTapAreaControlMode : public engine::Component {
public:
    using ObjectRef = engine::Ref<engine::Object>;
    using ImageRef = engine::Ref<engine::Image>;

    void Describe(engine::Describer&);

    static inline engine::Ref<SelectTapAreaControlMode> ins; ///< the newest

    ObjectRef container;
    ObjectRef tapAreaControl1, tapAreaControl2, tapAreaControl3, tapAreaControl4; ///< what each looks like
    ImageRef imageButtonControl1, imageButtonControl2, imageButtonControl3, imageButtonControl4;
    std::vector<ObjectRef> onlyForFingers;
    engine::Ref<SelectGameNoteDirection> noteDirection; ///< in place of one on each row
    engine::Ref<GameLandscapeSongUI> songUI;            ///< that has opened this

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
