#include "tools/beatmaps/SongFolder.h"

#include "engine/base/Files.h"
#include "engine/base/JsonWriter.h"
#include "tools/beatmaps/BeatmapChartConverter.h"

#include <algorithm>
#include <filesystem>
#include <fmt/format.h>
#include <fmt/ranges.h>
#include <memory>
#include <stdexcept>

namespace rvx::beatmaps {

namespace fs = std::filesystem;

namespace {

using Difficulties = std::vector<std::unique_ptr<BeatmapChartConverter>>;

/// The ends of the charts' names, from the easiest difficulty on. `Normal` is the index of the one whose hit sounds are
/// used for all.
constexpr const char* Suffixes[] = {"-easy", "", "-hard", "-hell"};
constexpr size_t Normal = 1;
constexpr int Loudness = 90; ///< volume of the loudest hit sounds in percent

/// The folder in which the song is made. Deleted at the end, unless it was moved to its final place.
struct Unfinished {
    std::string folder;
    ~Unfinished() { (void)engine::DeleteFolder(folder); }
};

void Need(const engine::Outcome& step)
{
    if (!step)
        throw std::runtime_error(step.Message());
}

/// Throws if the id has characters that aren't allowed. Ids are stored in lists with commas, and are parts of file
/// names such as "song-hard" and "week_song".
void CheckId(const std::string& id)
{
    constexpr std::string_view Allowed = "abcdefghijklmnopqrstuvwxyz0123456789-";
    if (id.empty() || id.starts_with('-') || id.find_first_not_of(Allowed) != id.npos)
        throw std::runtime_error(fmt::format("\"{}\" can't be a song's id: only a to z, digits and hyphens", id));
}

/// Returns the beatmaps from the easiest to the hardest.
Difficulties ReadBeatmaps(const std::string& input, const std::string& output)
{
    std::vector<std::string> files{input};
    if (engine::FolderExists(input)) {
        files = engine::ListFiles(input, ".osu");
        for (std::string& file : files)
            file = input + "/" + file;
    }
    if (files.empty())
        throw std::runtime_error("there is no beatmap in " + input);
    if (files.size() > std::size(Suffixes))
        throw std::runtime_error(fmt::format("{} has {} beatmaps, but a song has {} difficulties: name one of them",
                                             input, files.size(), std::size(Suffixes)));
    Difficulties difficulties;
    for (const std::string& file : files) {
        difficulties.push_back(std::make_unique<BeatmapChartConverter>(file, output));
        if (difficulties.back()->beatmap->isNoteInvented)
            throw std::runtime_error(file + " has no notes");
    }
    std::ranges::stable_sort(difficulties, {}, [](const auto& one) { return one->beatmap->OverallDifficulty; });
    return difficulties;
}

/// Returns the names of the charts, in the order of the difficulties.
std::vector<std::string> WriteCharts(Difficulties& difficulties, const BeatmapChartConverter& main,
                                     const std::string& id)
{
    std::vector<std::string> charts;
    for (size_t i = 0; i < difficulties.size(); ++i) {
        BeatmapChartConverter& one = *difficulties[i];
        const std::string name = id + Suffixes[difficulties.size() == 1 ? Normal : i];
        if (!one.ConvertToChart(one.beatmap->Title, name, &one == &main, Loudness, {}, {}))
            throw std::runtime_error(one.sourcePath + " was not converted");
        charts.push_back("songs/" + id + "/" + name);
    }
    return charts;
}

/// Stores the music, and the hit sounds if there are any, under the names that songs use. Returns whether there are hit
/// sounds.
bool TakeSound(const BeatmapChartConverter& converter, const std::string& folder, const std::string& id)
{
    const std::string made = folder + "/music/" + BeatmapChartConverter::CapitalizeFirst(converter.displayName);
    const std::string song = folder + "/" + id;
    Need(converter.TakeMusic(made + "_Inst.ogg"));
    Need(engine::MoveFile(made + "_Inst.ogg", song + "_Inst.ogg"));
    const bool hasVoices = engine::FileExists(made + "_Voices.ogg");
    if (hasVoices)
        Need(engine::MoveFile(made + "_Voices.ogg", song + "_Voices.ogg"));
    Need(engine::DeleteFolder(folder + "/music"));
    return hasVoices;
}

std::string Stage(const std::string& id, const std::vector<std::string>& charts, bool hasVoices)
{
    const std::string song = fmt::format("songs/{0}/{0}", id);
    return fmt::format("Stage  from=/maps/street\n"
                       "    +MapData  musicInst={}_Inst{}  noteDatas=[{}]\n",
                       song, hasVoices ? "  musicVoice=" + song + "_Voices" : "", fmt::join(charts, " "));
}

std::string Quoted(const std::string& text)
{
    std::string quoted;
    engine::AppendJsonText(quoted, text);
    return quoted;
}

std::string ListEntry(const std::string& id, const OsuBeatmapFile& file, bool hasVoices)
{
    return fmt::format("{{id={0}  songName={1}  singer={2}  hasVocal={3}  isIncludeInBuild=no  isFreePlayOnly=yes\n"
                       " isOneSided=yes  gameType=RVX  songUrlCollection={{songUrls=[{{difficultMode=normal  "
                       "assetUrl=\"https://.../{0}.bundle\"}}]}}}}",
                       id, Quoted(file.Title), Quoted(file.Artist), hasVoices ? "yes" : "no");
}

} // namespace

std::string MakeSongFolder(const std::string& input, const std::string& folder)
{
    fs::path target = fs::absolute(folder).lexically_normal();
    if (!target.has_filename())
        target = target.parent_path();
    const std::string id = target.filename();
    CheckId(id);
    if (fs::exists(target))
        throw std::runtime_error(target.string() + " already exists");

    const Unfinished unfinished{target.string() + ".part"};
    const std::string songs = unfinished.folder + "/songs/" + id;
    Difficulties difficulties = ReadBeatmaps(input, songs);
    const BeatmapChartConverter& main = *difficulties[std::min(Normal, difficulties.size() - 1)];
    const std::vector<std::string> charts = WriteCharts(difficulties, main, id);
    const bool hasVoices = TakeSound(main, songs, id);
    Need(engine::WriteFile(unfinished.folder + "/maps/" + id + ".template", Stage(id, charts, hasVoices)));
    Need(engine::MoveFile(unfinished.folder, target));
    return ListEntry(id, *main.beatmap->SourceFile, hasVoices);
}

} // namespace rvx::beatmaps
