/*
 * Fills the placeholders of a translated text with key letters, once at creation and after each
 * change of language.
 */
#include "game/play/hud/KeysHint.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "engine/ui/Label.h"
#include "game/play/hud/KeyLetters.h"

namespace rvx {

using namespace engine;

DESCRIBE(KeysHint)
{
    BASES(TextTranslatorUI)
    FIELDS(lower, upper)
}

void KeysHint::OnCreated()
{
    TextTranslatorUI::OnCreated();
    NameKeys();
}

void KeysHint::OnUpdateTextLanguage()
{
    // Must run first, because NameKeys replaces the placeholders and needs a text that still has
    // them.
    TextTranslatorUI::OnUpdateTextLanguage();
    NameKeys();
}

void KeysHint::NameKeys()
{
    if (textUI)
        textUI->SetText(Format(textUI->Text(), LettersOn(lower, *textUI), LettersOn(upper, *textUI)));
}

} // namespace rvx
