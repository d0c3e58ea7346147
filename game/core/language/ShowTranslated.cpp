/*
 * Sets the translated text, then hands the English one to the label's translator component, which
 * needs it for later changes of the language.
 */
#include "game/core/language/ShowTranslated.h"

#include "game/core/language/TextTranslator.h"
#include "game/core/language/TextTranslatorUI.h"

namespace rvx {

void ShowTranslated(const engine::Ref<engine::Label>& label, std::string english)
{
    label->SetText(Translated(english));
    label->GetObject().GetOrAdd<InScriptTextTranslatorUI>()->SetOriginText(std::move(english));
}

} // namespace rvx
