/*
 * Runs a named method on the live components of one object, in list order, each call inside its
 * own Guard.
 */
#include "engine/object/NamedCall.h"

#include "engine/base/Log.h"
#include "engine/object/World.h"

namespace engine {

bool CallByName(Object& object, std::string_view name, const Argument& argument, bool onlyOpen)
{
    bool isHeard = false;
    for (size_t i = 0; i < object.Components().size(); ++i) { // no iterator: the call may add or remove some
        Component& component = *object.Components()[i];
        ClassInfo& type = *FindClass(typeid(component));
        const Method* method = component.IsAlive() ? type.FindMethod(name, KindOf(argument)) : nullptr;
        if (!method || (onlyOpen && !method->isOpen))
            continue;
        isHeard = true;
        // Method::Call gets the address of the whole object, which fits the class that typeid
        // found. A Component pointer may point into the middle of it.
        Guard(component, std::string(name).c_str(), [&] { method->Call(dynamic_cast<void*>(&component), argument); });
    }
    if (!isHeard)
        LogWarning("{}: no component has a method {} for {}", object.Path(), name, NameOf(KindOf(argument)));
    return isHeard;
}

} // namespace engine
