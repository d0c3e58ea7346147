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

DESCRIBE(MapDataUnitTest) { FIELDS(listMap) }
DESCRIBE(SongDataUnitTest) { FIELDS(songData) }
DESCRIBE(CharacterDataUnitTest) { FIELDS(listCharacters) }

// Music

/// "paper-comets_Inst" is music for the stage "paper-comets".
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
            LogError("Chua gan file nhac cho map {}", map->Name());
        else if (!IsMusicOf(*map->musicInst, map->Name()))
            LogError("File nhac inst gan vao map bi sai ten {}", map->Name());
        if (map->musicVoice && !IsMusicOf(*map->musicVoice, map->Name()))
            LogError("File nhac voice gan vao map bi sai ten {}", map->Name());
    }
}

// Songs

/// An empty chart is a song without notes.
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
        LogError("Thieu map trong build {}", song.id);
    if (song.gameType != SongGameType::RVX)
        return; // its stage brings a game of its own
    if (!LoadSongFile<TextAsset>(song.GetAudioFileId()))
        LogError("Thieu level trong build {}", song.id);
    for (Difficulty difficulty : {Difficulty::easy, Difficulty::normal, Difficulty::hard}) { // hell has hard's
        const std::string name = song.GetAudioFileId() + std::string(ChartSuffix(difficulty));
        const auto chart = LoadSongFile<TextAsset>(name);
        if (const std::string problem = chart ? ProblemOf(chart->text) : ""; !problem.empty())
            LogError("Level bi hong {}: {}", name, problem);
    }
}

void SongDataUnitTest::OnStarted()
{
    if (songData)
        for (const SongRef& song : songData->listSong)
            if (song)
                CheckSong(*song);
    LogInfo("Hoan thanh unit test songData");
}

// Characters

void CharacterDataUnitTest::CheckAllCharacters()
{
    for (const Ref<Object>& character : listCharacters)
        if (character)
            CheckCharacter(*character);
}

} // namespace rvx
