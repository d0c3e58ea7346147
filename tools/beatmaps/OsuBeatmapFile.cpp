/*
 * Creating an object reads the whole file: the constructor lends itself to a temporary parser,
 * which fills the fields directly, and then logs the result. If the parser throws, no object comes
 * into being. The log text comes from Describe, where the overloads of Value turn each type of
 * field into text.
 */
#include "tools/beatmaps/OsuBeatmapFile.h"

#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "tools/beatmaps/OsuFileParser.h"

namespace rvx::beatmaps {

OsuBeatmapFile::OsuBeatmapFile(const std::string& path, bool loadHitObjects) : LoadHitObjects(loadHitObjects)
{
    OsuFileParser(path, *this, loadHitObjects).ReadFile();
    engine::LogInfo("Beatmap parsed successfully! {}{}", path, Describe());
}

static std::string Value(const std::string& text) { return text; }
// Without this overload, a flag would be converted to int and shown as 1 or 0.
static std::string Value(bool flag) { return flag ? "True" : "False"; }
static std::string Value(float number) { return engine::Text(number); }
static std::string Value(int64_t number) { return std::to_string(number); }
static std::string Value(int number) { return std::to_string(number); }
// Lists are shown by their length only, so three breaks give "3".
template<class T> static std::string Value(const std::vector<T>& list) { return std::to_string(list.size()); }

std::string OsuBeatmapFile::Describe() const
{
    std::string text;
    // The inner parentheses make a std::string first, because two plain literals can't be added. A
    // line looks like "Mode: 3".
    auto add = [&text](const char* label, const auto& value) { text += label + (": " + Value(value)) + "\n"; };
    // A missing format line looks the same here as one without digits.
    add("FormatVersion", FormatVersion.value_or(""));
    add("AudioFileName", AudioFileName);
    add("AudioLeadIn", AudioLeadIn);
    add("PreviewTime", PreviewTime);
    add("Countdown", Countdown);
    add("SampleSet", SampleSet);
    add("StackLeniency", StackLeniency);
    add("Mode", Mode);
    add("LetterBoxInBreaks", LetterBoxInBreaks);
    add("WidescreenStoryboard", WidescreenStoryboard);
    add("Video", Video);
    add("VideoStartUp", VideoStartUp);
    add("Breaks", Breaks);
    add("Bookmarks", Bookmarks);
    add("DistanceSpacing", DistanceSpacing);
    add("BeatDivisor", BeatDivisor);
    add("GridSize", GridSize);
    add("TimelineZoom", TimelineZoom);
    add("Title", Title);
    add("Artist", Artist);
    add("Creator", Creator);
    add("Version", Version);
    add("Source", Source);
    add("Tags", Tags);
    add("BeatmapID", BeatmapID);
    add("BeatmapSetID", BeatmapSetID);
    add("HpDrainRate", HpDrainRate);
    add("CircleSize", CircleSize);
    add("OverallDifficulty", OverallDifficulty);
    add("ApproachRate", ApproachRate);
    add("SliderMultiplier", SliderMultiplier);
    add("SliderTickRate", SliderTickRate);
    add("TimingPoints", TimingPoints);
    add("Colours", Colours);
    // Stays 0 if the hit objects weren't loaded, as do the four bounds below, which are widened
    // only while hit objects are read.
    add("HitObjects", HitObjects);
    add("Background", Background);
    add("MaxX", MaxX);
    add("MaxY", MaxY);
    add("MinX", MinX);
    add("MinY", MinY);
    return text;
}

} // namespace rvx::beatmaps
