/*
 * Turns pictures, text and meshes into quads, grouped into runs that share one key, state and
 * opacity. Sprites and meshes go through Begin, which works out texture, colour and uv mapping and
 * opens a run; glyphs call Open directly. The quads are then cut to the clip, if there is one, and
 * counted in the last run, so a run must be open before anything is emitted. WriteIndices sorts
 * the runs, not the quads, and writes the indices in that order.
 */
#include "engine/graphics/DrawList.h"

#include "engine/base/Log.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/PageStore.h"
#include "engine/graphics/Texture.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <set>
#include <utility>

namespace engine {

using Vertex = DrawList::Vertex;

namespace {

/// Returns the premultiplied colour in four bytes. If `adds` is true, its alpha is 0: drawing it then adds light,
/// without a blending mode of its own.
uint32_t Pack(const Color& color, bool adds = false)
{
    // Clamps after the multiplication by alpha, so a bright colour keeps its strength: red 2 at
    // alpha 0.5 gives 255. The 0.5 rounds to the nearest byte, because the conversion drops the
    // fraction.
    auto byte = [](float value) { return uint32_t(Clamp01(value) * 255 + 0.5f); };
    float a = Clamp01(color.a);
    return byte(color.r * a) | byte(color.g * a) << 8 | byte(color.b * a) << 16 | (adds ? 0 : byte(a)) << 24;
}

uint32_t MixColors(uint32_t a, uint32_t b, float t)
{
    if (a == b)
        return a;
    uint32_t result = 0;
    for (int shift = 0; shift < 32; shift += 8)
        result |= uint32_t(Lerp(float(a >> shift & 255), float(b >> shift & 255), t) + 0.5f) << shift;
    return result;
}

Vertex Mix(const Vertex& a, const Vertex& b, float t)
{
    return {Lerp(a.x, b.x, t), Lerp(a.y, b.y, t), Lerp(a.u, b.u, t), Lerp(a.v, b.v, t), MixColors(a.color, b.color, t)};
}

/// A convex shape; each cut adds one corner at most.
struct Polygon {
    // Enough for the longest path: AddFilled starts with 4 corners and makes 2 + 4 + 4 cuts, so at
    // most 14. Push doesn't check the limit; count again before adding cuts.
    std::array<Vertex, 16> corner;
    int count = 0;

    void Push(const Vertex& vertex) { corner[size_t(count++)] = vertex; }
    /// Keeps the side where normal * point >= offset.
    void Cut(Vec2 normal, float offset);
    void CutToRect(const Rect& rect);
};

// Walks around the edge, keeps the corners inside and adds one wherever the line is crossed.
// EmitPolygon relies on the order staying intact.
void Polygon::Cut(Vec2 normal, float offset)
{
    Polygon kept;
    auto inside = [&](const Vertex& v) { return normal.x * v.x + normal.y * v.y - offset; };
    for (int i = 0; i < count; ++i) {
        const Vertex &from = corner[size_t(i)], &to = corner[size_t((i + 1) % count)];
        float a = inside(from), b = inside(to);
        if (a >= 0)
            kept.Push(from);
        // The signs differ, so a - b can't be 0. With a = 3 and b = -1, t is 0.75. A corner
        // exactly on the line may appear twice, which adds no area.
        if ((a >= 0) != (b >= 0))
            kept.Push(Mix(from, to, a / (a - b)));
    }
    *this = kept;
}

void Polygon::CutToRect(const Rect& rect)
{
    Cut({1, 0}, rect.x);
    Cut({-1, 0}, -rect.Right());
    Cut({0, 1}, rect.y);
    Cut({0, -1}, -rect.Top());
}

// Has no texture, so its state is found by WhitePage. Because it counts as opaque, a rectangle
// whose colour has full alpha can give an opaque run.
const Sprite& White()
{
    static const Sprite white = [] {
        Sprite sprite;
        sprite.size = {1, 1};
        sprite.page = WhitePage;
        sprite.source = {0, 0, 1, 1};
        sprite.kept = {0, 0, 1, 1};
        sprite.opaque = true;
        return sprite;
    }();
    return white;
}

uint64_t Major(const DrawKey& key)
{
    uint32_t bits = std::bit_cast<uint32_t>(key.distance + 0.0f);
    // Makes floats comparable as unsigned numbers: distance 1 gives 0xbf800000, distance 2 gives
    // 0xc0000000. The inversion below then puts the farther one first, and flipping the top bit of
    // the order puts negative orders before positive ones.
    uint32_t rising = bits ^ (bits >> 31 ? 0xffffffffu : 0x80000000u);
    return uint64_t(uint32_t(key.order) ^ 0x80000000u) << 32 | uint32_t(~rising);
}

} // namespace

/// A sprite with its place on the texture. Computes the corners of the quads that show parts of it.
struct DrawList::Picture {
    // These are references, so a Picture must not outlive the sprite and transform it was made
    // from.
    const Sprite& sprite;
    const Affine& toWorld;
    Rect kept;
    Vec2 uvScale, uvOffset; ///< convert picture pixels to 0..1 on the texture
    uint32_t color;

