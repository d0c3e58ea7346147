#include "game/ui/loading/SmallLoadingUI.h"

#include "engine/object/Describe.h"
#include "game/ui/KeptTemplate.h"

namespace rvx {

using namespace engine;

DESCRIBE(SmallLoadingUI)
{
    FIELDS(bg)
    CALLABLE(ShowLoading, HideLoading)
}

Ref<SmallLoadingUI> SmallLoadingUI::Instance() { return KeptTemplate(instance, "SmallLoadingCanvas"); }

void SmallLoadingUI::ShowLoading(bool withBackground)
{
    GetObject().SetActive(true);
    if (bg)
        bg->SetActive(withBackground);
}

} // namespace rvx
