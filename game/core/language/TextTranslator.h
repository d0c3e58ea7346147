/// Texts in the player's language, found by their English wording. The table is `content/text/TextTranslator.json`.
///
///     label->SetText(Translated("Not enough coin!"));
///     label->SetText(Format(Translated("Login Day: {0}"), day));
#pragma once

#include "engine/base/Json.h"
#include "game/core/Singleton.h"

#include <string>
#include <string_view>

namespace rvx {

/// Never put one into a scene: only the one that is made at the first use loads the table.
class TextTranslator : public NewestSingleton<TextTranslator> {
public:
    void Describe(engine::Describer&);

    /// The content itself when there is no translation.
    std::string GetCurrentLanguageTextByContentDefault(std::string_view content) const;
    /// The same: the id is for people.
    std::string GetCurrentLanguageText(std::string_view id, std::string_view content) const;

    /// As it stands in the table, or "".
    std::string GetText(std::string_view id, std::string_view language) const;
    /// The default unless the table has the same English text and a translation; "" for an unknown id.
    std::string GetText(std::string_view id, std::string_view defaultText, std::string_view language) const;

protected:
    void OnSingletonCreated() override;

private:
    engine::Json translations = engine::Json::Object(); ///< English text: language code: text
};

/// Short for GetCurrentLanguageTextByContentDefault.
inline std::string Translated(std::string_view content)
{
    return TextTranslator::Instance().GetCurrentLanguageTextByContentDefault(content);
}

} // namespace rvx