    Vertex At(Vec2 place, Vec2 pixel) const
    {
        Vec2 world = toWorld.Apply(place);
        return {world.x, world.y, pixel.x * uvScale.x + uvOffset.x, pixel.y * uvScale.y + uvOffset.y, color};
    }
};

// Also gives up the references to the textures. `order` keeps the numbers of the old runs until
// the next sort.
void DrawList::Clear()
{
    quads.clear();
    runs.clear();
    keys.clear();
    states.clear();
    held.clear();
}

uint16_t DrawList::StateOf(const std::shared_ptr<Texture>& texture, const Material* material, int page)
{
    // With a texture, the page is set to 0, so that it can't split pictures with the same texture
    // into several states.
    const State wanted{texture.get(), material, texture ? 0 : page};
    for (size_t i = states.size(); i-- > 0;)
        if (states[i] == wanted)
            return uint16_t(i);
    states.push_back(wanted);
    // State has just a raw pointer; this reference keeps the texture alive until Clear.
    if (texture)
        held.push_back(texture);
    return uint16_t(states.size() - 1);
}

void DrawList::Open(const DrawStyle& style, const std::shared_ptr<Texture>& texture, int page, bool opaque)
{
    // A material whose shader is colorOnly is left out of the state, so pictures with it can share
    // a run with those that have none.
    const Material* material = style.material && !style.material->GetShader()->colorOnly ? style.material : nullptr;
    uint16_t state = StateOf(texture, material, page);
    // Compares with the last run only. An equal key further back gets another run, which the
    // stable sort later places behind the first. The test for empty runs is needed because lastKey
    // survives Clear.
    if (!runs.empty() && lastKey == style.key && runs.back().state == state && runs.back().opaque == opaque)
        return;
    lastKey = style.key;
    keys.push_back({Major(style.key), style.key.tree, uint32_t(runs.size())});
    runs.push_back({uint32_t(quads.size()), 0, state, opaque});
}

DrawList::Picture DrawList::Begin(const DrawStyle& style, const Sprite& sprite, const Affine& toWorld)
{
    Color color = style.color;
    bool adds = false;
    std::shared_ptr<Texture> replaced;
    if (style.material) {
        const Shader& shader = *style.material->GetShader();
        adds = shader.colorOnly && shader.blend == Blend::Add;
        if (shader.colorOnly)
            color = color * style.material->GetColor("_Color");
        replaced = style.material->GetTexture("_MainTex");
    }
    const std::shared_ptr<Texture>& texture = replaced ? replaced : sprite.texture;
    Vec2 texels =
        texture ? Vec2{float(texture->Width()), float(texture->Height())} : Vec2{AtlasPageSize, AtlasPageSize};
    // The sprite's flag says nothing about a replacing texture, and added light or a translucent
    // colour shows what is behind, so these rule out an opaque run.
    Open(style, texture, sprite.page, sprite.opaque && !replaced && !adds && color.a >= 1);
    Rect source = replaced ? Rect{0, 0, texels.x, texels.y} : sprite.source;
    Rect kept = replaced ? Rect{0, 0, sprite.size.x, sprite.size.y} : sprite.kept;
    // Chosen so that pixel * scale + offset maps `kept` onto `source`. On a texture 200 wide, with
    // kept from 2 to 12 and source from 100 to 110, scale is 0.005 and offset 0.49, so pixel 2
    // gives 0.5, which is texel 100.
    Vec2 scale{source.width / kept.width / texels.x, source.height / kept.height / texels.y};
    Vec2 offset{source.x / texels.x - kept.x * scale.x, source.y / texels.y - kept.y * scale.y};
    return {sprite, toWorld, kept, scale, offset, Pack(color, adds)};
}

void DrawList::Emit(const Rect* clip, const Quad& quad)
{
    if (clip) {
        Polygon polygon;
        for (const Vertex& vertex : quad.corner)
            polygon.Push(vertex);
        polygon.CutToRect(*clip);
        EmitPolygon(polygon.corner.data(), polygon.count);
        return;
    }
    quads.push_back(quad);
    ++runs.back().quadCount;
}

/// Adds the polygon as a fan of quads. If a single triangle is left at the end, repeats its last corner.
void DrawList::EmitPolygon(const Vertex* corner, int count)
{
    // Five corners give the quads 0, 1, 2, 3 and 0, 3, 4, 4. Fewer than three, as after a complete
    // cut, give nothing.
    for (int i = 1; i + 1 < count; i += 2) {
        quads.push_back({{corner[0], corner[i], corner[i + 1], corner[std::min(i + 2, count - 1)]}});
        ++runs.back().quadCount;
    }
}

/// Adds `part` of the picture (in its pixels), stretched over `place`. Leaves out the transparent edges that the atlas
/// has cut off.
void DrawList::EmitPart(const DrawStyle& style, const Picture& picture, const Rect& place, const Rect& part)
{
    const Rect& kept = picture.kept;
    float left = std::max(part.x, kept.x), right = std::min(part.Right(), kept.Right());
    float bottom = std::max(part.y, kept.y), top = std::min(part.Top(), kept.Top());
    // Also catches a part without width or height, such as a slice whose border is 0, before the
    // divisions below.
    if (left >= right || bottom >= top)
        return;
    Vec2 scale{place.width / part.width, place.height / part.height};
    // Shrinks the place in proportion: if a part from 0 to 10 covers 0 to 20 and `kept` begins at
    // 2, the quad begins at 4.
    float x0 = place.x + (left - part.x) * scale.x, x1 = place.x + (right - part.x) * scale.x;
    float y0 = place.y + (bottom - part.y) * scale.y, y1 = place.y + (top - part.y) * scale.y;
    Emit(style.clip, {{picture.At({x0, y0}, {left, bottom}), picture.At({x1, y0}, {right, bottom}),
                       picture.At({x1, y1}, {right, top}), picture.At({x0, y1}, {left, top})}});
}

void DrawList::Add(const DrawStyle& style, const Sprite& sprite, const Affine& toWorld)
{
    AddStretched(style, sprite, toWorld, sprite.Bounds());
}

void DrawList::AddStretched(const DrawStyle& style, const Sprite& sprite, const Affine& toWorld, const Rect& place)
{
    EmitPart(style, Begin(style, sprite, toWorld), place, {0, 0, sprite.size.x, sprite.size.y});
}

void DrawList::AddSliced(const DrawStyle& style, const Sprite& sprite, const Affine& toWorld, const Rect& place,
                         float borderScale, bool withCenter)
{
    const Border& border = sprite.border;
    // If the borders don't fit, all are scaled down by the same factor, so that opposite corners don't overlap and keep
    // their shape.
    float fitX = place.width / std::max(place.width, (border.left + border.right) * borderScale);
    float fitY = place.height / std::max(place.height, (border.bottom + border.top) * borderScale);
    // With a width of 30, two borders of 20 and a borderScale of 1, fitX is 0.75. If the height
    // fits, both borders shrink to 15 and meet.
    float scale = borderScale * std::min(fitX, fitY);

    const float x[] = {place.x, place.x + border.left * scale, place.Right() - border.right * scale, place.Right()};
    const float y[] = {place.y, place.y + border.bottom * scale, place.Top() - border.top * scale, place.Top()};
    const float u[] = {0, border.left, sprite.size.x - border.right, sprite.size.x};
    const float v[] = {0, border.bottom, sprite.size.y - border.top, sprite.size.y};
    Picture picture = Begin(style, sprite, toWorld);
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            if (withCenter || row != 1 || column != 1)
                EmitPart(style, picture, {x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]},
                         {u[column], v[row], u[column + 1] - u[column], v[row + 1] - v[row]});
}

