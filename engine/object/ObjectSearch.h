/// The template functions of Object.h, which includes this file.
#pragma once

#include "engine/object/Object.h"
#include "engine/object/Type.h"

namespace engine {

// Gives the untyped component functions of Object a typed form: the class T becomes its ClassInfo,
// and the result comes back as a Ref. The searches return a void pointer that already points to
// the T part, so a static_cast is enough, and null becomes an empty reference.
template<class T> Ref<T> Object::Add()
{
    static_assert(std::is_same_v<decltype(&T::Describe), void (T::*)(Describer&)>, "this class is not described");
    return Add(ClassOf<T>()).template As<T>();
}

template<class T> Ref<T> Object::Get() const { return static_cast<T*>(Search(ClassOf<T>())); }

template<class T> Ref<T> Object::GetOrAdd()
{
    Ref<T> found = Get<T>();
    return found ? found : Add<T>();
}

template<class T> Ref<T> Object::GetInParents() const
{
    // Ignores whether the objects are active, and goes up through the hidden root too.
    for (const Object* object = this; object; object = object->parent)
        if (void* found = object->Search(ClassOf<T>()))
            return static_cast<T*>(found);
    return {};
}

template<class T> Ref<T> Object::GetInChildren(bool inactive) const
{
    return static_cast<T*>(SearchBelow(ClassOf<T>(), inactive));
}

template<class T> std::vector<Ref<T>> Object::AllInChildren(bool inactive) const
{
    std::vector<void*> found;
    CollectBelow(ClassOf<T>(), inactive, found);
    std::vector<Ref<T>> result;
    for (void* component : found)
        result.push_back(static_cast<T*>(component));
    return result;
}

} // namespace engine
