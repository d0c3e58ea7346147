/// Triggers small surprises in the loop music: when certain singers are on the stage together, when two singers stand
/// at a certain distance, or each time a number of singers was added or removed.
///
///     Duet  +CharacterLoopTrigger  tags=[Pip Bram]  OnTrigger=[Confetti:Particles.Play]
#pragma once

#include "game/modes/loops/LoopCharacter.h"
#include "game/play/triggers/LogicTrigger.h"

namespace rvx {

class CharacterLoopTrigger : public LogicTrigger {
public:
    void Describe(engine::Describer&);

    std::vector<std::string> tags; ///< names of singers; triggers if all of them are on the stage
    std::string tag1, tag2;        ///< tags of the two singers whose places are compared
    int indexRange = 0;            ///< triggers if they are this many places apart, in any order
    int indexOffset = 0;           ///< triggers if the first one is this many places to the right of the second
    /// Triggers each time this many singers were added or removed; 0: never.
    int characterAddCount = 0, characterRemoveCount = 0;
    int characterAddCounter = 0, characterRemoveCounter = 0;

    void CheckAndTrigger(bool added);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    void CheckNames();
    void CheckPair();
    void Count(int& counter, int wanted, const char* what);
};

class CharacterLoopTriggerManager : public BaseObjectUpdateManager<CharacterLoopTrigger> {
public:
    void Describe(engine::Describer&);

    static inline engine::Ref<CharacterLoopTriggerManager> instance;

    std::vector<engine::Ref<LoopCharacter>> loopCharacters; ///< the singers on the stage
    std::vector<int> loopCharacterIndexes;                  ///< their places

    void SetLoopCharacters(std::vector<engine::Ref<LoopCharacter>> characters, std::vector<int> indexes, bool added);
    void CheckAndTrigger(bool added);

    void OnCreated() override { instance = this; }
    void OnDestroyed() override;
    void OnFrame() override {}
};

} // namespace rvx
