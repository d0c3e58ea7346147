/// Tries a singer on a piece of a song: the one who usually answers the player sings alone, without the band, and is
/// heard for as long as the player hits.
#pragma once

#include "game/modes/charactertest/CharacterTestController.h"

#include <map>
#include <string>

namespace rvx {

class CharacterTestSimulatorGameControllerV2 : public CharacterTestController {
public:
    CharacterTestSimulatorGameControllerV2();
    void Describe(engine::Describer&);

    ObjectRef defaultMapObject; ///< in place of the stage: the singer and the judgements come below it

    bool HasSingersBesideLanes() override { return false; } ///< the only light shines on the middle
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

    std::map<std::string, int> savedSortingOrders; ///< of those who were brought to the front, by name
    bool isCharacterSwapped = false, wasSwapped = false;
    float lastPlayerNoteEndTime = 0;
};

} // namespace rvx
