#include "game/core/language/TextTranslatorUI.h"

#include "engine/object/Describe.h"
#include "engine/ui/Label.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/GameConfig.h"
#include "game/data/SettingController.h"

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
    if (textUI) {
        originFont = textUI->font;
        originText = textUI->Text();
    }
    if (tmpUI) {
        originFontAsset = tmpUI->font;
        originText = tmpUI->Text();
    }
    isCaptured = true;
}

void TextTranslatorUI::OnUpdateTextLandguage()
{
    if (!isCaptured || GameConfig::SETTING_LANGUAGE_ENABLE < 1)
        return;
    std::string text = Translated(originText);
    bool isEnglish = SettingController::CurrentLanguageCode() == "en";
    if (textUI) {
        if (!text.empty())
            textUI->SetText(text);
        textUI->SetFont(isEnglish ? originFont : "Arial");
        textUI->shadow = textUI->shadow * 0.5f; // at every refresh
    }
    if (tmpUI) {
        if (!text.empty())
            tmpUI->SetText(text);
        tmpUI->SetFont(isEnglish ? originFontAsset : "");
    }
}

void InScriptTextTranslatorUI::OnCreated()
{
    FindLabels();
    originFont = textUI->font;
    isCaptured = true;
}

} // namespace rvx
