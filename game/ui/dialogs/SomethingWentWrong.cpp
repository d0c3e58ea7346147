/*
 * Sets the text before activating the panel, so the panel never appears with an earlier message.
 */
#include "game/ui/dialogs/SomethingWentWrong.h"

#include "engine/object/Describe.h"

namespace rvx {

using namespace engine;

DESCRIBE(SomethingWentWrong)
{
    FIELDS(txtContent)
    CALLABLE(ShowWarning, Hide)
}

void SomethingWentWrong::ShowWarning(std::string_view text)
{
    txtContent->SetText(text);
    GetObject().SetActive(true);
}

} // namespace rvx
