/// Small surprises of the loop music: something happens when certain singers stand on the stage together, at a certain
/// distance, or after so many came or went.
///
///     Duet  +CharacterLoopTrigger  tags=[Pip Bram]  OnTrigger=[Confetti:Particles.Play]
#pragma once

#include "game/modes/loops/LoopCharacter.h"
#include "game/play/triggers/LogicTrigger.h"

namespace rvx {

class CharacterLoopTrigger : public LogicTrigger {
public:
    void Describe(engine::Describer&);

    std::vector<std::string> tags; ///< names of singers that must all be there
    std::string tag1, tag2;        ///< of a pair
    int indexRange = 0;            ///< how far apart these two stand, on either side
    int indexOffset = 0;           ///< how many places the first one stands to the right of the second
    int characterAddCount = 0, characterRemoveCount = 0; ///< every so many; below 1: never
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

    std::vector<engine::Ref<LoopCharacter>> loopCharacters; ///< who has been placed
    std::vector<int> loopCharacterIndexes;                  ///< and where

    void SetLoopCharacters(std::vector<engine::Ref<LoopCharacter>> characters, std::vector<int> indexes, bool added);
    void CheckAndTrigger(bool added);

    void OnCreated() override { instance = this; }
    void OnDestroyed() override;
    void OnFrame() override {}
};

} // namespace rvx
