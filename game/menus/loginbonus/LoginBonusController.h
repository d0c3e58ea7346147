/// Counts the days on which the player starts the game, and opens the calendar if a reward is waiting. Must be in a
/// scene that the player sees each day.
#pragma once

#include "engine/object/Routine.h"
#include "game/menus/loginbonus/LoginBonusPopup.h"

namespace rvx {

class LoginBonusController : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::AssetRef<LoginBonusCollection> loginBonusCollection;
    engine::Ref<LoginBonusPopup> loginBonusPopup;
    /// The button that opens the calendar at any time. Hidden if there is no calendar, or nothing left in it.
    engine::Ref<engine::Object> calendarButton;

    void OnStarted() override;

    /// Counts one more day if today is later than the day of the last start, however many days were missed. Also does
    /// so if that day lies far in the future, because the clock was wrong then.
    void CalculateLoginBonusReward();
    void UpdateTimeLogin();
    void ShowLoginBonusPopup();

private:
    engine::Routine ShowOnceBehindTitle();

    LoginBonusRef currentMaster;
};

} // namespace rvx
