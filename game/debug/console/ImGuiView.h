/// An element whose content is built in each frame by Dear ImGui. Its canvas draws it like other elements, but must not
/// have a scaler. Touches and keys come from the engine's input.
#pragma once

#include "engine/ui/Graphic.h"

struct ImGuiContext;

namespace rvx {

class ImGuiView : public engine::Graphic {
public:
    void Draw(engine::Painter& painter) override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDisabled() override;
    void OnDestroyed() override;

protected:
    virtual void Build() = 0; ///< builds the content by calls to ImGui
    float letterSize = 0;     ///< pixels

private:
    void Begin();
    void ChooseFont();
    void FeedInput();

    ImGuiContext* context = nullptr;
    engine::SpriteRef letters; ///< texture with all letters and pictures of ImGui
    bool isTyping = false;     ///< the player types into a field of ImGui
};

} // namespace rvx
