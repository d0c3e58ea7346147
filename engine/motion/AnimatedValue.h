/// What clips can change, by name: `Arm.turn`, `Head/Eyes.active`, `Lamp:Light.strength`.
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

    std::array<float, 4> numbers{}; ///< what has a path from one key to the next
    SpriteRef sprite;
    std::string text;
};

enum class AnimatedProperty : uint8_t { None, Position, Rotation, Scale, Active, Picture, Tint, Alpha, Member };

struct AnimatedTarget {
    std::string object; ///< path below the animated object; empty for itself
    AnimatedProperty property = AnimatedProperty::None;
    bool fromRest = false;           ///< written as a change of the pose at rest
    const ValueType* type = nullptr; ///< of its values in files
    ClassInfo* component = nullptr;  ///< of a field
    const Field* field = nullptr;

    /// None when the words mean nothing. A class is looked up by its name only.
    static AnimatedTarget Parse(std::string_view text);
    /// All that stand for something without a class: `move`, `sprite` ...
    static std::vector<std::string_view> Words();
    /// Steps from key to key, with nothing in between.
    bool IsStep() const;
    /// The value that a change of the pose at rest leads to.
    AnimatedValue FromRest(const AnimatedValue& change, const AnimatedValue& rest) const;
    /// The same for all that change one value.
    std::string Key() const;
};

/// A field's value, or one in a file, and back.
AnimatedValue ReadAnimated(const ValueType& type, const void* value);
void WriteAnimated(const ValueType& type, void* value, const AnimatedValue& from);
bool CanAnimate(const ValueType& type);

/// One value of a living object.
class BoundValue {
public:
    BoundValue() = default;
    BoundValue(Ref<Object> object, const AnimatedTarget& target);

    explicit operator bool() const { return object && (!needsComponent || component); }
    AnimatedValue Read() const;
    /// Leaves alone what is the same already, so that resting parts cost nothing.
    void Write(const AnimatedValue& value) const;

private:
    AnimatedProperty property = AnimatedProperty::None;
    bool needsComponent = false;
    Ref<Object> object;
    Ref<Component> component;
    const ValueType* type = nullptr;
    void* place = nullptr; ///< the field, in the component
};

} // namespace engine
