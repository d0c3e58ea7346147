/*
 * Arranges a play around a single singer. The sides are swapped once, the singer is moved from the
 * stage to defaultMapObject, and then the stage is hidden. Skipping time repeats this arrangement,
 * so its steps must bear being run again. The voice and the accompaniment both start muted: hits
 * on the player's notes bring the voice back, an opponent's note after a long enough gap silences
 * it, and the accompaniment is muted again after each pause. When the scene goes, the shared swap
 * setting gets its former value back.
 */
#include "game/modes/charactertest/CharacterTestSimulatorGameControllerV2.h"

#include "engine/input/Haptics.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/levels/ComingPlay.h"
#include "game/play/camera/CameraWork.h"
#include "game/play/events/DataEventHandler.h"
#include "game/play/events/EventHandler.h"
#include "game/play/music/MusicController.h"
#include "game/play/notes/BoxBase.h"
#include "game/play/stage/OnTapSprite.h"
#include "game/stage/MapData.h"

namespace rvx {

using namespace engine;

DESCRIBE(CharacterTestSimulatorGameControllerV2)
{
    BASES(CharacterTestController)
    FIELDS(defaultMapObject)
    RUNTIME(isCharacterSwapped, lastPlayerNoteEndTime)
}

CharacterTestSimulatorGameControllerV2::CharacterTestSimulatorGameControllerV2()
{
    waitBelowLine = GameConfig::OFFSET_PAUSE_TUTORIAL_POS_Y;
    earlyPress = GameConfig::OFFSET_TIME_MUST_UPDATE_MUSIC_TIME;
}

// The singer

/// Swaps player and opponent for this play only.
void CharacterTestSimulatorGameControllerV2::ApplyCharacterSwap(SongRef)
{
    // ShowPlayerCharacterAlone calls this again after time is skipped. A second pass would swap
    // the characters once more and overwrite wasSwapped with true, losing the value to restore.
    if (std::exchange(isCharacterSwapped, true))
        return;
    wasSwapped = std::exchange(ComingPlay::ins->isSwapCharacter, true);
    mapData->SwapCharacter();
}

void CharacterTestSimulatorGameControllerV2::OnSceneDestroyed()
{
    CharacterTestController::OnSceneDestroyed();
    // Without a swap, wasSwapped was never filled, and writing it back would change a setting that
    // this play hasn't touched.
    if (isCharacterSwapped && ComingPlay::ins)
        ComingPlay::ins->isSwapCharacter = wasSwapped;
}

void CharacterTestSimulatorGameControllerV2::SetUpStartAnimations()
{
    ClearStoryAnimations();
    mapData->isAllowChangeCharacter = false;
}

/// The stage's own end animations were removed. Dialogs that the game adds would be invisible below the hidden stage,
/// so they get another parent.
Routine CharacterTestSimulatorGameControllerV2::PlayEndAnimations()
{
    for (const ObjectRef& item : mapData->listEndAnimation)
        item->SetParent(worldGame);
    co_await CharacterTestController::PlayEndAnimations();
}

void CharacterTestSimulatorGameControllerV2::OnLevelLoaded()
{
    if (mapData->noteMappingData) { // a copy, so that the song's data doesn't change
        mapData->noteMappingData = std::make_shared<NoteMappingData>(*mapData->noteMappingData);
        mapData->noteMappingData->listNoteTemplate.clear();
    }
    for (const Ref<OnTapSprite>& thing : FindAll<OnTapSprite>())
        thing->GetObject().SetActive(false);
    // The first argument selects the track: true is the voice, false the accompaniment. The voice
    // stays silent until HandleTouchSuccessNote gets a note of the player.
    musicController->musicPlayer->SetVolume(true, 0);
    SilenceBand();
    mapData->isShowOpNote = false;
    ShowPlayerCharacterAlone();
}

void CharacterTestSimulatorGameControllerV2::SkipTime(float seconds)
{
    CharacterTestController::SkipTime(seconds);
    // Until the map is ready, there is nothing to arrange; OnLevelLoaded makes the same call.
    if (isMapReady)
        ShowPlayerCharacterAlone();
}

void CharacterTestSimulatorGameControllerV2::ShowPlayerCharacterAlone()
{
    ApplyCharacterSwap({});
    RaiseCharacter(mapData->myPlayer);
    for (const CharacterRef& singer : mapData->myPlayers)
        if (singer && singer->GetObject().IsActive())
            RaiseCharacter(singer);

    Object& singer = mapData->myPlayer->GetObject();
    singer.SetActive(true);
    singer.SetParent(defaultMapObject, false);
    singer.transform.SetPosition({0, -0.5f, 0});
    // Enlarges a figure that would be too tiny to see under its new parent. With a
    // characterSelectionScale of 1.2, it gets 0.6 on each axis.
    if (singer.transform.LocalScale().x < 0.1f) {
        const float scale = mapData->myPlayer->characterSelectionScale * 0.5f;
        singer.transform.SetLocalScale({scale, scale, scale});
    }
    // Comes after the singer has moved to defaultMapObject, because a child of the stage would
    // vanish with it.
    mapData->GetObject().SetActive(false);
    cameraWork.LockFocusCharacter();
    DebugLog::Log("Disable EventHandler");
    DataEventHandler::ins.Reset();
    EventHandler::ins.Reset();
}

void CharacterTestSimulatorGameControllerV2::RaiseCharacter(const CharacterRef& character)
{
    const int order = character->GetSortingOrder();
    // The insertion succeeds only once per name, so repeated calls don't add up: an order of 3
    // becomes 53 and stays 53, not 103. Characters that share a name count as one, and only the
    // first is raised.
    if (savedSortingOrders.try_emplace(character->Name(), order).second)
        character->SetSortingOrder(order + 50);
}

// Sound

void CharacterTestSimulatorGameControllerV2::SilenceBand() { musicController->musicPlayer->SetVolume(false, 0); }

/// Mutes the accompaniment again, because the settings may have changed the volume of both tracks.
void CharacterTestSimulatorGameControllerV2::ResumeGame()
{
    CharacterTestController::ResumeGame();
    SilenceBand();
}

void CharacterTestSimulatorGameControllerV2::HandleTouchSuccessNote(NoteRef note)
{
    if (!note->isOpponent) {
        lastPlayerNoteEndTime = note->noteStartTime + note->midiLengthNote;
        musicController->musicPlayer->SetVolume(true, 1);
    } else if (note->noteStartTime - lastPlayerNoteEndTime > GameConfig::OFFSET_TIME_TURN_OFF_BF_VOICE) {
        // Short gaps don't cut off the voice. If the limit were 1 s and the player's last note
        // ended at 10 s, an opponent's note at 10.5 s would leave the voice on, and one at 11.5 s
        // would mute it.
        musicController->musicPlayer->SetVolume(true, 0);
    }
}

void CharacterTestSimulatorGameControllerV2::TruePressButton(bool isOpponent)
{
    timeSinceFocusChange = 0;
    if (!isOpponent)
        Haptics::MediumImpact();
}

// Input

void CharacterTestSimulatorGameControllerV2::PressBox(NoteRef note)
{
    CharacterTestController::PressBox(note);
    // A press that didn't hit the note must not end the wait, or the song would run on past it.
    if (note->isTouched)
        ResumeTutorial();
}

Ref<TextScoreBonusEffect>
CharacterTestSimulatorGameControllerV2::SpawnTextScoreBonusEffect(Ref<TextScoreBonusEffect> source)
{
    Ref<TextScoreBonusEffect> effect = CharacterTestController::SpawnTextScoreBonusEffect(source);
    // Keeps the effect visible while the stage is hidden. The base class may return null.
    if (effect && effect->GetObject().Parent() != defaultMapObject)
        effect->GetObject().SetParent(defaultMapObject);
    return effect;
}

} // namespace rvx