/// Logs the warning only once for each picture, because the picture is drawn in every frame.
static void TellTooManyTiles(const std::string& name)
{
    static std::set<std::string> told;
    if (told.insert(name).second)
        LogWarning("the picture {} is stretched, because it would be repeated too often", name);
}

void DrawList::AddTiled(const DrawStyle& style, const Sprite& sprite, const Affine& toWorld, const Rect& place,
                        Vec2 tile)
{
    constexpr float MostTiles = 100'000; // quads in the list, including those of other pictures
    const float columns = std::ceil(place.width / tile.x), rows = std::ceil(place.height / tile.y);
    // The comparisons are negated so that NaN, as from 0 / 0, also leads to the stretched picture.
    // The count is a float, so a huge one can't wrap around.
    if (!(tile.x > 0 && tile.y > 0) || !(float(quads.size()) + columns * rows <= MostTiles)) {
        TellTooManyTiles(sprite.name);
        return AddStretched(style, sprite, toWorld, place);
    }
    Picture picture = Begin(style, sprite, toWorld);
    for (float y = 0; y < place.height; y += tile.y)
        for (float x = 0; x < place.width; x += tile.x) {
            // The last copy is cut, not squeezed: a width of 25 with tiles of 10 ends with a part
            // of 5, which shows the left half of the picture.
            Vec2 part{std::min(tile.x, place.width - x), std::min(tile.y, place.height - y)};
            EmitPart(style, picture, {place.x + x, place.y + y, part.x, part.y},
                     {0, 0, sprite.size.x * part.x / tile.x, sprite.size.y * part.y / tile.y});
        }
}

