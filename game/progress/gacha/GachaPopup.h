/// The machine: a light runs round its prizes and stops at the one that was drawn. What is drawn belongs to the player
/// from the tap on, whatever happens before the light has stopped.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/object/Routine.h"
#include "game/progress/gacha/GachaMaster.h"
#include "game/progress/gacha/GachaRewardItemUI.h"

namespace rvx {

class GachaPopup : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::vector<engine::Ref<GachaRewardItemUI>> listRewardUI; ///< in a ring, at least five and one for each prize
    engine::Ref<engine::Label> descriptionText, numItemPerRoundText, numPlayerItemText;
    engine::Ref<engine::Image> iconItemInButton, iconItemInfo;
    engine::Ref<engine::Object> buttonDrawEffect; ///< shown while the player can pay
    engine::Ref<engine::Image> buttonDrawImg;
    engine::AudioClipRef drawSoundEff;

    engine::AssetRef<GachaMaster> gachaMaster;
    bool isDrawing = false; ///< from the tap until the prize has been seen

    void Open(engine::AssetRef<GachaMaster> gacha);
    void UpdateInfo();
    void DrawGacha();
    void Close();

    /// Gives what was paid for and never arrived, since the program was ended.
    static void GrantPending(const GachaMasterCollection& gachas);

    void OnFrame() override;
    void OnDisabled() override;

private:
    void SetupRewardUI(const GachaMaster& gacha);
    void StartDrawAnimation(const RewardData& reward);
    void UpdateDrawAnimation();
    engine::Routine ReceiveRewardRoutine();
    void Grant();

    static constexpr float timeStep = 0.02f;
    static constexpr int minLapCount = 5, TrailLength = 5;

    engine::AssetRef<RewardData> drawn; ///< not given yet
    float timeCounter = 0;
    bool isRunning = false;
    int currentIndex = 0, targetIndex = 0, lapCount = 0;
};

} // namespace rvx
