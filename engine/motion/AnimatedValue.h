/// The values that clips can change. Clips name them like `Arm.turn`, `Head/Eyes.active` or `Lamp:Light.strength`.
#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/object/Component.h"
#include "engine/object/Type.h"

#include <array>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct AnimatedValue {
    void Describe(Describer&);

    std::array<float, 4> numbers{}; ///< for all types except sprites and texts
    SpriteRef sprite;
    std::string text;
};

enum class AnimatedProperty : uint8_t { None, Position, Rotation, Scale, Active, Picture, Tint, Alpha, Member };

struct AnimatedTarget {
    std::string object; ///< path below the animated object; empty: the object itself
    AnimatedProperty property = AnimatedProperty::None;
    bool fromRest = false;           ///< values are relative to the figure at rest
    const ValueType* type = nullptr; ///< of its values in files
    ClassInfo* component = nullptr;  ///< of a field; else null
    const Field* field = nullptr;

    /// Reads a name from a clip. If it is unknown, the property is None. Doesn't check whether the clip may use the
    /// class.
    static AnimatedTarget Parse(std::string_view text);
    /// Returns the names of all properties that need no class: `move`, `sprite` ...
    static std::vector<std::string_view> Words();
    /// Returns true if the value jumps from key to key, with nothing in between.
    bool IsStep() const;
    /// Returns the value that results from a change of the value at rest.
    AnimatedValue FromRest(const AnimatedValue& change, const AnimatedValue& rest) const;
    /// Returns a text that is the same for all targets that change the same value.
    std::string Key() const;
};

/// Convert a field's value, or one from a file, to an AnimatedValue and back.
AnimatedValue ReadAnimated(const ValueType& type, const void* value);
void WriteAnimated(const ValueType& type, void* value, const AnimatedValue& from);
bool CanAnimate(const ValueType& type);

/// An animated value of an object in the scene.
class BoundValue {
public:
    BoundValue() = default;
    BoundValue(Ref<Object> object, const AnimatedTarget& target);

    explicit operator bool() const { return object && (!needsComponent || component); }
    AnimatedValue Read() const;
    /// Leaves positions, angles, scales and sprites alone if they already have the value, so that resting parts cost
    /// nothing.
    void Write(const AnimatedValue& value) const;

private:
    AnimatedProperty property = AnimatedProperty::None;
    bool needsComponent = false;
    Ref<Object> object;
    Ref<Component> component;
    const ValueType* type = nullptr;
    void* place = nullptr; ///< address of the field in the component
};

} // namespace engine
