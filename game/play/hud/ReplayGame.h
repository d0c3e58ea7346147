/// Belongs on both screens that offer a revival: for free, for an advertisement, or with an advertisement that starts
/// if the player doesn't answer in time. Only the first answer counts.
#pragma once

#include "engine/object/Component.h"
#include "game/ui/controls/TimeCountDown.h"

namespace rvx {

class ReplayGame : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<TimeCountDown> txtCountDown; ///< only on the screen with a time limit
    engine::Ref<engine::Object> btnRevival, btnFreeRevival;
    engine::Ref<engine::Object> price; ///< says that btnRevival costs an advertisement

    /// Returns true if a revival is free: for new players once in each run of the program, and for all players near the
    /// start of a song.
    static bool IsFree();
    static bool CostsAd();
    /// Presses the button for the revival, for a player who has already chosen to continue.
    void Accept();

    void ShowAdsRewardToRevival();
    void FreeRevival();
    void Skip();
    void OnCountDownEnd(bool completed);

    void OnEnabled() override;
    void OnPaused(bool isPaused) override;
    void OnFrame() override;

private:
    void StartCountDown();
    bool TakeAnswer();

    bool isAnswered = false;
    bool isAway = false;     ///< the player is in another program
    bool isTimeHeld = false; ///< the time limit is stopped, because the player can't see the screen
};

} // namespace rvx
