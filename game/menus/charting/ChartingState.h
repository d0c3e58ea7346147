/// The state of a chart editor: its tables, its default values, and the list for undo and redo. The controls are
/// connected, but the functions that they call are still empty.
#pragma once

#include "engine/base/Math.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "engine/view/SpriteRenderer.h"
#include "game/menus/charting/ChartEditorRecords.h"

#include <any>
#include <array>
#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace rvx {

enum class ChartEditorTheme { LIGHT, DARK, DEFAULT, CLASSIC };
enum class ChartUndoAction { ADD_NOTE, DELETE_NOTE, MOVE_NOTE, SELECT_NOTE };
enum class ChartAudioTrack { INST, PLAYER, OPPONENT };

// Adds nothing to Component but its own description, which ChartingState names as its base.
class MusicBeatState : public engine::Component {
public:
    void Describe(engine::Describer&);
};

// The constructor fills just the colours, which need no other object. The controls and the sprite
// renderer are first used in Create, when the component starts.
class ChartingState : public MusicBeatState {
public:
    using Text = const std::string&;
    using Slider = engine::Ref<engine::Slider>;
    using Toggle = engine::Ref<engine::Toggle>;
    using Input = engine::Ref<engine::InputField>;
    using Choice = engine::Ref<engine::Dropdown>;
    using Button = engine::Ref<engine::Button>;
    using Label = engine::Ref<engine::Label>;
    using Notes = std::vector<ChartNoteRef>;
    using Waves = std::vector<std::vector<std::vector<float>>>; ///< indexed by track, side and moment

    // One entry of the undo list. Data can hold any type that can be copied, and its type isn't
    // recorded in Action by the compiler, so code that adds an entry and code that reads it must
    // agree on the type for each action. A std::any_cast to another type throws, or returns null
    // if it is given a pointer.
    struct UndoStruct {
        ChartUndoAction Action;
        std::any Data;
    };

    void Describe(engine::Describer&);

    static constexpr bool SHOW_EVENT_COLUMN = true;
    // The product, 8, is the size of keysArray. The definition of that array spells out the 8, so
    // a change of either number stops the build until the keys are adapted too.
    static constexpr int GRID_COLUMNS_PER_PLAYER = 4, GRID_PLAYERS = 2;
    static constexpr float GRID_SIZE = 40;
    static const std::array<int, GRID_COLUMNS_PER_PLAYER * GRID_PLAYERS> keysArray;
    /// The names of the events, and descriptions of their values.
    static const std::vector<std::pair<std::string, std::string>> defaultEvents;

    // Has the same length and order as the colours in the constructor. A value that is added or
    // moved here needs the same change there, or the later values get the wrong colours.
    std::vector<int> quantizations{4, 8, 12, 16, 20, 24, 32, 48, 64, 96, 192}; ///< steps per bar
    // Filled by the constructor. The colour of a quantization is found at the same index: 16
    // stands at index 3 in the list above, so its colour is quantColors[3].
    std::vector<engine::Color> quantColors;                                    ///< one for each quantization
    // One of the values in quantizations, not an index into them.
    int curQuant = 16;
    ChartEditorTheme editorTheme = ChartEditorTheme::DEFAULT;
    // 1 is the normal speed. Change it through SetPitch, because a direct write would leave the
    // time scale of the game at the old speed.
    float playbackRate = 1;
    // Multiplied by 60 in each frame before it is compared with autosaveTimer, so 2 means 120
    // seconds, and a new value counts from the next frame on.
    int autosaveMinutes = 2;
    float autosaveTimer = 0; ///< seconds
    // Entries before undoPosition are in effect, and those from it on have been undone. The undone
    // ones stay until the next AddUndoAction.
    std::vector<UndoStruct> undoActions;
    // Has to stay between 0 and the size of undoActions. AddUndoAction resizes the list to this
    // number, so a larger value would add empty entries, and a negative one would turn into a huge
    // size.
    int undoPosition = 0; ///< index behind the last action that isn't undone
    std::vector<std::vector<std::string>> eventsList;
    std::vector<std::string> noteTypes;
    std::vector<ChartingArrayRecord> selectedNotes;
    // Starts with two tracks of two sides each and no moments. The indexes 0 and 1 are therefore
    // valid for track and side from the start, but wavData[0][0][0] is not until samples are
    // stored.
    Waves wavData{{{}, {}}, {{}, {}}};
    bool songEnded = false;

