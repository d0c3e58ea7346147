/// Covers the screen with icons that pop in one after the other, on the way out of a play. Taps pop them away. One for
/// the whole run, like SceneLoading: screens that open end both.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/object/Component.h"
#include "engine/object/Event.h"
#include "engine/object/Routine.h"
#include "engine/ui/Image.h"

#include <vector>

namespace rvx {

class SceneLoadingIcon : public engine::Component {
public:
    void Describe(engine::Describer&);

    static engine::Ref<SceneLoadingIcon> Instance();

    void StartLoading();
    void EndLoading();
    void OnClick();
    float AnimTime() const { return animTime; }

    engine::Ref<engine::Object> bg, content;
    engine::Event<> onShow, onHide, onBtnClick;
    float animTime = 0.2f;      ///< seconds in which all icons come, or go
    float iconAnimTime = 0.05f; ///< of a single one
    float scaleTo = 1;
    std::vector<engine::Ref<engine::Image>> loadingImage; ///< the icons, in a new order at each show and tap
    std::vector<engine::SpriteRef> loadingSprites;        ///< of several the last one is never shown
    std::vector<engine::AudioClipRef> soundFxIcons;

    void OnCreated() override;

private:
    engine::Routine ShowIcons();
    engine::Routine Close();
    void PopIn(engine::Ref<engine::Image> icon);
    void PopOut(engine::Ref<engine::Image> icon);
    void PlayIconSound();
    float StepTime() const { return animTime / float(loadingImage.size()); }

    static inline engine::Ref<SceneLoadingIcon> instance;
};

} // namespace rvx
