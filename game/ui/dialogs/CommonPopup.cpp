/*
 * Keeps one dialog object that shows one message at a time. The Show forms with buttons first run
 * the one without, which clears the previous message, and then put their labels and calls into the
 * four fixed buttons; a picture comes last. A click runs the call stored for that button. Hide
 * leaves texts and calls in place until the next Show, and OnFrame closes a message whose answer
 * has lost its owner.
 */
#include "game/ui/dialogs/CommonPopup.h"

#include "engine/object/Describe.h"
#include "engine/ui/DoubleClick.h"
#include "game/core/language/TextTranslator.h"
#include "game/ui/KeptTemplate.h"
#include "game/ui/layout/BannerArea.h"

#include <algorithm>
#include <utility>

namespace rvx {

using namespace engine;

DESCRIBE(CommonPopup)
{
    FIELDS(canvas, bg, container, titleText, messageText, button1Text, button2Text, button3Text, button4Text)
    FIELDS(button1, button2, button3, button4, buttonClose, icon, iconNoWifi, iconGame)
    RUNTIME(closeWhenTouchOut)
    CALLABLE(Hide, OnClickButton1, OnClickButton2, OnClickButton3, OnClickButton4, OnClickOutContainer, GoBack)
}

Ref<CommonPopup> CommonPopup::ins() { return KeptTemplate(instance, "CommonPopup"); }

// Remembers the order set in the template, replacing the default of 1002, so that
// ResetSortingOrder can undo SetSortingOrder.
void CommonPopup::OnCreated() { originalSortingOrder = canvas->sortingOrder; }

// The listeners are added once and look up the stored call only when clicked, so Show can exchange
// the calls without touching the listeners.
void CommonPopup::OnStarted()
{
    button1->click.Add(this, [this] { OnClickButton1(); });
    button2->click.Add(this, [this] { OnClickButton2(); });
    button3->click.Add(this, [this] { OnClickButton3(); });
    button4->click.Add(this, [this] { OnClickButton4(); });
    buttonClose->click.Add(this, [this] { OnClickOutContainer(); });
}

void CommonPopup::OnFrame()
{
    const std::pair<Button&, OwnedCall&> answers[] = {
        {*button1, button1Action}, {*button2, button2Action}, {*button3, button3Action}, {*button4, button4Action}};
    // A hidden button keeps its old call, whose owner may be long gone, so only running buttons
    // may close the current message.
    const auto hasNoListener = [](const auto& answer) {
        return answer.first.IsRunning() && answer.second.HasLostOwner();
    };
    // One lost owner is enough. After Ask, button 1 holds the call owned by the asker, so the
    // question disappears once the asker is destroyed.
    if (IsShown() && std::ranges::any_of(answers, hasNoListener))
        Hide();
}

void CommonPopup::Show(View title, View message, bool closesWhenTouchOut)
{
    // Also clears wayBack: if closesWhenTouchOut is false as well, neither Escape nor a click
    // outside closes this message, and the caller has to call Hide.
    SetButtons({});
    titleText->SetText(title);
    titleText->GetObject().SetActive(!title.empty()); // otherwise an empty line would remain
    messageText->SetText(message);
    SetIcon({});                            // removes the picture of the last message
    DoubleClick::Get().Changed(*container); // a double click on the last message must not answer this one
    closeWhenTouchOut = closesWhenTouchOut;
    FitAboveBanner();
    container->SetActive(true);
}

// The buttons must be set after the plain Show, which hides all of them.
void CommonPopup::Show(View title, View message, View label1, OwnedCall call1, bool closesWhenTouchOut)
{
    Show(title, message, closesWhenTouchOut);
    SetButtons({{label1, call1}});
}

void CommonPopup::Show(View title, View message, View label1, OwnedCall call1, View label2, OwnedCall call2,
                       bool closesWhenTouchOut)
{
    Show(title, message, closesWhenTouchOut);
    SetButtons({{label1, call1}, {label2, call2}});
}

void CommonPopup::Show(View title, View message, View label1, OwnedCall call1, View label2, OwnedCall call2,
                       View label3, OwnedCall call3, bool closesWhenTouchOut)
{
    Show(title, message, closesWhenTouchOut);
    SetButtons({{label1, call1}, {label2, call2}, {label3, call3}});
}

void CommonPopup::Show(View title, View message, View label1, OwnedCall call1, View label2, OwnedCall call2,
                       View label3, OwnedCall call3, View label4, OwnedCall call4, bool closesWhenTouchOut)
{
    Show(title, message, closesWhenTouchOut);
    SetButtons({{label1, call1}, {label2, call2}, {label3, call3}, {label4, call4}});
}

// Hides before going on, because goOn may show another message in this same dialog, and a later
// Hide would close that one.
static OwnedCall HideAnd(Ref<Managed> asker, std::function<void()> goOn)
{
    return {asker, [goOn = std::move(goOn)] {
                CommonPopup::ins()->Hide();
                goOn();
            }};
}

void CommonPopup::Ask(View title, View question, Ref<Managed> asker, std::function<void()> yes)
{
    Show(title, question, Translated("Yes"), HideAnd(asker, std::move(yes)), Translated("No"), [] { ins()->Hide(); });
}

// "Yes" is the last button here and so becomes wayBack. Escape doesn't press it only because
// closesWhenTouchOut keeps its default of true, which makes GoBack hide the dialog without an
// answer.
void CommonPopup::AskBeforeLoss(View question, Ref<Managed> asker, std::function<void()> yes)
{
    Show("", question, Translated("No"), [] { ins()->Hide(); }, Translated("Yes"), HideAnd(asker, std::move(yes)));
}

// The picture has to follow Show, which removes it.
void CommonPopup::ShowWithIcon(View title, View message, Picture picture, bool closesWhenTouchOut)
{
    Show(title, message, closesWhenTouchOut);
    SetIcon(picture);
}

void CommonPopup::ShowWithIcon(View title, View message, Picture picture, View label1, OwnedCall call1,
                               bool closesWhenTouchOut)
{
    Show(title, message, label1, call1, closesWhenTouchOut);
    SetIcon(picture);
}

void CommonPopup::ShowWithIcon(View title, View message, Picture picture, View label1, OwnedCall call1, View label2,
                               OwnedCall call2, bool closesWhenTouchOut)
{
    Show(title, message, label1, call1, label2, call2, closesWhenTouchOut);
    SetIcon(picture);
}

void CommonPopup::ShowWithIcon(View title, View message, Picture picture, View label1, OwnedCall call1, View label2,
                               OwnedCall call2, View label3, OwnedCall call3, bool closesWhenTouchOut)
{
    Show(title, message, label1, call1, label2, call2, label3, call3, closesWhenTouchOut);
    SetIcon(picture);
}

void CommonPopup::ShowWithIcon(View title, View message, Picture picture, View label1, OwnedCall call1, View label2,
                               OwnedCall call2, View label3, OwnedCall call3, View label4, OwnedCall call4,
                               bool closesWhenTouchOut)
{
    Show(title, message, label1, call1, label2, call2, label3, call3, label4, call4, closesWhenTouchOut);
    SetIcon(picture);
}

/// Sets the labels and calls of the buttons. Hides buttons without a label, which keep their old label and call.
void CommonPopup::SetButtons(const std::vector<Choice>& choices)
{
    struct Place {
        Button& button;
        Label& label;
        OwnedCall& action;
    };
    const Place places[] = {{*button1, *button1Text, button1Action},
                            {*button2, *button2Text, button2Action},
                            {*button3, *button3Text, button3Action},
                            {*button4, *button4Text, button4Action}};
    // Ends up as the last button with a label, so a SetWayBack made before Show is lost. With the
    // labels "Yes", "" and "No", button 2 is hidden and wayBack is button 3.
    wayBack = {};
    for (size_t i = 0; i < std::size(places); ++i) {
        const bool isUsed = i < choices.size() && !choices[i].label.empty();
        if (isUsed) {
            places[i].label.SetText(choices[i].label);
            places[i].action = choices[i].call;
            wayBack = &places[i].button;
        }
        places[i].button.GetObject().SetActive(isUsed);
    }
}

void CommonPopup::SetIcon(Picture picture)
{
    icon->GetObject().SetActive(picture != nullptr);
    if (!picture)
        return;
    icon->SetSprite(std::move(picture));
    icon->preserveAspect = true;
}

void CommonPopup::FitAboveBanner() { BannerArea::RaiseAbove(*container); }

void CommonPopup::Hide()
{
    bg->SetActive(true);
    container->SetActive(false);
}

void CommonPopup::OnClickOutContainer()
{
    if (closeWhenTouchOut)
        Hide();
}

// A dialog that may be closed from outside just closes, and no button call runs. Otherwise Escape
// clicks wayBack, or does nothing while that is null.
void CommonPopup::GoBack()
{
    if (closeWhenTouchOut)
        Hide();
    else if (wayBack)
        wayBack->Click();
}

} // namespace rvx
