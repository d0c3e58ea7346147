/*
 * Decides at the start which of the support buttons and notices are visible, and opens the
 * configured links on a click. The buttons depend on the configuration alone, while the notice
 * waits for the player's country.
 */
#include "game/menus/support/SupportButtons.h"

#include "engine/base/Unicode.h"
#include "engine/input/Links.h"
#include "engine/object/Describe.h"
#include "game/data/GameConfig.h"
#include "game/online/GeoCountry.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(CustomerSupportButton) { CALLABLE(OpenDiscord) }
DESCRIBE(PrivacyPolicyUI) { CALLABLE(OnClick) }
DESCRIBE(NoticeContactAdmin) { FIELDS(bg) }

void CustomerSupportButton::OnStarted()
{
    GetObject().SetActive(GameConfig::IS_CALL_API_REQUEST > 0 && !GameConfig::DISCORD_URL.empty());
}
void CustomerSupportButton::OpenDiscord() { OpenLink(GameConfig::DISCORD_URL); }

void PrivacyPolicyUI::OnStarted() { GetObject().SetActive(!GameConfig::PRIVACY_POLICY_URL.empty()); }
void PrivacyPolicyUI::OnClick() { OpenLink(GameConfig::PRIVACY_POLICY_URL); }

void NoticeContactAdmin::OnStarted()
{
    Start(this, GeoCountry::GetCurrentGeoCountry([this](bool isKnown, const std::string& code) {
              // The codes must match exactly: with "DE,FR" in the configuration, "FR" shows the
              // notice and "fr" doesn't. An unknown country leaves bg as it was.
              const std::vector<std::string> countries = Split(GameConfig::COUNTRY_NEED_CONTACT_ADMIN, ",");
              if (isKnown && std::ranges::find(countries, code) != countries.end())
                  bg->SetActive(true);
          }));
}

} // namespace rvx
