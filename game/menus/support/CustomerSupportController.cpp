/*
 * Offers links to the support channels that have an address, and opens forms once the request for
 * the user's information is over. OnStarted sets up the buttons and sends the request, and
 * OpenForm waits for isUserInformationLoaded. That flag is also set if the request fails or can't
 * be made, so it doesn't prove that userInformation has been filled.
 */
#include "game/menus/support/CustomerSupportController.h"

#include "engine/input/Links.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "game/data/GameConfig.h"
#include "game/ui/loading/AlphaLoading.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(CustomerSupportController)
{
    FIELDS(submitEmailUI, submitFeedbackUI, places, youtubeButton, tiktokButton, discordButton, facebookButton)
    RUNTIME(isUserInformationLoaded)
    CALLABLE(ShowFeedbackScreen, ShowSubmitEmailScreen, OnClickYoutube, OnClickTiktok, OnClickDiscord, OnClickFacebook)
}

void CustomerSupportController::OnStarted()
{
    // Both steps below use this list, so a new channel needs only one more entry here.
    const std::pair<Ref<Object>, const std::string*> all[] = {{youtubeButton, &GameConfig::YOUTUBE_URL},
                                                              {tiktokButton, &GameConfig::TIKTOK_URL},
                                                              {discordButton, &GameConfig::DISCORD_URL},
                                                              {facebookButton, &GameConfig::FACEBOOK_URL}};
    for (const auto& [button, address] : all)
        button->SetActive(!address->empty());
    // The common parent is hidden only if all the addresses are empty.
    places->SetActive(std::ranges::any_of(all, [](const auto& place) { return !place.second->empty(); }));
    GetUserInformation();
}

void CustomerSupportController::GetUserInformation()
{
    if (isUserInformationLoaded)
        return;
    if (!IUserApiService::CanAsk()) {
        isUserInformationLoaded = true;
        return;
    }
    // The answer can arrive after this object is gone. The callbacks therefore hold a reference
    // that they can test, which a plain `this` wouldn't allow.
    const Ref<CustomerSupportController> self = this;
    IUserApiService::current->GetUserInformation(
        [self](const GetUserInformationResponse& answer) {
            if (!self)
                return;
            self->userInformation = answer;
            self->isUserInformationLoaded = true;
        },
        [self] {
            if (self)
                self->isUserInformationLoaded = true;
        });
}

Routine CustomerSupportController::OpenForm(std::function<void()> show)
{
    constexpr double LongestWait = 3; // in seconds; the form can also be used without the known address
    // If the request is already over, the form opens without a loading screen.
    if (!isUserInformationLoaded) {
        AlphaLoading::Instance()->StartLoading(0.5f);
        const double begin = Time::RealNow();
        // The wait ends with the flag or after 3 seconds, whichever comes first. An answer that
        // comes later is still stored by its callback.
        while (!isUserInformationLoaded && Time::RealNow() - begin < LongestWait)
            co_await NextFrame();
        AlphaLoading::Instance()->EndLoading(0.5f);
    }
    // `show` is a parameter by value, so the routine keeps its own copy over the frames it waits.
    show();
}

void CustomerSupportController::OnClickYoutube() { OpenLink(GameConfig::YOUTUBE_URL); }
void CustomerSupportController::OnClickTiktok() { OpenLink(GameConfig::TIKTOK_URL); }
void CustomerSupportController::OnClickDiscord() { OpenLink(GameConfig::DISCORD_URL); }
void CustomerSupportController::OnClickFacebook() { OpenLink(GameConfig::FACEBOOK_URL); }

} // namespace rvx
