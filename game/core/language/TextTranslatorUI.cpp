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
    ShowText(); // objects that become active late in a frame are drawn before OnStarted
}

void TextTranslatorUI::OnEnabled()
{
    // Other labels are left alone, because code may have changed their text.
    if (TextTranslator::Instance().HasTextForFingers(originText))
        ShowText();
}

void TextTranslatorUI::ShowText()
{
    const std::string text = GameConfig::SETTING_LANGUAGE_ENABLE < 1 ? "" : Translated(originText);
    if (text.empty())
        return;
    if (textUI)
        textUI->SetText(text);
    if (tmpUI)
        tmpUI->SetText(text);
}

void TextTranslatorUI::OnUpdateTextLanguage()
{
    if (!isCaptured || GameConfig::SETTING_LANGUAGE_ENABLE < 1)
        return;
    ShowText();
    if (textUI)
        textUI->shadow = textUI->shadow * 0.5f; // happens at each refresh
}

void InScriptTextTranslatorUI::OnCreated()
{
    FindLabels();
    isCaptured = true;
}

} // namespace rvx
