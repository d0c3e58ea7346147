/*
 * Holds the tables of the chart editor and the parts of its state that change while it runs. The
 * constructor prepares the colours, OnStarted leads to Create, which connects the controls, and
 * each frame passes its time to UpdateChartingState. The undo list and undoPosition belong
 * together: AddUndoAction changes both, while Undo and Redo move just the position.
 */
#include "game/menus/charting/ChartingState.h"

#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"

namespace rvx {

using namespace engine;

DESCRIBE(MusicBeatState) {}

DESCRIBE(ChartingState)
{
    BASES(MusicBeatState)
    FIELDS(playbackSlider, mouseSnapToggle, ignoreProgressToggle, hitsoundPlayerInput, hitsoundOpponentInput,
           metronomeInput, instVolumeInput, instMuteToggle, playerVolumeInput, playerMuteToggle, opponentVolumeInput,
           opponentMuteToggle, gameOverCharDropDown, gameOverSndInputText, gameOverLoopInputText,
           gameOverRetryInputText, noRGBToggle, noteTextureInputText, noteSplashesInputText, eventDropDown,
           value1InputText, value2InputText, selectedEventText, eventDescriptionText, eventsList, susLengthInput,
           strumTimeInput, noteTypeDropDown, noteTypes)
    FIELDS(mustHitToggle, gfSectionToggle, altAnimSectionToggle, changeBpmToggle, changeBpmInput, beatsPerSecInput,
           stageDropDown, playerDropDown, opponentDropDown, girlfriendDropDown, songNameInputText, allowVocalsToggle,
           bpmInput, scrollSpeedInput, audioOffsetInput, showLastGridButton, showNextGridButton, noteTypeLabelsButton,
           gridEditorButton)
    RUNTIME(curQuant, playbackRate, autosaveMinutes, autosaveTimer, undoPosition, songEnded)
    CALLABLE(Undo, Redo, ResetSelectedNotes, OnSongComplete)
}

// One key for each column of the grid, 4 for each of the 2 players, stored as character codes and
// not as the numbers 1 to 8.
const std::array<int, 8> ChartingState::keysArray{'1', '2', '3', '4', '5', '6', '7', '8'};

// The first pair stands for no event, so the 16 real events have the indexes 1 to 16. A line break
// in a description starts the text for the next value or a further remark.
const std::vector<std::pair<std::string, std::string>> ChartingState::defaultEvents{
    {"", "No event."},
    {"Stage Spotlight", "Dims the stage around one singer.\nValue 1: 0 off, 1 on, 2 on the opponent, 3 on the player"},
    {"Hey!", "Somebody cheers.\nValue 1: BF, GF, or both when blank\nValue 2: seconds; blank is 0.6"},
    {"Set GF Speed", "How often the girlfriend bops her head.\nValue 1: 1 normal, 2 half, 4 a quarter as often"},
    {"Stage Glow", "Lets the lights of the stage glow.\nValue 1: 0 off, 1 on, 2 starts the colours anew"},
    {"Stage Crowd", "Changes what the people in the background do."},
    {"Add Camera Zoom", "A push towards the stage.\nValue 1: of the camera; blank is 0.015\n"
                        "Value 2: of the interface; blank is 0.03"},
    {"Street Visitor", "Somebody passes behind the singers of the street."},
    {"Harbour Visitor", "Somebody passes behind the singers of the harbour."},
    {"Play Animation", "Value 1: the animation's name\nValue 2: who plays it: Dad, BF or GF"},
    {"Camera Follow Pos", "The camera looks there until both values are blank.\nValue 1: x\nValue 2: y"},
    {"Alt Idle Animation", "Another way to stand.\nValue 1: who\nValue 2: the end of the animation's name; or blank"},
    {"Screen Shake", "Value 1: the camera's\nValue 2: the interface's\nEach as seconds and strength: 0.2, 0.05"},
    {"Change Character", "Value 1: whose place: Dad, BF or GF\nValue 2: the new character's name"},
    {"Change Scroll Speed", "Value 1: factor, 1 is the song's own\nValue 2: seconds until it is reached"},
    {"Set Property", "Value 1: the name\nValue 2: the new value"},
    {"Play Sound", "Value 1: the file's name\nValue 2: volume from 0 to 1; blank is 1"},
};

ChartingState::ChartingState()
{
    // The 11 colours stand in the order of quantizations: the first belongs to 4 steps per bar,
    // the fourth, {255, 175, 0}, to 16, and the last to 192.
    constexpr int Colors[][3] = {{223, 0, 0},     {64, 64, 207},   {175, 0, 175}, {255, 175, 0},
                                 {255, 255, 255}, {255, 160, 255}, {255, 96, 48}, {0, 207, 207},
                                 {0, 207, 0},     {159, 159, 159}, {63, 63, 63}};
    // The casts come before the division, since whole numbers would give 0 for everything below
    // 255. With them, 64 becomes about 0.25.
    for (const auto& [red, green, blue] : Colors)
        quantColors.push_back({float(red) / 255, float(green) / 255, float(blue) / 255});
}

// A control that is null is passed over, and the others are still connected.
void ChartingState::Create()
{
    grid = Get<SpriteRenderer>();
    if (playbackSlider)
        playbackSlider->changed.Add(this, [this](float value) { OnPlaybackSliderChanged(value); });
    if (mouseSnapToggle)
        mouseSnapToggle->changed.Add(this, [this](bool isOn) { OnMouseSnapToggleChanged(isOn); });
    if (ignoreProgressToggle)
        ignoreProgressToggle->changed.Add(this, [this](bool isOn) { OnIgnoreProgressToggleChanged(isOn); });
    if (showLastGridButton)
        showLastGridButton->click.Add(this, [this] { OnShowLastGridButtonClicked(); });
    if (showNextGridButton)
        showNextGridButton->click.Add(this, [this] { OnShowNextGridButtonClicked(); });
    if (noteTypeLabelsButton)
        noteTypeLabelsButton->click.Add(this, [this] { OnNoteTypeLabelsButtonClicked(); });
    if (gridEditorButton)
        gridEditorButton->click.Add(this, [this] { OnGridEditorButtonClicked(); });
}

void ChartingState::OnFrame() { UpdateChartingState(Time::Delta()); }

void ChartingState::UpdateChartingState(float elapsed)
{
    autosaveTimer += elapsed;
    if (autosaveTimer >= float(autosaveMinutes) * 60)
        autosaveTimer = 0;
}

// An empty rate changes nothing. Any other value goes both to playbackRate and to the time scale,
// so the two stay equal.
void ChartingState::SetPitch(std::optional<float> rate)
{
    if (!rate)
        return;
    playbackRate = *rate;
    Time::SetScale(*rate);
}

// Errors and plain messages take the same way into the log and differ just in the word in front.
void ChartingState::ShowOutput(Text message, bool isError) { LogInfo("{}: {}", isError ? "Error" : "Info", message); }

void ChartingState::AddUndoAction(ChartUndoAction action, std::any data)
{
    // Cuts off the undone actions, which can't be redone once something new has happened. After
    // three actions and two calls of Undo the position is 1, so one entry stays, the new one
    // becomes the second, and the position ends at 2.
    undoActions.resize(size_t(undoPosition));
    undoActions.push_back({action, std::move(data)});
    ++undoPosition;
}

void ChartingState::Undo()
{
    // The entry stays in the list, so that Redo can step over it again. At 0 there is nothing left
    // to undo, and the call does nothing.
    if (undoPosition > 0)
        --undoPosition;
}

void ChartingState::Redo()
{
    // The position may equal the size, which means that nothing is undone; then the call has no
    // effect.
    if (undoPosition < int(undoActions.size()))
        ++undoPosition;
}

} // namespace rvx
