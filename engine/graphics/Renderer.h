/// Draws lists of quads through views. Each window has a renderer of its own. Main thread only.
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

/// How the list of a camera or canvas is drawn. Views are drawn in the order of the calls.
struct View {
    Affine toClip;                    ///< from the units of the list to -1..1, y up
    Rect viewport;                    ///< pixels from the bottom left; empty: the whole target
    std::optional<Color> clear;       ///< fills the viewport first
    std::shared_ptr<Texture> target;  ///< null: the window
    const Material* effect = nullptr; ///< applied to the finished picture of this view

    /// Returns the view of a camera that shows `halfHeight` units above and below `center`, and is turned by `degrees`.
    static View Camera(Vec2 center, float halfHeight, float aspect, float degrees = 0);
    /// Returns a view in which a unit is a pixel and (0, 0) is the bottom left.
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

    /// Draws a whole frame, one layer after the other. Returns false without drawing if the window already shows the
    /// same picture.
    bool DrawFrame(std::span<Layer> layers, const Color& bars);
    /// Makes sure that the next frame is drawn, even if it looks the same.
    void ForgetFrame() { shown = 0; }

    /// Starts a frame that is drawn by single calls of Draw. Clears the whole window, including the bars.
    void BeginFrame(const Color& bars = {0, 0, 0, 1});
    void Draw(const View& view, DrawList& list);
    /// Returns the pixels of the window (only before Present), or those of a texture that was drawn into.
    Bitmap Read(Rect pixels = {}) const;
    Bitmap Read(Texture& drawn) const;

    /// After this call, drawing no longer waits for pages of the atlas. Until a page is read, its pictures are blurred.
    void LoadInBackground();

    const RenderStatistics& Statistics() const { return statistics; } ///< of the last frame that was drawn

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
    uint64_t shown = 0; ///< fingerprint of the frame in the window; 0 if unknown
};

} // namespace engine
