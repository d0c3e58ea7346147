/// Translates texts to the player's language. The table `content/text/TextTranslator.json` has a row for each English
/// text.
///
///     label->SetText(Translated("Not enough coin!"));
///     label->SetText(Format(Translated("Login Day: {0}"), day));
///
/// A row whose key begins with "fingers:" replaces the row of the same text for players who use fingers instead of keys
/// and the mouse.
#pragma once

#include "engine/base/Json.h"
#include "game/core/Singleton.h"

#include <string>
#include <string_view>

namespace rvx {

/// Never add this class to a scene: only the object that is created at the first use loads the table.
class TextTranslator : public NewestSingleton<TextTranslator> {
public:
    void Describe(engine::Describer&);

    /// Returns `content` itself if there is no translation.
    std::string GetCurrentLanguageTextByContentDefault(std::string_view content) const;
    /// Does the same. The id only helps people who read the code.
    std::string GetCurrentLanguageText(std::string_view id, std::string_view content) const;

    /// Returns true if players who use fingers read another text.
    bool HasTextForFingers(std::string_view content) const { return bool(RowForFingers(content)); }

    /// Returns the text in the table, or "" if there is none.
    std::string GetText(std::string_view id, std::string_view language) const;
    /// Returns the translation. Returns the default text if there is none or if the English text in the table differs
    /// from it, and "" if the id is unknown.
    std::string GetText(std::string_view id, std::string_view defaultText, std::string_view language) const;

protected:
    void OnSingletonCreated() override;

private:
    const engine::Json& RowForFingers(std::string_view content) const;
    /// Returns the row for players who use fingers, if the player does and the row exists. Otherwise returns the usual
    /// row.
    const engine::Json& RowOf(std::string_view content) const;

    engine::Json translations = engine::Json::Object(); ///< by English text, then by language code
};

/// Short for GetCurrentLanguageTextByContentDefault.
inline std::string Translated(std::string_view content)
{
    return TextTranslator::Instance().GetCurrentLanguageTextByContentDefault(content);
}

} // namespace rvx
