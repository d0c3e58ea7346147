/// Counts the days on which the player comes, and opens the calendar when a reward waits. It stands in the scene that
/// the player sees each day.
#pragma once

#include "engine/object/Routine.h"
#include "game/menus/loginbonus/LoginBonusPopup.h"

namespace rvx {

class LoginBonusController : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::AssetRef<LoginBonusCollection> loginBonusCollection;
    engine::Ref<LoginBonusPopup> loginBonusPopup;
    engine::Ref<engine::Object> calendarButton; ///< opens it at any time, while a calendar has something left

    void OnStarted() override;

    /// One more day when the date is later than that of the last start, however much later.
    void CalculateLoginBonusReward();
    void UpdateTimeLogin();
    void ShowLoginBonusPopup();

private:
    engine::Routine ShowOnceBehindTitle();

    LoginBonusRef currentMaster;
};

} // namespace rvx
