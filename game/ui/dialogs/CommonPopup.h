/// The game's message dialog: a title, a message, an optional picture, and up to four buttons. A button only makes its
/// call, which must hide the dialog itself.
///
///     Ref<CommonPopup> popup = CommonPopup::ins();
///     popup->Show("", Translated("Not enough coin!"), Translated("OK"), [] { CommonPopup::ins()->Hide(); });
#pragma once

#include "engine/object/Component.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/ui/OwnedCall.h"

#include <functional>
#include <vector>

namespace rvx {

class CommonPopup : public engine::Component {
public:
    void Describe(engine::Describer&);
    using View = std::string_view;
    using Picture = engine::SpriteRef;

    static engine::Ref<CommonPopup> ins();

    // Pass texts that are already translated. Each call replaces the open message with all its buttons. The form
    // without button labels shows no buttons.
    void Show(View title, View message, View label1, OwnedCall call1, View label2, OwnedCall call2, View label3,
              OwnedCall call3, View label4, OwnedCall call4, bool closeWhenTouchOut = true);
    void Show(View title, View message, View label1, OwnedCall call1, View label2, OwnedCall call2, View label3,
              OwnedCall call3, bool closeWhenTouchOut = true);
    void Show(View title, View message, View label1, OwnedCall call1, View label2, OwnedCall call2,
              bool closeWhenTouchOut = true);
    void Show(View title, View message, View label1, OwnedCall call1, bool closeWhenTouchOut = true);
    void Show(View title, View message, bool closeWhenTouchOut = true);

    /// Asks a question with "Yes" and "No". Both hide the dialog. "Yes" then calls `yes`, unless the asker was
    /// destroyed.
    void Ask(View title, View question, engine::Ref<engine::Managed> asker, std::function<void()> yes);
    /// Does the same for actions that can't be undone: here "No" is the bright button, which the return key presses.
    void AskBeforeLoss(View question, engine::Ref<engine::Managed> asker, std::function<void()> yes);

    // The same with a picture.
    void ShowWithIcon(View title, View message, Picture picture, View label1, OwnedCall call1, View label2,
                      OwnedCall call2, View label3, OwnedCall call3, View label4, OwnedCall call4,
                      bool closeWhenTouchOut = true);
    void ShowWithIcon(View title, View message, Picture picture, View label1, OwnedCall call1, View label2,
                      OwnedCall call2, View label3, OwnedCall call3, bool closeWhenTouchOut = true);
    void ShowWithIcon(View title, View message, Picture picture, View label1, OwnedCall call1, View label2,
                      OwnedCall call2, bool closeWhenTouchOut = true);
    void ShowWithIcon(View title, View message, Picture picture, View label1, OwnedCall call1,
                      bool closeWhenTouchOut = true);
    void ShowWithIcon(View title, View message, Picture picture, bool closeWhenTouchOut = true);
    void SetIcon(Picture picture);
    /// Sets the button that Escape presses if the player has to answer. The default is the last button, which says
    /// "No".
    void SetWayBack(engine::Ref<engine::Button> button) { wayBack = button; }

    void Hide();
    bool IsShown() const { return container->IsActive(); }
    /// Shows or hides the shade behind the dialog. The next Hide shows it again.
    void SetBGEnable(bool enabled) { bg->SetActive(enabled); }
    void SetSortingOrder(int order) { canvas->sortingOrder = order; }
    void ResetSortingOrder() { SetSortingOrder(originalSortingOrder); }

    void OnClickButton1() { button1Action(); }
    void OnClickButton2() { button2Action(); }
    void OnClickButton3() { button3Action(); }
    void OnClickButton4() { button4Action(); }
    void OnClickOutContainer();
    void GoBack(); ///< called by Escape

    engine::Ref<engine::Canvas> canvas;
    engine::Ref<engine::Object> bg, container;
    engine::Ref<engine::Label> titleText, messageText;
    engine::Ref<engine::Label> button1Text, button2Text, button3Text, button4Text;
    engine::Ref<engine::Button> button1, button2, button3, button4;
    engine::Ref<engine::Button> buttonClose; ///< covers everything around the dialog
    engine::Ref<engine::Image> icon;
    Picture iconNoWifi, iconGame;

    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override; ///< hides the dialog if the screen that opened it was destroyed

private:
    struct Choice {
        View label;
        OwnedCall call;
    };

    void SetButtons(const std::vector<Choice>& choices);
    void FitAboveBanner();

    static inline engine::Ref<CommonPopup> instance;

    OwnedCall button1Action, button2Action, button3Action, button4Action;
    engine::Ref<engine::Button> wayBack;
    bool closeWhenTouchOut = true;
    int originalSortingOrder = 1002;
};

} // namespace rvx
