/// Stands on both screens that offer a revival: for free, for an advertisement, or with one that comes by itself when
/// the player doesn't answer. The first answer counts.
#pragma once

#include "engine/object/Component.h"
#include "game/ui/controls/TimeCountDown.h"

namespace rvx {

class ReplayGame : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<TimeCountDown> txtCountDown; ///< only on the screen that doesn't wait
    engine::Ref<engine::Object> btnRevival, btnFreeRevival;
    engine::Ref<engine::Object> price; ///< tells what the second one takes

    /// For new players once in a run of the program, and for everybody who loses right at the start.
    static bool IsFree();
    static bool CostsAd();
    /// Who has already said that the song shall go on isn't asked again.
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
    bool isAway = false;     ///< the player, in another program
    bool isTimeHeld = false; ///< the screen is hidden from the player
};

} // namespace rvx
