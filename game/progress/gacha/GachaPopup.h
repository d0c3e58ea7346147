/// The lanterns. A light runs round the prizes and stops at the one that was drawn. The prize belongs to the player as
/// soon as the round is paid, even if the player leaves before the light has stopped.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/object/Routine.h"
#include "game/progress/gacha/GachaMaster.h"
#include "game/progress/gacha/GachaRewardItemUI.h"

namespace rvx {

class GachaPopup : public engine::Component {
public:
    void Describe(engine::Describer&);

    /// Fields in a ring: at least five, and at least one for each prize.
    std::vector<engine::Ref<GachaRewardItemUI>> listRewardUI;
    engine::Ref<engine::Label> descriptionText, numItemPerRoundText, numPlayerItemText;
    engine::Ref<engine::Image> iconItemInButton, iconItemInfo;
    engine::Ref<engine::Object> buttonDrawEffect; ///< shown while the player can pay
    engine::Ref<engine::Image> buttonDrawImg;
    engine::AudioClipRef drawSoundEff;

    engine::AssetRef<GachaMaster> gachaMaster;
    bool isDrawing = false; ///< from the tap until shortly after the prize was given

    void Open(engine::AssetRef<GachaMaster> gacha);
    void UpdateInfo();
    void DrawGacha();
    void Close();

    /// Gives a prize that was paid but not given, because the program had ended before.
    static void GrantPending(const GachaMasterCollection& gachas);

    void OnFrame() override;
    void OnDisabled() override;

private:
    void SetupRewardUI();
    void StartDrawAnimation(const RewardData& reward);
    void UpdateDrawAnimation();
    engine::Routine ReceiveRewardRoutine();
    void Grant();

    static constexpr float timeStep = 0.02f;
    static constexpr int minLapCount = 5, TrailLength = 5;

    engine::AssetRef<RewardData> drawn; ///< the prize, if it isn't given yet
    float timeCounter = 0;
    bool isRunning = false;
    int currentIndex = 0, targetIndex = 0, lapCount = 0;
};

} // namespace rvx