namespace {

Rect StraightPart(const Fill& fill, Vec2 size)
{
    float amount = Clamp01(fill.amount);
    if (fill.method == FillMethod::Horizontal)
        return {fill.origin ? size.x * (1 - amount) : 0, 0, size.x * amount, size.y};
    return {0, fill.origin ? size.y * (1 - amount) : 0, size.x, size.y * amount};
}

/// The edge of a radial fill, which turns like the hand of a clock: its centre in 0..1 of the picture, its first
/// direction (degrees, counter-clockwise from the right) and how far it turns until the picture is full.
struct Hand {
    Vec2 center;
    float start, sweep;
};

Hand HandOf(const Fill& fill)
{
    const int origin = fill.origin & 3;
    if (fill.method == FillMethod::Radial360)
        return {{0.5f, 0.5f}, float(origin) * 90 - 90, 360};
    if (fill.method == FillMethod::Radial180) {
        const Vec2 sides[] = {{0.5f, 0}, {0, 0.5f}, {0.5f, 1}, {1, 0.5f}};
        const float counterClockwise[] = {0, -90, 180, 90}; // the first direction if the fill turns counter-clockwise
        // A clockwise fill begins at the other end of the same half turn: from the bottom side it
        // runs from 180 degrees down to 0 instead of from 0 up to 180.
        return {sides[origin], counterClockwise[origin] + (fill.clockwise ? 180.0f : 0.0f), 180};
    }
    const Vec2 corners[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    const float counterClockwise[] = {0, -90, 180, 90};
    return {corners[origin], counterClockwise[origin] + (fill.clockwise ? 90.0f : 0.0f), 90};
}

} // namespace

void DrawList::AddFilled(const DrawStyle& style, const Sprite& sprite, const Affine& toWorld, const Rect& place,
                         const Fill& fill)
{
    if (!(fill.amount > 0))
        return;
    if (fill.amount >= 1)
        return AddStretched(style, sprite, toWorld, place);
    Picture picture = Begin(style, sprite, toWorld);
    Vec2 scale{place.width / sprite.size.x, place.height / sprite.size.y};
    if (fill.method == FillMethod::Horizontal || fill.method == FillMethod::Vertical) {
        Rect part = StraightPart(fill, sprite.size);
        return EmitPart(
            style, picture,
            {place.x + part.x * scale.x, place.y + part.y * scale.y, part.width * scale.x, part.height * scale.y},
            part);
    }

    // Draws wedges of at most 90 degrees, because those are convex. Each is the picture cut along two hands, in 0..1 of
    // the picture.
    const Hand hand = HandOf(fill);
    const float turn = fill.clockwise ? -1.0f : 1.0f;
    const float total = hand.sweep * fill.amount;
    const Rect kept{picture.kept.x / sprite.size.x, picture.kept.y / sprite.size.y, picture.kept.width / sprite.size.x,
                    picture.kept.height / sprite.size.y};
    // For example, 0.375 of a full turn is 135 degrees: a wedge of 90 and one of 45.
    for (float from = 0; from < total; from += 90) {
        float a = (hand.start + turn * from) * DegreesToRadians;
        float b = (hand.start + turn * std::min(from + 90, total)) * DegreesToRadians;
        Polygon wedge;
        for (Vec2 corner : {Vec2{0, 0}, Vec2{1, 0}, Vec2{1, 1}, Vec2{0, 1}})
            wedge.Push({corner.x, corner.y, 0, 0, 0});
        // Normals that point from the two hands into the wedge. Counter-clockwise with a = 0 and b
        // = 90 degrees they are (0, 1) and (1, 0), which keeps what is above and to the right of
        // the centre. For a clockwise fill, `turn` flips both.
        Vec2 left = Vec2{-std::sin(a), std::cos(a)} * turn, right = Vec2{std::sin(b), -std::cos(b)} * turn;
        wedge.Cut(left, left.x * hand.center.x + left.y * hand.center.y);
        wedge.Cut(right, right.x * hand.center.x + right.y * hand.center.y);
        // Must come before the corners are converted, because `kept` is in 0..1 of the picture
        // here, while the clip is in the units of the list.
        wedge.CutToRect(kept);
        for (int i = 0; i < wedge.count; ++i) {
            Vertex& corner = wedge.corner[size_t(i)];
            Vec2 at{corner.x, corner.y};
            corner = picture.At(Vec2{place.x, place.y} + at * place.Size(), at * sprite.size);
        }
        if (style.clip)
            wedge.CutToRect(*style.clip);
        EmitPolygon(wedge.corner.data(), wedge.count);
    }
}

void DrawList::AddRect(const DrawStyle& style, const Affine& toWorld, const Rect& place)
{
    AddStretched(style, White(), toWorld, place);
}

void DrawList::AddGlyphs(const DrawStyle& style, const Affine& toWorld, std::span<const GlyphQuad> glyphs)
{
    for (const GlyphQuad& glyph : glyphs) {
        // Called for each glyph, because the page can change within a text. Neighbours on the same
        // page still share a run.
        Open(style, nullptr, FirstGlyphPage + glyph.page, false);
        const uint32_t color = Pack(style.color * glyph.color);
        const Rect &place = glyph.place, &texture = glyph.texture;
        auto corner = [&](float x, float y, float u, float v) {
            Vec2 world = toWorld.Apply({x, y});
            return Vertex{world.x, world.y, u, v, color};
        };
        Emit(style.clip, {{corner(place.x, place.y, texture.x, texture.y),
                           corner(place.Right(), place.y, texture.Right(), texture.y),
                           corner(place.Right(), place.Top(), texture.Right(), texture.Top()),
                           corner(place.x, place.Top(), texture.x, texture.Top())}});
    }
}

void DrawList::AddMesh(const DrawStyle& style, const Sprite* sprite, const Affine& toWorld,
                       std::span<const MeshVertex> vertices, std::span<const uint16_t> indices)
{
    const Sprite& shown = sprite ? *sprite : White();
    Picture picture = Begin(style, shown, toWorld);
    // First cuts each triangle to the kept part, in picture pixels, because the page has other pictures beyond it.
    auto corner = [&](uint16_t index) {
        const MeshVertex& vertex = vertices[index];
        const Vec2 world = toWorld.Apply(vertex.place), pixel = vertex.uv * shown.size;
        // Until the first cut is done, x and y hold picture pixels and u and v the world place, so
        // that Cut interpolates the world place too. What lies beyond 0..1 of the picture is cut
        // away, even without a sprite.
        return Vertex{pixel.x, pixel.y, world.x, world.y, Pack(style.color * vertex.color)};
    };
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
        // A bad index would read past the vertices, so its triangle is left out. The loop also
        // ignores one or two indices left over at the end.
        if (std::max({indices[i], indices[i + 1], indices[i + 2]}) >= vertices.size())
            continue;
        Polygon polygon;
        for (size_t k = 0; k < 3; ++k)
            polygon.Push(corner(indices[i + k]));
        polygon.CutToRect(picture.kept);
        for (int k = 0; k < polygon.count; ++k) {
            Vertex& at = polygon.corner[size_t(k)];
            at = {at.u, at.v, at.x * picture.uvScale.x + picture.uvOffset.x,
                  at.y * picture.uvScale.y + picture.uvOffset.y, at.color};
        }
        if (style.clip)
            polygon.CutToRect(*style.clip);
        EmitPolygon(polygon.corner.data(), polygon.count);
    }
}

