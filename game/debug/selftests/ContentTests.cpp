#include "game/debug/selftests/ContentTests.h"

#include "engine/base/Log.h"
#include "engine/base/Unicode.h"
#include "engine/object/Describe.h"
#include "engine/scene/Resources.h"
#include "game/chart/ChartReader.h"
#include "game/chart/SongFiles.h"
#include "game/stage/characters/CharacterCheck.h"

namespace rvx {

using namespace engine;

DESCRIBE(MapDataUnitTest) { FIELDS(listMap, songData) }
DESCRIBE(SongDataUnitTest) { FIELDS(songData) }
DESCRIBE(CharacterDataUnitTest) { FIELDS(listCharacters) }

// Music

/// Returns true if the name of the map contains the first part of the clip's name. So "paper-comets_Inst" is music for
/// the map "paper-comets".
static bool IsMusicOf(const AudioClip& clip, const std::string& map)
{
    return ToLower(map).find(ToLower(clip.Name().substr(0, clip.Name().find('_')))) != std::string::npos;
}

void MapDataUnitTest::TestAllMusicFileInMapData()
{
    LogInfo("TestAllMusicFileInMapData");
    for (const Ref<MapData>& map : listMap) {
        if (!map)
            continue;
        if (!map->musicInst)
            LogError("The map {} has no music", map->Name());
        else if (!IsMusicOf(*map->musicInst, map->Name()))
            LogError("The music of a map has the wrong name: {}", map->Name());
        if (map->musicVoice && !IsMusicOf(*map->musicVoice, map->Name()))
            LogError("The voices of a map have the wrong name: {}", map->Name());
    }
}

void MapDataUnitTest::OnStarted()
{
    if (songData)
        for (const SongRef& song : songData->listSong)
            if (const Ref<Object> stage = song ? Resources::Template("maps/" + song->id) : nullptr)
                if (const Ref<MapData> map = stage->Get<MapData>(); map && song->gameType == SongGameType::RVX)
                    listMap.push_back(map);
    TestAllMusicFileInMapData();
}

// Songs

/// Returns what is wrong with a chart, or "". An empty chart is allowed: it is a song without notes.
static std::string ProblemOf(const std::string& chart)
{
    if (chart.empty())
        return "";
    if (IsSectionChart(chart)) {
        const auto read = ReadSectionChart(chart);
        return read ? "" : read.Message();
    }
    const auto read = ReadTrackChart(chart);
    return read ? "" : read.Message();
}

static void CheckSong(const Song& song)
{
    if (song.isIncludeInBuild && !Resources::Template("maps/" + song.id))
        LogError("The map {} is missing in the build", song.id);
    if (song.gameType != SongGameType::RVX)
        return; // its stage brings a game of its own
    if (!LoadSongFile<TextAsset>(song.GetAudioFileId()))
        LogError("The level {} is missing in the build", song.id);
    // `hell` uses the chart of `hard`.
    for (Difficulty difficulty : {Difficulty::easy, Difficulty::normal, Difficulty::hard}) {
        const std::string name = song.GetAudioFileId() + std::string(ChartSuffix(difficulty));
        const auto chart = LoadSongFile<TextAsset>(name);
        if (const std::string problem = chart ? ProblemOf(chart->text) : ""; !problem.empty())
            LogError("The level {} is damaged: {}", name, problem);
    }
}

void SongDataUnitTest::OnStarted()
{
    if (songData)
        for (const SongRef& song : songData->listSong)
            if (song)
                CheckSong(*song);
    LogInfo("All songs are checked");
}

// Characters

void CharacterDataUnitTest::CheckAllCharacters()
{
    for (const Ref<Object>& character : listCharacters)
        if (character)
            CheckCharacter(*character);
}

} // namespace rvx
