/// Everything that one camera or canvas shows in a frame. Sprites, interface, text, meshes and particles are added as
/// quads, in any order; the renderer sorts and draws them. Works without a window.
#pragma once

#include "engine/base/Math.h"
#include "engine/graphics/Sprite.h"
#include "engine/text/TextLayout.h"

#include <cstdint>
#include <span>
#include <vector>

namespace engine {

class Material;

/// Decides what covers what: a larger order is in front, then what is nearer to the camera, then what comes later in
/// the object tree. Pictures with equal keys are drawn in the order in which they were added, so a canvas adds all its
/// elements with the key of the canvas.
struct DrawKey {
    int order = 0;
    float distance = 0;
    uint32_t tree = 0;
    constexpr bool operator==(const DrawKey&) const = default;
};

/// How a picture is drawn. The material must exist until the list is drawn, the clip only during the call that adds the
/// picture.
struct DrawStyle {
    DrawKey key;
    Color color;
    const Material* material = nullptr; ///< null: no material
    const Rect* clip = nullptr;         ///< the visible area, in the units of the list (world units or canvas pixels)
};

enum class FillMethod { Horizontal, Vertical, Radial90, Radial180, Radial360 };

/// The visible part of a picture. `origin` is the place from which it grows:
/// Horizontal, Vertical: 0 = left or bottom, 1 = right or top.
/// Radial90: the corner around which its edge turns, clockwise from 0 = bottom left.
/// Radial180: the side in whose middle its edge turns, 0 = bottom, 1 = left, 2 = top, 3 = right.
/// Radial360: the side at which it starts, 0 = bottom, 1 = right, 2 = top, 3 = left.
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

    /// Adds the picture in its own size around its pivot. To mirror it, use a negative scale in `toWorld`.
    void Add(const DrawStyle& style, const Sprite& sprite, const Affine& toWorld);
    /// Adds the picture, stretched over a rectangle.
    void AddStretched(const DrawStyle& style, const Sprite& sprite, const Affine& toWorld, const Rect& place);
    /// Adds the picture in nine parts: the corners keep their size, the edges and the middle are stretched.
    /// `borderScale` is the number of units for each pixel of the border.
    void AddSliced(const DrawStyle& style, const Sprite& sprite, const Affine& toWorld, const Rect& place,
                   float borderScale, bool withCenter = true);
    /// Fills the rectangle with copies of the picture, beginning at the bottom left. `tile` is the size of a copy.
    void AddTiled(const DrawStyle& style, const Sprite& sprite, const Affine& toWorld, const Rect& place, Vec2 tile);
    void AddFilled(const DrawStyle& style, const Sprite& sprite, const Affine& toWorld, const Rect& place,
                   const Fill& fill);
    /// Adds a rectangle in the colour of the style.
    void AddRect(const DrawStyle& style, const Affine& toWorld, const Rect& place);
    /// Adds letters that a TextLayout has placed. Their colours are multiplied by the colour of the style.
    void AddGlyphs(const DrawStyle& style, const Affine& toWorld, std::span<const GlyphQuad> glyphs);
    /// Adds triangles, each given by three indices. Without a sprite they have plain colours.
    void AddMesh(const DrawStyle& style, const Sprite* sprite, const Affine& toWorld,
                 std::span<const MeshVertex> vertices, std::span<const uint16_t> indices);

    // For the renderer.

    struct Vertex {
        float x, y, u, v;
        uint32_t color; ///< premultiplied
    };
    struct Quad {
        Vertex corner[4]; ///< in order around the edge; a triangle repeats its last corner
    };
    struct State {
        Texture* texture = nullptr; ///< null: the picture is on a page
        const Material* material = nullptr;
        int page = 0; ///< of the atlas, of the glyphs, or WhitePage
        bool operator==(const State&) const = default;
    };
    /// Quads that were added one after the other with the same key and state.
    struct Run {
        uint32_t firstQuad, quadCount;
        uint16_t state;
        bool opaque;
    };

    /// Sorts the list, then writes the indices of two triangles for each quad, beginning with the rearmost one.
    void WriteIndices(std::vector<uint32_t>& indices);
    /// Returns the numbers of the runs, the rearmost first. Valid after WriteIndices.
    const std::vector<uint32_t>& Order() const { return order; }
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
