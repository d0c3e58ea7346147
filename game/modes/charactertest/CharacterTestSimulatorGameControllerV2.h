/// Lets players try a singer with a part of a song. The sides are swapped, so that the player plays the song's
/// opponent, who stands there alone. There is no accompaniment, and the voice is only heard while the player hits
/// notes.
#pragma once

#include "game/modes/charactertest/CharacterTestController.h"

#include <map>
#include <string>

namespace rvx {

class CharacterTestSimulatorGameControllerV2 : public CharacterTestController {
public:
    CharacterTestSimulatorGameControllerV2();
    void Describe(engine::Describer&);

    ObjectRef defaultMapObject; ///< shown instead of the stage; parent of the singer and the judgements

    bool HasSingersBesideLanes() override { return false; } ///< the only light is in the middle
    void OnSceneDestroyed() override;
    void OnLevelLoaded() override;
    void ApplyCharacterSwap(SongRef song) override;
    void SetUpStartAnimations() override;
    engine::Routine PlayEndAnimations() override;
    void ChangeTapArea(ObjectRef) override {}
    void ResumeGame() override;
    void SkipTime(float seconds) override;

    void PressBox(NoteRef note) override;
    void MissPressButton(int lane, bool isDownToUp) override { PlayTouchAnim(lane, isDownToUp); }
    void HandleTouchSuccessNote(NoteRef note) override;
    void TruePressButton(bool isOpponent) override;
    engine::Ref<TextScoreBonusEffect> SpawnTextScoreBonusEffect(engine::Ref<TextScoreBonusEffect> source) override;

private:
    void SilenceBand();
    void ShowPlayerCharacterAlone();
    void RaiseCharacter(const CharacterRef& character);

    /// Original orders of the characters that were moved to the front, by name.
    std::map<std::string, int> savedSortingOrders;
    bool isCharacterSwapped = false, wasSwapped = false;
    float lastPlayerNoteEndTime = 0;
};

} // namespace rvx
