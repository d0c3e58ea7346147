/*
 * Looks up a template by its path and marks only the copy, not the template itself, to outlive a
 * scene change.
 */
#include "game/ui/KeptTemplate.h"

#include "engine/base/Log.h"
#include "engine/scene/Resources.h"

namespace rvx {

using namespace engine;

Ref<Object> MakeKept(std::string_view path)
{
    Ref<Object> original = Resources::Template(path);
    if (!original) {
        LogError("There is no template {}", path);
        return {};
    }
    Ref<Object> copy = Instantiate(original);
    KeepAcrossScenes(copy);
    return copy;
}

} // namespace rvx
