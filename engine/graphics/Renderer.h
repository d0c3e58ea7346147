/// Draws lists of quads through views. One for each window; everything happens on the main thread.
#pragma once

#include "engine/graphics/Bitmap.h"
#include "engine/graphics/DrawList.h"

#include <memory>
#include <optional>
#include <span>

namespace engine {

class Material;
class Texture;
class Window;

/// What a camera or canvas hands to the renderer. Views are drawn in the order of the calls.
struct View {
    Affine toClip;                    ///< from the units of the list to -1..1, y up
    Rect viewport;                    ///< pixels from the bottom left; empty: all of the target
    std::optional<Color> clear;       ///< fills the viewport first
    std::shared_ptr<Texture> target;  ///< none: the window
    const Material* effect = nullptr; ///< what this view drew is redrawn through it

    /// `halfHeight` units are visible above and below `center`; `degrees` is how far the camera is turned.
    static View Camera(Vec2 center, float halfHeight, float aspect, float degrees = 0);
    /// One unit is one pixel, (0, 0) the bottom left.
    static View Pixels(float width, float height);
};

/// A view with all that it shows.
struct Layer {
    View view;
    DrawList list;
};

struct RenderStatistics {
    int drawCalls = 0, quads = 0, runs = 0;
};

class Renderer {
public:
    explicit Renderer(Window& window);
    ~Renderer();

    /// A whole frame, one layer after the other. False when the window shows just this already: nothing was drawn.
    bool DrawFrame(std::span<Layer> layers, const Color& bars);
    /// The next frame is drawn, whatever it shows.
    void ForgetFrame() { shown = 0; }

    /// For a frame in single steps: before the first view. Clears the whole window, bars included.
    void BeginFrame(const Color& bars = {0, 0, 0, 1});
    void Draw(const View& view, DrawList& list);
    /// What stands on the window now (before it is presented), or on a texture that was drawn into.
    Bitmap Read(Rect pixels = {}) const;
    Bitmap Read(Texture& drawn) const;

    /// From now on drawing doesn't wait for pages of the atlas: what lies on them shows blurred until they are read.
    void LoadInBackground();

    const RenderStatistics& Statistics() const { return statistics; } ///< since BeginFrame

private:
    uint64_t FingerprintOf(std::span<Layer> layers);
    void Clear(const Color& bars);
    void DrawView(const View& view, DrawList& list);
    void DrawWithEffect(const View& view, DrawList& list, const Rect& area);
    void DrawRuns(const Affine& toClip, DrawList& list, const Rect& area);

    struct Device;
    std::unique_ptr<Device> device;
    Window& window;
    RenderStatistics statistics;
    uint64_t shown = 0; ///< fingerprint of the frame on the window; 0: not known
};

} // namespace engine
