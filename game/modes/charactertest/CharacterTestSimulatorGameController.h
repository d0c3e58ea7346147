/// Lets players try a singer from the catalogue with a tune. There is no music: each press sings the next note.
#pragma once

#include "game/content/characters/CharacterConfig.h"
#include "game/modes/charactertest/CharacterTestController.h"

namespace rvx {

class PianoSoundController;

class CharacterTestSimulatorGameController : public CharacterTestController {
public:
    CharacterTestSimulatorGameController() { waitBelowLine = -0.2f; }
    void Describe(engine::Describer&);

    CharacterData currentCharacter;
    ObjectRef defaultCharacterTemplate; ///< used if the singer has no figure
    CharacterRef character;             ///< the singer, if it has a sound font; null: an instrument is played instead

    void OnFirstFrame() override;
    void OnSceneDestroyed() override;
    engine::Routine LoadMyPlayer(MapRef) override;
    void OnLevelLoaded() override;
    void AddTick(MapRef map) override;
    float GetPlacementTimeOffset() override { return 0; }

    void PauseGame() override;
    void NextLevel() override;
    void RecordGameResult(PlayResult result) override;

    bool IsPressLine(float, float) override { return true; }
    void PressBox(NoteRef note) override;
    void OnTouchedBox(NoteRef note) override;
    void HandleTouchSuccessNote(NoteRef) override {}
    void MissPressButton(int, bool) override {}
    void MissNote(int lane, int damage, const std::string& tag) override;
    void TakeMissBack(NoteRef) override {} // misses aren't counted here

private:
    void UseInstruments(PianoSoundController& voices);
    static engine::Ref<PianoSoundController> Voices();
};

} // namespace rvx
