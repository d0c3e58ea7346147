/// The music battle. Two phases alternate, each as long as a loop. In the first, both sides place singers; in the
/// second, each singer attacks once, the fastest first. A side that has no singers left loses.
#pragma once

#include "game/levels/SceneController.h"
#include "game/modes/battle/BattleCharacterSlot.h"
#include "game/modes/battle/MusicBattleCharacterDeckUI.h"
#include "game/modes/battle/MusicBattleController.h"
#include "game/modes/battle/MusicBattleGameUI.h"
#include "game/stage/PlayUnderWay.h"
#include "game/stage/WidePlace.h"

namespace engine {
class Camera;
}

namespace rvx {

enum class BattleState { PREPARING, ATTACKING, GAME_OVER };

/// The singers of one side at the start of the battle.
struct MusicBattlePlayerData {
    using Singers = std::vector<engine::Ref<LoopCharacter>>;

    MusicBattlePlayerData() = default;
    /// Gives random values to singers that have none.
    MusicBattlePlayerData(Singers pool, int available);

    Singers listCharacters;
    int numCharacterAvailable = 0;
};

/// A planned attack. Stores the singers as well, because others may stand on the places when the attack is shown.
struct BattleSlotPairing {
    engine::Ref<BattleCharacterSlot> attacker, target;
    engine::Ref<LoopCharacter> attackingSinger, targetSinger;
    int damage = 0;
    int targetHp = 0; ///< health after the attack
};

class MusicBattleGameController : public SceneController, public IOtherPlay {
public:
    using SlotRef = engine::Ref<BattleCharacterSlot>;
    using CardRef = engine::Ref<MusicBattleCharacterDeckUI>;
    using Singers = MusicBattlePlayerData::Singers;
    using Slots = std::vector<SlotRef>;
    using Attacks = std::vector<BattleSlotPairing>;

    void Describe(engine::Describer&);

    static inline engine::Ref<MusicBattleGameController> instance;

    engine::Ref<engine::Camera> mainCamera, mapCamera;
    BattleState gameState = BattleState::PREPARING;
    Slots listPlayerCharacterSlots, listEnemyCharacterSlots;
    std::vector<CardRef> listCharacterDeckUI;
    /// Templates, so that the same singer can stand on several places.
    Singers listPlayerCharacters, listEnemyCharacters;
    MusicBattlePlayerData playerData, enemyData;
    engine::Ref<MusicBattleController> battleMusicLoopController;
    int numPlayerCharacterAvailable = 20, numEnemyCharacterAvailable = 20; ///< singers that can still be placed
    int currentTurn = 0;
    engine::Ref<MusicBattleGameUI> gameUI;
    engine::Ref<engine::Object> iconHand; ///< marks the place for the next card
    SlotRef currentSlotSelected;

    void OnCreated() override { IOtherPlay::current = instance = this; }
    void OnStarted() override;
    void OnDestroyed() override;
    void OnFrame() override { FitCameras(); } // the window may have changed

    bool IsUnderWay() const override { return gameState != BattleState::GAME_OVER; }

    virtual void InitBattle();
    virtual void FitCameras();
    void StartBattle();
    void OnLoop();
    void OnBeat() {}
    template<class F> void EachSlot(F visit)
    {
        for (const Slots* side : {&listPlayerCharacterSlots, &listEnemyCharacterSlots})
            for (const SlotRef& slot : *side)
                visit(*slot);
    }

    // Placing: Placing.cpp

    void StartPreparePhase();
    void SelectNextSlot();
    static SlotRef GetEmptySlot(const Slots& slots);
    bool CanPickCharacter(CardRef card, SlotRef slot) const;
    void PickCharacter(CardRef card, SlotRef slot);
    Singers DrawCandidates(const MusicBattlePlayerData& side) const;
    engine::Routine PlaceEnemyCharacters();
    void AutoPlaceDeckCharacters();

    // Fighting: Fighting.cpp

    void StartAttackPhase();
    /// Decides all attacks of the phase at once. The rest of the phase only shows them.
    Attacks PlanAttacks();
    virtual int CalculateDamage(const MusicBattleCharacter& attacker, const MusicBattleCharacter& target);
    virtual SlotRef FindTarget(int slotIndex, const Slots& opposing);
    virtual engine::Routine PlayAttacks(Attacks attacks);
    virtual engine::Routine PlayAttack(BattleSlotPairing attack);
    void CheckBattleOver();
    void EndBattle(bool playerWon);

private:
    void ArrangeForWindowWidth();
    void ShowNextPlace();

    std::vector<engine::Ref<WidePlace>> places;
    float room = -1;                         ///< the value of WidePlace::Room for which the places are arranged
    float designSize = 0, designMapSize = 0; ///< of the cameras, on the screen for which the scene was designed
};

} // namespace rvx
