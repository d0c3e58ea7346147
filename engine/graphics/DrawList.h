/// What one camera or canvas shows in a frame, in any order of adding. Sprites, interface, text, meshes and particles
/// all come here as quads; the renderer sorts and draws them. Plain data: it works without a window.
#pragma once

#include "engine/base/Math.h"
#include "engine/graphics/Sprite.h"
#include "engine/text/TextLayout.h"

#include <cstdint>
#include <span>
#include <vector>

namespace engine {

class Material;

/// Later in the picture = larger order, then nearer to the camera, then later in the tree. Equal keys keep the order in
/// which they were added, so a canvas adds all its elements under the key of the canvas.
struct DrawKey {
    int order = 0;
    float distance = 0;
    uint32_t tree = 0;
    constexpr bool operator==(const DrawKey&) const = default;
};

/// How the next picture is drawn. A material must live until the list is drawn, a clip only during the call.
struct DrawStyle {
    DrawKey key;
    Color color;
    const Material* material = nullptr; ///< none: plain
    const Rect* clip = nullptr;         ///< in the units of the list (world units or canvas pixels)
};

enum class FillMethod { Horizontal, Vertical, Radial90, Radial180, Radial360 };

/// The visible part of a picture. `origin`: 0 = left or bottom, 1 = right or top; for Radial360 the side at which it
/// starts: 0 bottom, 1 right, 2 top, 3 left; for Radial90 the corner from the bottom left on, clockwise; for Radial180
/// the side in whose middle the hand turns: 0 bottom, 1 left, 2 top, 3 right.
struct Fill {
    FillMethod method = FillMethod::Horizontal;
    int origin = 0;
    float amount = 1;
    bool clockwise = true;
};

struct MeshVertex {
    Vec2 place;
    Vec2 uv; ///< 0..1 over the whole picture, from the bottom left
    Color color;
};

class DrawList {
public:
    void Clear();
    bool Empty() const { return quads.empty(); }

    /// The picture in its own size around its pivot. Mirror with a negative scale in `toWorld`.
    void Add(const DrawStyle& style, const Sprite& sprite, const Affine& toWorld);
    /// The picture stretched over a rectangle.
    void AddStretched(const DrawStyle& style, const Sprite& sprite, const Affine& toWorld, const Rect& place);
    /// Corners keep their size, edges and middle are stretched. `borderScale`: units for each pixel of the border.
    void AddSliced(const DrawStyle& style, const Sprite& sprite, const Affine& toWorld, const Rect& place,
                   float borderScale, bool withCenter = true);
    /// Repeated from the bottom left, each copy `tile` large.
    void AddTiled(const DrawStyle& style, const Sprite& sprite, const Affine& toWorld, const Rect& place, Vec2 tile);
    void AddFilled(const DrawStyle& style, const Sprite& sprite, const Affine& toWorld, const Rect& place,
                   const Fill& fill);
    /// A rectangle of one colour.
    void AddRect(const DrawStyle& style, const Affine& toWorld, const Rect& place);
    /// Letters as a TextLayout places them; their colours are multiplied with that of the style.
    void AddGlyphs(const DrawStyle& style, const Affine& toWorld, std::span<const GlyphQuad> glyphs);
    /// Triangles by threes of indices. Without a sprite they are plain colour.
    void AddMesh(const DrawStyle& style, const Sprite* sprite, const Affine& toWorld,
                 std::span<const MeshVertex> vertices, std::span<const uint16_t> indices);

    // For the renderer.

    struct Vertex {
        float x, y, u, v;
        uint32_t color; ///< premultiplied
    };
    struct Quad {
        Vertex corner[4]; ///< around the edge; triangles repeat the last one
    };
    struct State {
        Texture* texture = nullptr; ///< none: a page
        const Material* material = nullptr;
        int page = 0; ///< of the atlas, the glyphs, or the white one; see PageStore
        bool operator==(const State&) const = default;
    };
    /// Neighbouring quads of one key and state.
    struct Run {
        uint32_t firstQuad, quadCount;
        uint16_t state;
        bool opaque;
    };

    /// Sorts, and writes two triangles for each quad from the rearmost on.
    void WriteIndices(std::vector<uint32_t>& indices);
    const std::vector<uint32_t>& Order() const { return order; } ///< numbers of the runs, after sorting
    const std::vector<Quad>& Quads() const { return quads; }
    const std::vector<Run>& Runs() const { return runs; }
    const std::vector<State>& States() const { return states; }

private:
    void Sort();

    struct Picture;
    struct Sorted {
        uint64_t major;
        uint32_t tree, run;
    };

    Picture Begin(const DrawStyle& style, const Sprite& sprite, const Affine& toWorld);
    uint16_t StateOf(const std::shared_ptr<Texture>& texture, const Material* material, int page);
    void Open(const DrawStyle& style, const std::shared_ptr<Texture>& texture, int page, bool opaque);
    void Emit(const Rect* clip, const Quad& quad);
    void EmitPolygon(const Vertex* corner, int count);
    void EmitPart(const DrawStyle& style, const Picture& picture, const Rect& place, const Rect& part);

    std::vector<Quad> quads;
    std::vector<Run> runs;
    std::vector<Sorted> keys, scratch;
    std::vector<uint32_t> order;
    std::vector<State> states;
    std::vector<std::shared_ptr<Texture>> held;
    DrawKey lastKey;
};

} // namespace engine
