#include "game/core/language/TextTranslatorUI.h"

#include "engine/object/Describe.h"
#include "engine/ui/Label.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/GameConfig.h"

namespace rvx {

using namespace engine;

DESCRIBE(TextTranslatorUI) { FIELDS(textUI, tmpUI, id) }
DESCRIBE(InScriptTextTranslatorUI) { BASES(TextTranslatorUI) }

void TextTranslatorUI::FindLabels()
{
    if (textUI || tmpUI)
        return;
    textUI = Get<Label>();
    tmpUI = Get<RichLabel>();
}

void TextTranslatorUI::OnCreated()
{
    FindLabels();
    if (textUI)
        originText = textUI->Text();
    if (tmpUI)
        originText = tmpUI->Text();
    isCaptured = true;
}

void TextTranslatorUI::OnUpdateTextLandguage()
{
    if (!isCaptured || GameConfig::SETTING_LANGUAGE_ENABLE < 1)
        return;
    std::string text = Translated(originText);
    if (textUI) {
        if (!text.empty())
            textUI->SetText(text);
        textUI->shadow = textUI->shadow * 0.5f; // at every refresh
    }
    if (tmpUI && !text.empty())
        tmpUI->SetText(text);
}

void InScriptTextTranslatorUI::OnCreated()
{
    FindLabels();
    isCaptured = true;
}

} // namespace rvx
