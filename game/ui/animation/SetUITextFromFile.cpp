/*
 * Reveals the pages of a text in a routine that waits after each line. The routine and OnClick
 * share pageIndex: a tap advances it and starts a new routine, which continues from there.
 */
#include "game/ui/animation/SetUITextFromFile.h"

#include "engine/base/Random.h"
#include "engine/base/Unicode.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "game/core/language/TextTranslator.h"

namespace rvx {

using namespace engine;

DESCRIBE(SetUITextFromFile)
{
    FIELDS(uiText, textFile, textDisplayBeat, bpm)
    CALLABLE(OnClick)
}

void SetUITextFromFile::OnStarted()
{
    if (textFile)
        pages = Split(textFile->text, "\n--");
    reveal = Start(this, RevealPages());
}

float SetUITextFromFile::BeatsOf(size_t line) const
{
    return textDisplayBeat.empty() ? 1 : textDisplayBeat[line % textDisplayBeat.size()];
}

Routine SetUITextFromFile::RevealPages()
{
    // At 103 beats per minute a beat lasts about 0.58 seconds, so a line of 3 beats stays about
    // 1.75.
    const float secondsPerBeat = bpm > 0 ? 60 / bpm : 1;
    for (size_t shown = 0; pageIndex < pages.size(); ++pageIndex) {
        const std::vector<std::string> wordings = Split(pages[pageIndex], "++");
        uiText->SetText("");
        for (const std::string& line : Split(wordings[SharedRandom().Index(wordings.size())], "--")) {
            uiText->SetText(uiText->Text() + "\n" + ToUpper(Translated(line)));
            co_await Seconds(BeatsOf(shown++) * secondsPerBeat);
        }
    }
    Destroy(&GetObject());
}

void SetUITextFromFile::OnClick()
{
    if (++pageIndex >= pages.size())
        return Destroy(&GetObject());
    // Otherwise two routines would write to the same label and both advance pageIndex.
    Stop(reveal);
    reveal = Start(this, RevealPages());
}

} // namespace rvx
