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

/// A value that materials can set for a shader. If the texture `_MainTex` is set, it replaces the picture itself.
struct ShaderProperty {
    enum class Kind { Float, Color, Texture };
    std::string name;
    Kind kind = Kind::Float;
    Color initial{0, 0, 0, 0}; ///< for a float, only r is used
};

/// `code` defines `vec4 Shade(vec4 texel, vec4 color, vec2 place)`, which returns the colour of a pixel. All colours
/// are premultiplied, and `place` is the position in 0..1 of the texture. The code can use the properties by their
/// names, and `Read(place)` to read other places of the texture.
struct Shader {
    std::string name;
    std::vector<ShaderProperty> properties;
    std::string code;
    Blend blend = Blend::Normal;
    bool colorOnly = false; ///< texel times colour times _Color; needs no shader of its own

    /// Returns a built-in shader, or null if there is none of this name. They are "Plain" and "Additive" (_Color),
    /// "Silhouette" (_Color over the shape, _Amount), "Grey" (_Amount), and "Screen" for whole cameras (_Flash, _Split
    /// of the colours, _Vignette, _Grey, all 0 by default).
    static std::shared_ptr<const Shader> Find(std::string_view name);
};

class Material {
public:
    explicit Material(std::shared_ptr<const Shader> shader, std::string name = "");

    const std::string& Name() const { return name; }
    const std::shared_ptr<const Shader>& GetShader() const { return shader; }
    /// Returns true if both have the same shader, even if their values differ.
    bool Matches(const Material& other) const { return shader == other.shader; }
    std::shared_ptr<Material> Copy(std::string newName) const;

    /// If the shader has no property of this name, the getters return 0 or null, and the setters do nothing.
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
    /// One value for each property of the shader, in the same order.
    const std::vector<Value>& Values() const { return values; }

private:
    const Value* Find(std::string_view property) const;

    std::string name;
    std::shared_ptr<const Shader> shader;
    std::vector<Value> values;
};

} // namespace engine
