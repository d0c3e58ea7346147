/// Shows the player's hits with effects: bursts, words and numbers.
#pragma once

#include "game/play/PlayPart.h"

namespace rvx {

class TouchEffect;

class Feedback : public PlayPart {
public:
    using PlayPart::PlayPart;

    GameObjectPool& GetTextScoreBonusEffectPool(ObjectRef source);
    GameObjectPool& GetTouchEffectPool(ObjectRef source);
    engine::Ref<TouchEffect>& LoopEffect(int lane, bool isDownToUp);
    /// Returns null if there is no template, or if the template has no TouchEffect.
    engine::Ref<TouchEffect> ShowTouchEffect(ObjectRef source, engine::Vec3 position, int lane, bool isDownToUp);
    /// Shows a wrong press that costs health.
    void ShowWrongPress(int lane, bool isDownToUp);
    void HideJudgements();

    int comboTurnIndex = 0, comboInTurnCount = 0;
    bool isComboInTurnAlive = true;

private:
    void ForgetHolds(const engine::Ref<TouchEffect>& effect, int lane, bool isDownToUp);

    std::map<std::string, GameObjectPool, std::less<>> touchEffectPoolHash, textScoreBonusEffectPoolHash;
    std::array<engine::Ref<TouchEffect>, GameController::LaneCount> loopTouchEffects, loopTouchEffectsDownToUp;
};

} // namespace rvx
