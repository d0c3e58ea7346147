/// Covers the screen with icons that appear one after the other, when the player leaves a play. Players can tap icons
/// away. The same overlay is used for the whole run, like SceneLoading, and ScreenReady ends both.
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
    float animTime = 0.2f;      ///< seconds until all icons have appeared, or disappeared
    float iconAnimTime = 0.05f; ///< seconds for a single icon
    float scaleTo = 1;
    std::vector<engine::Ref<engine::Image>> loadingImage; ///< the icons, shuffled when they appear and at each tap
    std::vector<engine::SpriteRef> loadingSprites;        ///< the last one of several is never shown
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
