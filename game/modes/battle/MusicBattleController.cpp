/*
 * Drives the battle by its music. OnStarted gives each place its own audio source, UpdateLoop
 * advances the loop and reports new beats, and PlayLayers starts the singers' layers together with
 * one crowd clip.
 */
#include "game/modes/battle/MusicBattleController.h"

#include "engine/object/Describe.h"
#include "game/modes/battle/MusicBattleGameController.h"

namespace rvx {

using namespace engine;

DESCRIBE(MusicBattleController)
{
    BASES(LoopMusicController)
    FIELDS(onBeat, crowd)
}

static MusicBattleGameController& Battle() { return *MusicBattleGameController::instance; }

void MusicBattleController::OnStarted()
{
    audioSources.clear();
    Battle().EachSlot([this](BattleCharacterSlot& slot) { slot.audioSource = AddAudioSource(); });
    crowdSource = AddAudioSource();
    crowdSource->SetVolume(1.5f); // the crowd has many voices, and is alone at first
    SetTimeLoop(DEFAULT_TIME_LOOP);
    // Comes last, because PlayLayers needs the sources created above.
    Restart();
}

void MusicBattleController::UpdateLoop()
{
    if (Battle().gameState == BattleState::GAME_OVER)
        return;
    AdvanceLoop();
    if (beatIndex != lastBeatIndex) {
        lastBeatIndex = beatIndex;
        onBeat.Raise();
    }
}

void MusicBattleController::PlayLayers()
{
    Battle().EachSlot([this](BattleCharacterSlot& slot) { slot.PlayMusic(loopIndex, TIME_LOOP); });
    if (crowd.empty())
        return;
    // The clips repeat when there are more loops than clips: with three clips, loop 4 plays clip
    // 1.
    crowdSource->SetClip(crowd[size_t(loopIndex) % crowd.size()]);
    crowdSource->Play();
}

} // namespace rvx
