/*
 * Sets the layer of an object tree by walking down from the target, with an optional list of
 * objects that keep theirs.
 */
#include "game/core/ChildFinder.h"

#include <algorithm>

namespace rvx {

using namespace engine;

static bool IsLeftOut(const Ref<Object>& object, const ChildFinder::Objects* excluded)
{
    return object->tag == "LayerSkip" ||
           (excluded && std::find(excluded->begin(), excluded->end(), object) != excluded->end());
}

static void SetLayerBelow(const Ref<Object>& object, std::string_view layerName, const ChildFinder::Objects* excluded)
{
    if (!excluded || !IsLeftOut(object, excluded))
        object->layer = layerName;
    for (size_t i = 0; i < object->ChildCount(); i++)
        if (Ref<Object> child = object->Child(i))
            SetLayerBelow(child, layerName, excluded);
}

// The target is checked here because SetLayerBelow ignores the tag when there is no list. Neither
// the target nor a listed object may be null when it is checked.
void ChildFinder::SetLayerRecursively(Ref<Object> target, std::string_view layerName, const Objects* excluded)
{
    if (!IsLeftOut(target, excluded))
        SetLayerBelow(target, layerName, excluded);
}

} // namespace rvx
