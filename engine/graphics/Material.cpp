/*
 * Defines the built-in shaders and the materials that hold values for them. A material takes its
 * list of values from the shader's properties when it is constructed, and the two lists are then
 * matched by index. Getters and setters go through one search by name.
 */
#include "engine/graphics/Material.h"

#include <array>

namespace engine {

namespace {

using Kind = ShaderProperty::Kind;

std::array<std::shared_ptr<const Shader>, 5> MakeBuiltIn()
{
    // These start at 0, which turns the effect off, so a new "Screen" material leaves the picture
    // unchanged.
    const ShaderProperty flash{"_Flash", Kind::Float}, split{"_Split", Kind::Float}, vignette{"_Vignette", Kind::Float};
    const ShaderProperty noGrey{"_Grey", Kind::Float};
    // Starts at 1, so "Silhouette" and "Grey" have their full effect unless a material lowers it.
    const ShaderProperty amount{"_Amount", Kind::Float, {1, 0, 0, 0}};
    const ShaderProperty tint{"_Color", Kind::Color, {1, 1, 1, 1}};
    const ShaderProperty picture{"_MainTex", Kind::Texture};
    auto make = [](Shader shader) { return std::make_shared<const Shader>(std::move(shader)); };
    // Colours are premultiplied, so whatever a shader mixes in or adds is multiplied by `texel.a`
    // first; otherwise transparent places would light up. In "Screen", the vignette grows from the
    // centre: with `_Vignette` 0.4, the middle of an edge keeps 0.8 of its brightness and a corner
    // 0.6.
    return {
        make({"Plain", {tint, picture}, "", Blend::Normal, true}),
        make({"Additive", {tint, picture}, "", Blend::Add, true}),
        make({"Silhouette",
              {tint, picture, amount},
              "vec4 Shade(vec4 texel, vec4 color, vec2 place) {"
              "  return vec4(mix(texel.rgb, _Color.rgb * texel.a, _Amount), texel.a) * color; }"}),
        make({"Grey",
              {picture, amount},
              "vec4 Shade(vec4 texel, vec4 color, vec2 place) {"
              "  float grey = dot(texel.rgb, vec3(0.30, 0.59, 0.11));"
              "  return vec4(mix(texel.rgb, vec3(grey), _Amount), texel.a) * color; }"}),
        make({"Screen",
              {picture, flash, split, vignette, noGrey},
              "vec4 Shade(vec4 texel, vec4 color, vec2 place) {"
              "  vec2 size = vec2(textureSize(picture, 0));" // wider pictures than 3:4 are split no further
              "  vec2 aside = vec2(_Split * min(1.0, 0.75 * size.y / size.x), 0.0);"
              "  vec3 seen = _Split == 0.0 ? texel.rgb"
              "      : vec3(Read(place - aside).r, texel.g, Read(place + aside).b);"
              "  seen = mix(seen, vec3(dot(seen, vec3(0.30, 0.59, 0.11))), _Grey);"
              "  vec2 corner = place * 2.0 - 1.0;"
              "  seen *= 1.0 - _Vignette * min(1.0, dot(corner, corner) * 0.5);"
              "  return vec4(seen + _Flash * texel.a, texel.a) * color; }"}),
    };
}

} // namespace

std::shared_ptr<const Shader> Shader::Find(std::string_view name)
{
    // Built once, at the first call. Each name thus gives the same object every time, and
    // `Material::Matches` relies on that because it compares pointers.
    static const auto builtIn = MakeBuiltIn();
    for (const auto& shader : builtIn)
        if (shader->name == name)
            return shader;
    return nullptr;
}

Material::Material(std::shared_ptr<const Shader> newShader, std::string name)
    : name(std::move(name)), shader(newShader ? std::move(newShader) : Shader::Find("Plain"))
{
    // Reads the member, because the parameter may have been moved from and may have been null.
    for (const ShaderProperty& property : shader->properties)
        values.push_back({property.initial, nullptr});
}

std::shared_ptr<Material> Material::Copy(std::string newName) const
{
    // The copy has its own values but shares the shader and the textures, so it still matches the
    // original.
    auto copy = std::make_shared<Material>(*this);
    copy->name = std::move(newName);
    return copy;
}

const Material::Value* Material::Find(std::string_view property) const
{
    // `values` and `shader->properties` must keep the same length and order, or a name would lead
    // to the value of another property.
    for (size_t i = 0; i < values.size(); ++i)
        if (shader->properties[i].name == property)
            return &values[i];
    return nullptr;
}

// A float is kept in the red channel. The kind isn't checked, so asking for a colour property
// returns its red part.
float Material::GetFloat(std::string_view property) const { return GetColor(property).r; }

Color Material::GetColor(std::string_view property) const
{
    const Value* value = Find(property);
    return value ? value->color : Color{0, 0, 0, 0};
}

std::shared_ptr<Texture> Material::GetTexture(std::string_view property) const
{
    const Value* value = Find(property);
    return value ? value->texture : nullptr;
}

// Sets the other three channels to 0, which on a colour property also clears its alpha.
void Material::SetFloat(std::string_view property, float value) { SetColor(property, {value, 0, 0, 0}); }

void Material::SetColor(std::string_view property, const Color& value)
{
    // The cast is allowed because this method isn't const, so the value found belongs to an object
    // that may be changed.
    if (const Value* found = Find(property))
        const_cast<Value*>(found)->color = value;
}

void Material::SetTexture(std::string_view property, std::shared_ptr<Texture> value)
{
    if (const Value* found = Find(property))
        const_cast<Value*>(found)->texture = std::move(value);
}

} // namespace engine
