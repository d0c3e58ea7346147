/// How a picture is painted: a shader and the values of its properties. Materials are shared assets.
#pragma once

#include "engine/base/Math.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Texture;

enum class Blend { Normal, Add, Replace };

/// A property starts with the value given here. `_MainTex` is the picture itself unless a texture is set.
struct ShaderProperty {
    enum class Kind { Float, Color, Texture };
    std::string name;
    Kind kind = Kind::Float;
    Color initial{0, 0, 0, 0}; ///< a float uses r
};

/// `code` defines `vec4 Shade(vec4 texel, vec4 color, vec2 place)`: premultiplied in and out, place in 0..1 of the
/// texture. The properties are declared for it, and `Read(place)` reads the texture elsewhere.
struct Shader {
    std::string name;
    std::vector<ShaderProperty> properties;
    std::string code;
    Blend blend = Blend::Normal;
    bool colorOnly = false; ///< texel times colour times _Color: drawn without a shader change

    /// Null when unknown. Built in: "Plain" and "Additive" (_Color), "Silhouette" (_Color over the shape, _Amount),
    /// "Grey" (_Amount), and "Screen" for whole cameras (_Flash, _Split of the colours, _Vignette, _Grey; 0 at first).
    static std::shared_ptr<const Shader> Find(std::string_view name);
};

class Material {
public:
    explicit Material(std::shared_ptr<const Shader> shader, std::string name = "");

    const std::string& Name() const { return name; }
    const std::shared_ptr<const Shader>& GetShader() const { return shader; }
    /// Two materials match when their shader is the same, whatever their values.
    bool Matches(const Material& other) const { return shader == other.shader; }
    std::shared_ptr<Material> Copy(std::string newName) const;

    /// Unknown names read 0 and ignore writes.
    bool HasProperty(std::string_view property) const { return Find(property) != nullptr; }
    float GetFloat(std::string_view property) const;
    Color GetColor(std::string_view property) const;
    std::shared_ptr<Texture> GetTexture(std::string_view property) const;
    void SetFloat(std::string_view property, float value);
    void SetColor(std::string_view property, const Color& value);
    void SetTexture(std::string_view property, std::shared_ptr<Texture> value);

    struct Value {
        Color color;
        std::shared_ptr<Texture> texture;
    };
    /// One for each property of the shader, in its order.
    const std::vector<Value>& Values() const { return values; }

private:
    const Value* Find(std::string_view property) const;

    std::string name;
    std::shared_ptr<const Shader> shader;
    std::vector<Value> values;
};

} // namespace engine