    // Controls. Any of them may be null.
    Slider playbackSlider;
    Toggle mouseSnapToggle, ignoreProgressToggle;
    Input hitsoundPlayerInput, hitsoundOpponentInput, metronomeInput, instVolumeInput;
    Toggle instMuteToggle;
    Input playerVolumeInput;
    Toggle playerMuteToggle;
    Input opponentVolumeInput;
    Toggle opponentMuteToggle;
    Choice gameOverCharDropDown;
    Input gameOverSndInputText, gameOverLoopInputText, gameOverRetryInputText;
    Toggle noRGBToggle;
    Input noteTextureInputText, noteSplashesInputText;
    Choice eventDropDown;
    Input value1InputText, value2InputText;
    Label selectedEventText, eventDescriptionText;
    Input susLengthInput, strumTimeInput;
    Choice noteTypeDropDown;
    Toggle mustHitToggle, gfSectionToggle, altAnimSectionToggle, changeBpmToggle;
    Input changeBpmInput, beatsPerSecInput;
    Choice stageDropDown, playerDropDown, opponentDropDown, girlfriendDropDown;
    Input songNameInputText;
    Toggle allowVocalsToggle;
    Input bpmInput, scrollSpeedInput, audioOffsetInput;
    Button showLastGridButton, showNextGridButton, noteTypeLabelsButton, gridEditorButton;
    // Stays null until Create has run, so code that may run before the start has to test it.
    engine::Ref<engine::SpriteRenderer> grid; ///< found on the same object

    ChartingState();
    void OnStarted() override { Create(); }
    void OnFrame() override;

    void Create();
    void UpdateChartingState(float elapsed);
    int CurQuant() const { return curQuant; }
    // Expects a number of steps such as 16 and stores it as it comes, without a search in
    // quantizations.
    void SetCurQuant(int quant) { curQuant = quant; }
    void SetPitch(std::optional<float> rate); ///< sets the speed of the song and of the game's time
    void ShowOutput(Text message, bool isError);
    void OnSongComplete() { songEnded = true; }

    // Data is moved into the list, so the entry owns its value. What the caller still needs has to
    // be copied before.
    void AddUndoAction(ChartUndoAction action, std::any data); ///< removes the actions that were undone before
    void Undo();
    void Redo();
    // Empties the selection and leaves the undo list alone.
    void ResetSelectedNotes() { selectedNotes.clear(); }

    float GetMaxNoteTime(int) const { return 0; }
    float GetMinNoteTime(int) const { return 0; }
    CharacterFileRecord LoadCharacterFile(Text) { return {}; }
    std::vector<std::string> LoadFileList(Text, Text, Text) { return {}; }
    Waves WaveformData(ChartWaveformSource, const std::vector<uint8_t>&, float, float, float, const Waves&, float)
    {
        return {};
    }

    // Not implemented yet

    void OnMouseSnapToggleChanged(bool) {}
    void OnIgnoreProgressToggleChanged(bool) {}
    void OnPlaybackSliderChanged(float) {}
    void OnShowNextGridButtonClicked() {}
    void OnShowLastGridButtonClicked() {}
    void OnNoteTypeLabelsButtonClicked() {}
    void OnGridEditorButtonClicked() {}

    void AddDataTab() {}
    void AddChartingTab() {}
    void AddEditTab() {}
    void AddEventsTab() {}
    void AddFileTab() {}
    void AddNoteTab() {}
    void AddSectionTab() {}
    void AddSongTab() {}
    void AddViewTab() {}

    void CreateGrids() {}
    void UpdateGridVisibility() {}
    void UpdateHeads(bool) {}
    void UpdateUpperBoxBg() {}
    void UpdateScrollY() {}
    void UpdateSelectionBox() {}
    void UpdateSelectedEventText() {}
    void UpdateWaveform() {}
    void UpdateAudioVolume() {}
    void UpdateNotesRGB() {}

    void CreateNote(const std::any&, std::optional<int>) {}
    void CreateEvent(const std::any&) {}
    void OnSelectNote() {}
    void PositionNoteXByData(ChartNoteRef, std::optional<int>) {}
    void PositionNoteYOnTime(ChartNoteRef, int) {}
    void MakeNoteDataCopy(const std::vector<std::any>&, int) {}
    void MoveSelectedNotes(int, float) {}
    void StopMovingNotes() {}
    void PasteCopiedNotesToSection(int, int, int) {}
    void AdaptNotesToNewTimes(const std::vector<float>&) {}
    void ActionPushNotes(const Notes&, const Notes&) {}
    void ActionRemoveNotes(const Notes&, const Notes&) {}
    void ActionReplaceNotes(const Notes&, const Notes&) {}

    void OpenNewChart() {}
    void LoadChart(LoadChartArgs) {}
    void OnChartLoaded() {}
    void LoadSection(std::optional<int>) {}
    void UpdateChartData() {}
    void UpdateJsonData() {}
    void SaveChart(bool) {}
    void OverwriteCheck(Text, Text, Text, const std::function<void()>&, bool) {}
    void PrepareReload() {}
    void ReloadNotes() {}
    void SoftReloadNotes(bool) {}
    void ReloadNotesDropdowns() {}

    void LoadMusic(bool) {}
    void SetSongPlaying(bool) {}
    void GoToPlayState() {}
    void OpenEditorPlayState() {}
    void OpenSubState(ChartSubStateArgs) {}
    void CloseSubState() {}
    void UIEvent(Text, const std::any&) {}
    void Destroy() {}
};

} // namespace rvx
