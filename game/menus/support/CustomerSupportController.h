/// The screen for contacting the developers: forms for feedback and for news by mail, and links to the game's pages on
/// the web.
#pragma once

#include "engine/object/Routine.h"
#include "game/menus/support/SubmitEmailUI.h"
#include "game/menus/support/SubmitFeedbackUI.h"

namespace rvx {

class CustomerSupportController : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<SubmitEmailUI> submitEmailUI;
    engine::Ref<SubmitFeedbackUI> submitFeedbackUI;
    engine::Ref<engine::Object> places; ///< contains these buttons; hidden if none has an address
    engine::Ref<engine::Object> youtubeButton, tiktokButton, discordButton, facebookButton;

    UserInformation userInformation; ///< empty until the server has answered
    bool isUserInformationLoaded = false;

    void ShowFeedbackScreen()
    {
        Start(this, OpenForm([this] { submitFeedbackUI->Show(userInformation); }));
    }
    void ShowSubmitEmailScreen()
    {
        Start(this, OpenForm([this] { submitEmailUI->Show(userInformation); }));
    }
    void OnClickYoutube();
    void OnClickTiktok();
    void OnClickDiscord();
    void OnClickFacebook();

    void OnStarted() override;

private:
    void GetUserInformation();
    engine::Routine OpenForm(std::function<void()> show);
};

} // namespace rvx