void DrawList::Sort()
{
    // The runs are mostly in the right order already. If not, a radix sort orders them by one byte after the other,
    // beginning with the lowest byte of `tree`.
    auto before = [](const Sorted& a, const Sorted& b) {
        return a.major != b.major ? a.major < b.major : a.tree < b.tree;
    };
    // An empty list counts as sorted, so keys[0] exists in the loop below.
    if (!std::is_sorted(keys.begin(), keys.end(), before)) {
        constexpr size_t Digits = 12;
        // The digits are 4 bytes of `tree` and 8 of `major`. One count serves all passes, because
        // moving keys doesn't change how often a byte occurs.
        std::array<std::array<uint32_t, 256>, Digits> counts{};
        auto digit = [](const Sorted& key, size_t d) {
            return d < 4 ? key.tree >> (d * 8) & 255 : size_t(key.major >> ((d - 4) * 8) & 255);
        };
        for (const Sorted& key : keys)
            for (size_t d = 0; d < Digits; ++d)
                ++counts[d][digit(key, d)];
        scratch.resize(keys.size());
        for (size_t d = 0; d < Digits; ++d) {
            if (counts[d][digit(keys[0], d)] == keys.size())
                continue;
            // Turns the counts into first positions: 2, 0, 3 becomes 0, 2, 2.
            uint32_t sum = 0;
            for (uint32_t& count : counts[d])
                count = std::exchange(sum, sum + count);
            // Going from front to back keeps keys with equal bytes in their order. Later passes
            // depend on that, and so does the rule that equal keys are drawn as added.
            for (const Sorted& key : keys)
                scratch[counts[d][digit(key, d)]++] = key;
            keys.swap(scratch);
        }
    }
    order.resize(keys.size());
    for (size_t i = 0; i < keys.size(); ++i)
        order[i] = keys[i].run;
}

void DrawList::WriteIndices(std::vector<uint32_t>& indices)
{
    Sort();
    indices.resize(quads.size() * 6);
    uint32_t* next = indices.data();
    // A quad has four vertices, so quad 2 gives 8, 9, 10 and 10, 11, 8. The runs together cover
    // each quad once, which fills `indices` exactly.
    for (uint32_t number : order)
        for (uint32_t corner = runs[number].firstQuad * 4, end = corner + runs[number].quadCount * 4; corner < end;
             corner += 4)
            for (uint32_t index : {corner, corner + 1, corner + 2, corner + 2, corner + 3, corner})
                *next++ = index;
}

} // namespace engine
