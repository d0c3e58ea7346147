/*
 * Runs a play in which a chosen singer performs a tune note by note. The singer is read from the
 * catalogue first; later its figure is put on the stage, and once the level is loaded, its voice
 * is set up, either from the figure's sound font or from one instrument clip per lane. From then
 * on, a press on a note sounds it and lets the song go on, while a missed note holds the song.
 */
#include "game/modes/charactertest/CharacterTestSimulatorGameController.h"

#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/scene/Resources.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/play/ending/SongEnd.h"
#include "game/play/flow/PlayState.h"
#include "game/play/music/MusicController.h"
#include "game/play/music/PianoSoundController.h"
#include "game/play/notes/BoxBase.h"
#include "game/stage/MapData.h"

namespace rvx {

using namespace engine;

DESCRIBE(CharacterTestSimulatorGameController)
{
    BASES(CharacterTestController)
    FIELDS(defaultCharacterTemplate)
    RUNTIME(currentCharacter, character)
}

// The singer

static CharacterData SelectedCharacter()
{
    const auto catalogue = Resources::Load<CharacterConfig>("CharacterConfig");
    const int index = ComingPlay::ins->currentCharacterIndex;
    // The cast turns a negative index into a huge number, so this one comparison rejects -1 as
    // well as an index past the end. The caller then gets an empty singer.
    if (!catalogue || size_t(index) >= catalogue->characterData.size()) {
        LogError("There is no singer {} to try", index);
        return {};
    }
    return catalogue->characterData[size_t(index)];
}

void CharacterTestSimulatorGameController::OnFirstFrame()
{
    // Chosen before the base class handles the first frame, because LoadMyPlayer, UseInstruments
    // and RecordGameResult all read currentCharacter.
    currentCharacter = SelectedCharacter();
    CharacterTestController::OnFirstFrame();
}

Routine CharacterTestSimulatorGameController::LoadMyPlayer(MapRef)
{
    ObjectRef figure = Resources::Template("chars_test_sim/" + currentCharacter.characterID);
    if (!figure) {
        figure = defaultCharacterTemplate;
        if (PlayerDataPrefs::isDebugMode)
            LogError("There is no singer {} in chars_test_sim", currentCharacter.characterID);
    }
    mapData->ChangeCharacterInfo(mapData->myPlayer, Instantiate(figure)->Get<Character>(), CharacterRole::Boyfriend);
    mapData->myPlayer->GetObject().SetActive(true);
    co_return;
}

void CharacterTestSimulatorGameController::AddTick(MapRef map)
{
    musicController->Add(&map->myPlayer->GetObject());
    musicController->Add(&map->GetObject());
    musicController->AddRange(map->listTick);
}

// The voice

Ref<PianoSoundController> CharacterTestSimulatorGameController::Voices()
{
    // Null if there is no voice player or if it is of another kind, so callers have to check the
    // result.
    return VoicePlayer::current.As<PianoSoundController>();
}

/// If the singer has a sound font, the lane of each note follows from its pitch.
void CharacterTestSimulatorGameController::OnLevelLoaded()
{
    ComingPlay::ins->isSwapCharacter = false;
    if (mapData->myPlayer->SoundFontClip) {
        character = mapData->myPlayer;
        musicController->levelData->CaculateMidi();
        character->InitSoundFont(*musicController->levelData, true);
    } else if (const Ref<PianoSoundController> voices = Voices()) {
        UseInstruments(*voices);
    }
}

void CharacterTestSimulatorGameController::UseInstruments(PianoSoundController& voices)
{
    voices.customInstruments = currentCharacter.voices;
    // Leaves exactly one entry per lane. If LaneCount is 4 and the singer has two voices, lanes 2
    // and 3 get empty entries, which the loop fills with Instrument1; surplus voices are dropped.
    voices.customInstruments.resize(LaneCount);
    for (AudioClipRef& clip : voices.customInstruments)
        if (!clip)
            clip = voices.Instrument1;
    voices.SetInstOffsets(currentCharacter.GetInstOffsets(songID));
}

void CharacterTestSimulatorGameController::OnTouchedBox(NoteRef note)
{
    CharacterTestController::OnTouchedBox(note);
    // The opponent's notes make no sound here. character is null unless OnLevelLoaded found a
    // sound font.
    if (!note->isOpponent && VoicePlayer::current)
        VoicePlayer::current->PlaySound(*note->boxBaseData, character, note->lane);
}

void CharacterTestSimulatorGameController::OnSceneDestroyed()
{
    CharacterTestController::OnSceneDestroyed();
    if (const Ref<PianoSoundController> voices = Voices())
        voices->StopSound();
}

// The play

void CharacterTestSimulatorGameController::PressBox(NoteRef note)
{
    CharacterTestController::PressBox(note);
    ResumeTutorial();
}

// Doesn't call the base class: a miss only resets the combo and holds the song until PressBox or
// PauseGame lets it go on.
void CharacterTestSimulatorGameController::MissNote(int, int, const std::string&)
{
    combo = 0;
    PauseTutorial();
}

void CharacterTestSimulatorGameController::PauseGame()
{
    state.GoOn(); // ends the wait for a press; after the pause, the next note waits again
    CharacterTestController::PauseGame();
    if (const Ref<PianoSoundController> voices = Voices())
        voices->StopSound();
}

/// Stores the best score for each singer and song, too.
void CharacterTestSimulatorGameController::RecordGameResult(PlayResult result)
{
    CharacterTestController::RecordGameResult(result);
    // Singer "a" with song "b" gets the key "a_b", so each pair keeps its own record.
    PlayerDataPrefs::TrySetHighScore(ModeChoice::ins->gameMode, currentCharacter.characterID + "_" + songID, score);
}

void CharacterTestSimulatorGameController::NextLevel()
{
    songEnd.LogSongCompleteEvent();
    GoToHome();
}

} // namespace rvx
