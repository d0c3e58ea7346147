/// An element whose content is built anew in each frame by Dear ImGui. It draws through the canvas like any other,
/// takes fingers and keys from the engine's input, and belongs on a canvas without a scaler.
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
    virtual void Build() = 0; ///< calls ImGui
    float letterSize = 0;     ///< pixels

private:
    void Begin();
    void ChooseFont();
    void FeedInput();

    ImGuiContext* context = nullptr;
    engine::SpriteRef letters; ///< all of its pictures
    bool isTyping = false;     ///< into one of its fields
};

} // namespace rvx
