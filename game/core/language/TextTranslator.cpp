/*
 * Loads the table when the singleton is created and answers lookups from it. Lookups by English
 * text go through RowOf, which prefers the row for fingers, then pick the current language and
 * fall back to the English text. Lookups by id take the row directly and get the language from the
 * caller.
 */
#include "game/core/language/TextTranslator.h"

#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/scene/Resources.h"
#include "engine/text/Font.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/SettingController.h"

namespace rvx {

using namespace engine;

DESCRIBE(TextTranslator) {}

/// Returns the code of the current language. Also tells the fonts, because Chinese and Japanese texts need different
/// shapes of the same characters.
static const std::string& Language()
{
    const std::string& code = SettingController::CurrentLanguageCode();
    SetFontLanguage(code);
    return code;
}

// If the file is missing or unreadable, `translations` stays an empty object. Lookups by English
// text then find no row and return that text.
void TextTranslator::OnSingletonCreated()
{
    std::shared_ptr<TextAsset> file = Resources::Load<TextAsset>("text/TextTranslator");
    if (!file)
        return;
    Result<Json> table = Json::Parse(file->text);
    if (table)
        translations = std::move(*table);
    else
        LogError("The translations can't be read, so all texts stay English: {}", table.Message());
}

const Json& TextTranslator::RowForFingers(std::string_view content) const
{
    return translations["fingers:" + std::string(content)];
}

const Json& TextTranslator::RowOf(std::string_view content) const
{
    // A row for fingers replaces the usual row completely. If it lacks the current language, the
    // player gets the English text, not the translation in the usual row.
    if (Input::Get().UsesFingers())
        if (const Json& row = RowForFingers(content))
            return row;
    return translations[content];
}

std::string TextTranslator::GetCurrentLanguageTextByContentDefault(std::string_view content) const
{
    if (GameConfig::SETTING_LANGUAGE_ENABLE == 0)
        return std::string(content);
    const Json& entry = RowOf(content);
    if (!entry) {
        DebugLog::Log("No text in any language for {}", content);
        return std::string(content);
    }
    const std::string& language = Language();
    const std::string& text = entry[language].AsText();
    // An empty cell counts as a missing translation, so that no label goes blank.
    if (!text.empty())
        return text;
    DebugLog::Log("No text in the language {} for {}", language, content);
    return std::string(content);
}

std::string TextTranslator::GetCurrentLanguageText(std::string_view, std::string_view content) const
{
    return GetCurrentLanguageTextByContentDefault(content);
}

std::string TextTranslator::GetText(std::string_view id, std::string_view language) const
{
    return translations[id][language].AsText();
}

std::string TextTranslator::GetText(std::string_view id, std::string_view defaultText, std::string_view language) const
{
    if (GameConfig::SETTING_LANGUAGE_ENABLE < 1)
        return std::string(defaultText);
    const Json& entry = translations[id];
    if (!entry) {
        DebugLog::Log("No text in any language for the number {}", id);
        return "";
    }
    const Json& english = entry["en"];
    // The row may belong to other words than the caller means, and its translation would then be
    // wrong, so the caller's text wins. If the table has "Play" and the caller passes "Start", the
    // result is "Start".
    if (!english || english.AsText() != defaultText) {
        DebugLog::LogError("ERROR: the text differs from the one in the table \n text_id = {} text_default = "
                           "{} -- in the table = {}",
                           id, defaultText, english.AsText());
        return std::string(defaultText);
    }
    const std::string& text = entry[language].AsText();
    if (!text.empty())
        return text;
    DebugLog::Log("No text in the language {} for the number {}", language, id);
    return std::string(defaultText);
}

} // namespace rvx
