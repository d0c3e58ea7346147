/*
 * Looks for the wanted text in three forms, one after the other: the text itself, its translation,
 * and the translation without accents.
 */
#include "game/core/language/Searching.h"

#include "engine/base/Unicode.h"
#include "game/core/TextUtil.h"
#include "game/core/language/TextTranslator.h"

namespace rvx {

bool IsFoundBy(std::string_view wanted, std::string_view text)
{
    if (engine::ToLower(text).find(wanted) != std::string::npos)
        return true;
    const std::string shown = engine::ToLower(Translated(text));
    return shown.find(wanted) != std::string::npos ||
           TextUtil::RemoveDiacritics(shown).find(wanted) != std::string::npos;
}

} // namespace rvx
