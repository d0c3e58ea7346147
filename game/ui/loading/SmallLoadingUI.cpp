/*
 * Gets the shared loading sign through KeptTemplate, and lists the methods that show and hide it
 * as callable.
 */
#include "game/ui/loading/SmallLoadingUI.h"

#include "engine/object/Describe.h"
#include "game/ui/KeptTemplate.h"

namespace rvx {

using namespace engine;

DESCRIBE(SmallLoadingUI) { CALLABLE(ShowLoading, HideLoading) }

Ref<SmallLoadingUI> SmallLoadingUI::Instance() { return KeptTemplate(instance, "SmallLoadingCanvas"); }

} // namespace rvx
