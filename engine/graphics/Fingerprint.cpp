/*
 * Folds views and their draw lists into one 64-bit number, in which the order of the additions
 * counts. Quads and draw order are hashed as blocks of bytes, the rest value by value. Textures
 * enter by revision and materials by shader address and values, so a changed material value
 * changes the number even if the material stays at its address.
 */
#include "engine/graphics/Fingerprint.h"

#include "engine/graphics/Material.h"
#include "engine/graphics/Texture.h"

#include <bit>
#include <string_view>
#include <type_traits>

namespace engine {

void Fingerprint::Add(uint64_t number)
{
    value = (value ^ number) * 0x9e3779b97f4a7c15; // an odd factor keeps different values different
    // Multiplication carries changes only towards the higher bits; this brings them back to the
    // lower ones.
    value ^= value >> 32;
}

template<class T> void Fingerprint::AddAll(const std::vector<T>& plain)
{
    // Quad needs the exception because floats fail the test: 0 and -0 are equal but differ in
    // their bytes.
    static_assert(std::has_unique_object_representations_v<T> || std::is_same_v<T, DrawList::Quad>,
                  "padding bytes would change the fingerprint");
    const std::string_view bytes(reinterpret_cast<const char*>(plain.data()), plain.size() * sizeof(T));
    Add(std::hash<std::string_view>()(bytes));
}

void Fingerprint::Add(std::initializer_list<float> numbers)
{
    for (float number : numbers)
        Add(std::bit_cast<uint32_t>(number));
}

/// Adds the revision instead of the address, because a new texture can have the address of a deleted one.
void Fingerprint::Add(const Texture* texture) { Add(texture ? texture->Revision() : 0); }

void Fingerprint::Add(const Material* material)
{
    Add(uint64_t(material ? std::bit_cast<uintptr_t>(material->GetShader().get()) : 0));
    if (!material)
        return;
    for (const Material::Value& each : material->Values()) {
        Add({each.color.r, each.color.g, each.color.b, each.color.a});
        Add(each.texture.get());
    }
}

void Fingerprint::Add(const View& view, const DrawList& list)
{
    const Affine& at = view.toClip;
    const Rect& area = view.viewport;
    // Red -1 stands for no clearing, so that it differs from clearing to transparent black.
    const Color clear = view.clear.value_or(Color{-1, 0, 0, 0});
    Add({at.a, at.b, at.c, at.d, at.tx, at.ty, area.x, area.y, area.width, area.height});
    Add({clear.r, clear.g, clear.b, clear.a});
    Add(view.target.get());
    Add(view.effect);

    AddAll(list.Quads());
    AddAll(list.Order());
    // Added field by field, because Run ends with a padding byte.
    for (const DrawList::Run& run : list.Runs()) {
        Add(uint64_t(run.firstQuad) << 32 | run.quadCount);
        Add(uint64_t(run.state) << 1 | uint64_t(run.opaque));
    }
    for (const DrawList::State& state : list.States()) {
        Add(state.texture);
        Add(state.material);
        Add(uint64_t(state.page));
    }
}

} // namespace engine
