/*
 * Connects the targets of clips with the parts of a figure, and remembers what those values were
 * before any clip changed them. Add gives out slot numbers, FindParts binds the slots to parts and
 * reads missing rest values, SetPose gathers a pose, and Write applies it. Slot numbers are valid
 * until Clear.
 */
#include "engine/motion/Rig.h"

#include "engine/object/Describe.h"

#include <algorithm>

namespace engine {

DESCRIBE(RestValue)
{
    OPEN_CLASS()
    FIELDS(key, value, isKnown)
}

size_t Rig::Add(const AnimatedTarget& target)
{
    std::string key = target.Key();
    auto known = std::find_if(rest.begin(), rest.end(), [&](const RestValue& value) { return value.key == key; });
    // For a new key, this is the index that push_back is about to fill. In a copied figure the key
    // may already be there, with its value at rest.
    size_t place = size_t(known - rest.begin());
    if (known == rest.end())
        rest.push_back({key});
    for (size_t i = 0; i < slots.size(); ++i)
        if (slots[i].rest == place)
            return i;
    slots.push_back({target, {}, {}, place, false, {}, false});
    return slots.size() - 1;
}

void Rig::Clear()
{
    if (slots.empty())
        return; // a copied figure still needs the values at rest that were copied with it
    for (size_t i = 0; i < slots.size(); ++i)
        if (rest[slots[i].rest].isKnown)
            SetPose(i, Rest(i));
    // Must come before the slots are cleared, because they hold both the pose and the binding.
    Write();
    slots.clear();
    rest.clear();
}

// Compares names from the part upwards. For "Arm/Hand", the part must be named Hand, its parent
// Arm, and the parent of that must be the root. An empty path means the root itself.
static bool IsAt(const Object& part, std::string_view path, const Object& root)
{
    Ref<Object> here = const_cast<Object*>(&part);
    while (!path.empty()) {
        size_t slash = path.rfind('/');
        if (!here || here.Get() == &root || here->name != path.substr(slash + 1))
            return false;
        path = path.substr(0, slash == std::string_view::npos ? 0 : slash);
        here = here->Parent();
    }
    return here.Get() == &root;
}

void Rig::FindParts(Object& root)
{
    for (Slot& slot : slots) {
        if (slot.bound && IsAt(*slot.part, slot.target.object, root))
            continue;
        slot.part = root.Find(slot.target.object);
        slot.bound = BoundValue(slot.part, slot.target);
        RestValue& value = rest[slot.rest];
        // A slot that was not found before keeps a known value: it came with a copied figure,
        // whose present value may be in the middle of a movement.
        if (std::exchange(slot.wasFound, bool(slot.bound)))
            value.isKnown = false; // the value at rest was that of another part
        if (slot.bound && !std::exchange(value.isKnown, true))
            value.value = slot.bound.Read();
    }
}

void Rig::SetPose(size_t slot, const AnimatedValue& value)
{
    slots[slot].pose = value;
    slots[slot].isPosed = true;
}

void Rig::Write()
{
    // By index, because an object that is activated may run any code, and even change this figure.
    for (size_t i = 0; i < slots.size(); ++i)
        if (std::exchange(slots[i].isPosed, false))
            slots[i].bound.Write(slots[i].pose);
}

} // namespace engine
