/// Texts in the player's language, found by their English wording. The table is `content/text/TextTranslator.json`.
///
///     label->SetText(Translated("Not enough coin!"));
///     label->SetText(Format(Translated("Login Day: {0}"), day));
///
/// A row whose key begins with "fingers:" is the same text for who uses fingers in place of keys and the mouse.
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

    /// Whether it depends on what the player uses.
    bool HasTextForFingers(std::string_view content) const { return bool(RowForFingers(content)); }

    /// As it stands in the table, or "".
    std::string GetText(std::string_view id, std::string_view language) const;
    /// The default unless the table has the same English text and a translation; "" for an unknown id.
    std::string GetText(std::string_view id, std::string_view defaultText, std::string_view language) const;

protected:
    void OnSingletonCreated() override;

private:
    const engine::Json& RowForFingers(std::string_view content) const;
    const engine::Json& RowOf(std::string_view content) const; ///< for what the player uses

    engine::Json translations = engine::Json::Object(); ///< English text: language code: text
};

/// Short for GetCurrentLanguageTextByContentDefault.
inline std::string Translated(std::string_view content)
{
    return TextTranslator::Instance().GetCurrentLanguageTextByContentDefault(content);
}

} // namespace rvx
