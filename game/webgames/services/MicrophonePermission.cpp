/*
 * Puts the microphone question to the player in a routine that waits frame by frame until a button
 * is chosen or the dialog is gone. The result is kept in `said` under the page's name, where
 * IsGranted and later requests find it. The routine runs on NativeFilePickerRunner, so it goes on
 * when the scene changes.
 */
#include "game/webgames/services/MicrophonePermission.h"

#include "engine/object/Routine.h"
#include "game/core/language/TextTranslator.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/webgames/services/NativeFilePickerRunner.h"

#include <optional>

namespace rvx {

using namespace engine;

static Routine Ask(std::string page, std::function<void(MicrophonePermission::Answer)> onAnswer)
{
    using Answer = MicrophonePermission::Answer;
    // Waiting first makes even the early answers below arrive after Request has returned.
    co_await NextFrame();
    constexpr int MostRefusals = 2;
    if (MicrophonePermission::said[page].refusals >= MostRefusals) {
        onAnswer(Answer::DeniedForever);
        co_return;
    }
    const std::string question = Translated("This page wants to use the microphone.");
    auto isAllowed = std::make_shared<std::optional<bool>>();
    auto choose = [isAllowed](bool allows) -> OwnedCall {
        return {NativeFilePickerRunner::Instance(), [isAllowed, allows] { *isAllowed = allows; }};
    };
    const Ref<CommonPopup> popup = CommonPopup::ins();
    if (popup->IsShown()) { // such as the question whether to leave, which this one would replace
        onAnswer(Answer::Denied);
        co_return;
    }
    // Closing the dialog without a choice doesn't count as a refusal.
    popup->Show("", question, Translated("Allow"), choose(true), Translated("Don't allow"), choose(false));
    // The text is compared because other code can reuse the same popup. Then the wait ends, and
    // the other dialog isn't hidden below.
    auto isOpen = [popup, question] { return popup && popup->IsShown() && popup->messageText->Text() == question; };
    while (!*isAllowed && isOpen())
        co_await NextFrame();
    if (isOpen())
        popup->Hide();
    MicrophonePermission::Said& said = MicrophonePermission::said[page];
    said.isGranted = isAllowed->value_or(false);
    // An optional without a value isn't equal to false, so only a press on "Don't allow" counts.
    if (*isAllowed == false)
        ++said.refusals;
    onAnswer(said.isGranted ? Answer::Granted : said.refusals >= MostRefusals ? Answer::DeniedForever : Answer::Denied);
}

void MicrophonePermission::Request(const std::string& page, std::function<void(Answer)> onAnswer)
{
    NativeFilePickerRunner::Instance()->Run(Ask(page, std::move(onAnswer)));
}

} // namespace rvx
