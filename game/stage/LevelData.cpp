#include "game/stage/LevelData.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/base/Unicode.h"
#include "engine/object/Describe.h"
#include "engine/scene/Scenes.h"
#include "game/chart/ChartReader.h"
#include "game/chart/NoteMappingData.h"
#include "game/chart/Song.h"
#include "game/chart/SongFiles.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/LevelState.h"
#include "game/stage/IRunningPlay.h"
#include "game/stage/MapData.h"
#include "game/ui/dialogs/ToastManager.h"

#include <algorithm>

namespace rvx {

DESCRIBE(LevelData)
{
    RUNTIME(boxes, boxesOriginal, offsetSpeed, minLength, numNote, bpm, startTime, endTime, averageBfMidi,
            averageOpMidi, level, mapData, lastNextNoteIndex, listBPMChanged, bfMidiCount, opMidiCount,
            isTutorialInstead)
}

void LevelData::Init(const std::string& chartName, engine::Ref<MapData> stage)
{
    Clear();
    mapData = stage;
    DebugLog::Log("Load file name {}", chartName);
    Load(FindChart(chartName));
}

void LevelData::Init(const engine::TextAsset& chart)
{
    Clear();
    DebugLog::Log("Load file name {}", chart.name);
    Load(chart.text);
}

void LevelData::Clear()
{
    isTutorialInstead = false;
    boxes.clear();
    boxesOriginal.clear();
    listBPMChanged.clear();
    level = nullptr;
    lastNextNoteIndex = -1;
    averageBfMidi = averageOpMidi = bfMidiCount = opMidiCount = 0;
}

/// Returns to the home screen, because there is nothing to play without notes.
static void LeavePlay()
{
    if (IRunningPlay::Get())
        engine::LoadScene("Home");
}

/// Returns the stage's chart for the chosen difficulty. If it has none for this difficulty, returns the hardest one.
static const engine::TextAsset* ChartOfStage(const MapData& stage)
{
    if (stage.noteDatas.empty())
        return nullptr;
    return stage.noteDatas[size_t(std::clamp(int(Song::GameDifficultMode()), 0, int(stage.noteDatas.size()) - 1))]
        .get();
}

std::string LevelData::FindChart(const std::string& chartName)
{
    if (const engine::TextAsset* own = mapData ? ChartOfStage(*mapData) : nullptr)
        return own->text;

    // The name may come from a downloaded song list, so it must not lead to another folder.
    std::string downloaded = engine::GetFolders().persistent + "/" + chartName + ".json";
    if (engine::IsPlainName(chartName) && engine::FileExists(downloaded)) {
        engine::Result<std::string> text = engine::ReadTextFile(downloaded);
        if (!text)
            engine::LogError("{}", text.Message());
        return text ? std::move(*text) : "";
    }

    bool isCharacterTest = ILevelState::current && ILevelState::current->GetGameMode() == GameMode::CharacterTest;
    auto chart = isCharacterTest ? engine::Resources::Load<engine::TextAsset>("LevelCharacterTest/" + chartName)
                                 : LoadSongFile<engine::TextAsset>(chartName);
    if (!chart) {
        engine::LogError("There is no level {}", chartName);
        chart = LoadSongFile<engine::TextAsset>(std::string(Song::TutorialId));
        isTutorialInstead = true;
    }
    if (!chart)
        LeavePlay();
    return chart ? chart->text : "";
}

void LevelData::Load(std::string_view text)
{
    if (text.empty()) {
        if (mapData)
            Refuse("it is empty");
        return;
    }
    if (IsSectionChart(text))
        LoadV2(text);
    else
        LoadV1(text);
}

void LevelData::Refuse(const std::string& problem)
{
    engine::LogError("Wrong format of level data: {}", problem);
    if (IRunningPlay::Get())
        ToastManager::Instance().showToast(Translated("The notes of this song can't be read"));
    LeavePlay();
}

/// Returns true if there are too many notes within a second. The notes of the next seconds are all on the screen, so a
/// downloaded chart could slow the game down.
static bool IsTooDense(const std::vector<BoxRef>& notes)
{
    constexpr size_t MostInASecond = 1000;
    for (size_t i = MostInASecond; i < notes.size(); ++i)
        if (notes[i]->start_time - notes[i - MostInASecond]->start_time < 1)
            return true;
    return false;
}

/// Returns the reason why these notes can't be played, or null if they can. A song without notes would end by itself
/// and count as won. Only the notes of voices may be missing.
static const char* FindProblem(const LevelData& song)
{
    const auto isNote = [](const BoxRef& note) { return note->note_id >= 0; };
    if (song.mapData && std::ranges::none_of(song.boxes, isNote))
        return "there are no notes to play";
    return IsTooDense(song.boxes) ? "more notes at once than a screen can show" : nullptr;
}

void LevelData::CheckNotes()
{
    const char* problem = FindProblem(*this);
    if (!problem)
        return;
    boxes = boxesOriginal = {};
    Refuse(problem);
}

/// Limits the speed offset of a chart. Notes without speed would never arrive. Very fast notes can't be seen, and would
/// bring too many points because held notes are paid by their length on the screen.
static float SpeedOffset(float offset)
{
    constexpr float Fastest = 10; // times the usual speed
    const float usual = GameConfig::DEFAULT_BOX_SPEED;
    return usual + offset > 0 ? std::min(offset, (Fastest - 1) * usual) : 0;
}

/// Returns the tempo as a whole number, or 120 if it is invalid. Without a tempo, singers wouldn't dance and the camera
/// would never come to rest.
static int TempoOf(double bpm)
{
    const int whole = engine::ToInt(bpm);
    return whole > 0 ? whole : 120;
}

void LevelData::LoadV1(std::string_view text)
{
    engine::Result<TrackChart> chart = ReadTrackChart(text);
    if (!chart)
        return Refuse(chart.Message());
    minLength = chart->minLength;
    numNote = chart->numNote > 0 ? chart->numNote : int(chart->notes.size());
    bpm = TempoOf(chart->bpm);
    offsetSpeed = SpeedOffset(chart->offsetSpeed);
    TakeNotes(std::move(chart->notes));
    listBPMChanged = TempoOfNotes(boxesOriginal, bpm);
    ProcessData();
    CheckNotes();
}

std::shared_ptr<LevelSong> LevelData::LoadV2(std::string_view text)
{
    DebugLog::Log("Loading data v2...");
    engine::Result<SectionChart> chart = ReadSectionChart(text);
    if (!chart) {
        Refuse(chart.Message());
        return nullptr;
    }
    level = std::make_shared<LevelSong>(std::move(chart->level));
    Level& song = level->song;
    minLength = 0;
    bpm = TempoOf(song.bpm);
    offsetSpeed = SpeedOffset((song.speed - 1) * GameConfig::DEFAULT_BOX_SPEED);
    numNote = int(chart->notes.size());
    if (song.gfVersion.empty())
        song.gfVersion = song.gf;
    std::ranges::replace(song.song, ' ', '-');
    song.song = engine::ToLower(song.song);

    TakeNotes(std::move(chart->notes));
    listBPMChanged = TempoOfSections(song);
    ProcessData();
    CheckNotes();
    return level;
}

/// Stores the notes of a list in one block of memory, which is freed when the last reference to any of them is gone.
static std::vector<BoxRef> Share(std::vector<BoxBaseData> notes)
{
    auto block = std::make_shared<std::vector<BoxBaseData>>(std::move(notes));
    std::vector<BoxRef> list;
    list.reserve(block->size());
    for (BoxBaseData& note : *block)
        list.emplace_back(block, &note);
    return list;
}

void LevelData::TakeNotes(std::vector<BoxBaseData> notes)
{
    boxesOriginal = Share(std::move(notes));
    std::ranges::stable_sort(boxesOriginal, {}, &BoxBaseData::start_time);

    if (mapData && mapData->noteMappingData)
        for (const BoxRef& note : boxesOriginal)
            mapData->noteMappingData->ConvertSide(*note);

    std::vector<BoxBaseData> copies;
    copies.reserve(boxesOriginal.size());
    for (const BoxRef& note : boxesOriginal)
        copies.push_back(note->PlayCopy());
    boxes = Share(std::move(copies));
}

} // namespace rvx
