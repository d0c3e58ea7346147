/*
 * Turns the JSON of an exported figure into plain structures: ReadAnimation yields the nested
 * timelines, ReadSpriteMap the places on the texture. For an animation, a reader first finds out
 * whether the file uses long or short keys, on which its later lookups depend. It then descends
 * from timelines to layers, keyframes and elements and limits their lengths on the way. The first
 * problem is noted while reading goes on, and in the end it replaces the result.
 */
#include "game/stage/atlas/AtlasFile.h"

#include "engine/base/Json.h"
#include "game/stage/atlas/AtlasMaths.h"

#include <algorithm>

namespace rvx::Animate {

using namespace engine;

namespace {

// 16 << 20 is 16,777,216 bytes. The depth concerns the JSON alone: symbols refer to each other by
// name, so they may nest without nesting in the file.
constexpr JsonLimits Limits{.bytes = 16 << 20, .values = 1'000'000, .depth = 40};
constexpr int LongestTimeline = 100'000; ///< frames; about an hour

/// The long and the short form of a key.
struct Key {
    const char* full;
    const char* brief;
};

// Serves one file and one call of Read, which moves the result out. It only refers to the file, so
// that must outlive it.
class Reader {
public:
    explicit Reader(const Json& file) : file(file) {}
    Result<ParsedAnimation> Read();

private:
    // Gives the right member only after Read has set compactKeys. Keys with a single spelling are
    // looked up directly instead.
    const Json& At(const Json& from, Key key) const { return from[parsed.compactKeys ? key.brief : key.full]; }
    std::string Text(const Json& from, Key key) const { return At(from, key).AsText(); }
    float Number(const Json& from, Key key) const { return At(from, key).AsFloat(); }
    // Doesn't stop the reading, so a caller still has to return some value, which Read discards
    // later. Only the first reason is kept.
    void Fail(std::string reason)
    {
        if (problem.empty())
            problem = std::move(reason);
    }

    TimeLine ReadTimeline(const Json& from);
    Layer ReadLayer(const Json& from);
    Frame ReadFrame(const Json& from);
    InstanceProperties ReadInstance(const Json& from);
    AtlasSprite ReadSprite(const Json& from) const;
    void ReadPlace(const Json& from, InstanceProperties& instance);
    ColorTransformPair ReadColor(const Json& from, std::string_view mode);
    void ReadStage(const Json& main);

    const Json& file;
    ParsedAnimation parsed;
    std::string problem;
};

Vec3 PointOf(const Json& from) { return {from["x"].AsFloat(), from["y"].AsFloat(), from["z"].AsFloat()}; }

decomposedMat TransformOf(const Json& from)
{
    return {PointOf(from["Position"]), PointOf(from["Rotation"]), PointOf(from["Scaling"])};
}

/// Reads a matrix whose members have names: m00, m01 ...
Matrix3 NamedMatrix(const Json& from)
{
    Matrix3 matrix;
    // Without a matrix the loop doesn't run and the identity stays.
    for (size_t row = 0; from && row < 4; ++row)
        for (size_t column = 0; column < 4; ++column)
            matrix.m[row][column] = from["m" + std::to_string(row) + std::to_string(column)].AsFloat();
    return matrix;
}

Matrix3 ListedMatrix(const Json& from)
{
    Matrix3 matrix;
    // Number 13 goes to row 13 / 4 = 3 and column 13 % 4 = 1, the vertical translation. The caller
    // has to check that there are 16.
    for (size_t i = 0; i < 16; ++i)
        matrix.m[i / 4][i % 4] = from[i].AsFloat();
    return matrix;
}

Result<ParsedAnimation> Reader::Read()
{
    // Must be set before the first call of At. A file in neither form counts as short and fails
    // the check below.
    parsed.compactKeys = !file["ANIMATION"]["TIMELINE"];
    const Json& main = At(file, {"ANIMATION", "AN"});
    const Json& meta = At(file, {"metadata", "MD"});
    if (!main || !meta)
        return Error{"no animation of an atlas"};
    parsed.framerate = Number(meta, {"framerate", "FRT"});
    parsed.name = Text(main, {"SYMBOL_name", "SN"});
    parsed.MainTimeline = ReadTimeline(At(main, {"TIMELINE", "TL"}));
    ReadStage(main);
    // If a name occurs twice, the timeline read last stays. Whether the symbols that are referred
    // to exist is found out only when the figure is flattened.
    for (const Json& symbol : At(At(file, {"SYMBOL_DICTIONARY", "SD"}), {"Symbols", "S"}))
        parsed.symbolTimelines[Text(symbol, {"SYMBOL_name", "SN"})] = ReadTimeline(At(symbol, {"TIMELINE", "TL"}));
    return problem.empty() ? Result<ParsedAnimation>(std::move(parsed)) : Error{problem};
}

void Reader::ReadStage(const Json& main)
{
    const Json& timeline = At(main, {"TIMELINE", "TL"});
    if (const Json& given = timeline[parsed.compactKeys ? "M3D" : "DecomposedMatrix"]) {
        // In the short form this matrix has named members, while that of an instance is a list of
        // 16 numbers, which ReadPlace handles.
        parsed.stageMatrix = parsed.compactKeys ? NamedMatrix(given) : Matrix3();
        parsed.stageTransform = parsed.compactKeys ? ComputeDecomposedMat(parsed.stageMatrix, "") : TransformOf(given);
    }
    const Json& instance = At(At(main, {"StageInstance", "STI"}), {"SYMBOL_Instance", "SI"});
    // hasStage stays false, and the root node then gets no transform.
    if (!instance)
        return;
    InstanceProperties stage;
    ReadPlace(instance, stage);
    parsed.hasStage = true;
    parsed.stageInstance = stage.transform;
}

TimeLine Reader::ReadTimeline(const Json& from)
{
    TimeLine timeline;
    timeline.TimelineDuration = std::clamp(from["TimelineDuration"].AsInt(), 0, LongestTimeline);
    for (const Json& layer : At(from, {"LAYERS", "L"})) {
        timeline.LAYERS.push_back(ReadLayer(layer));
        // A stated length of 10 with a layer of 12 frames gives 12, so no layer outlasts its
        // timeline.
        timeline.TimelineDuration = std::max(timeline.TimelineDuration, timeline.LAYERS.back().LayerDuration);
    }
    return timeline;
}

Layer Reader::ReadLayer(const Json& from)
{
    Layer layer;
    layer.Layer_name = Text(from, {"Layer_name", "LN"});
    layer.isMask = Text(from, {"Layer_type", "LT"}) == (parsed.compactKeys ? "Clp" : "Clipper");
    // The presence of a text decides, even of an empty one. LayerInitialize then insists on
    // finding the mask.
    layer.isClipped = from["Clipped_by"].IsText();
    layer.Clipped_by = from["Clipped_by"].AsText();
    layer.LayerDuration = std::clamp(from["LayerDuration"].AsInt(), 0, LongestTimeline);
    // A single duration can be close to the largest int, so a sum of 32 bits could overflow.
    int64_t length = 0;
    for (const Json& frame : At(from, {"Frames", "FR"})) {
        layer.Frames.push_back(ReadFrame(frame));
        const Frame& read = layer.Frames.back();
        length += read.duration;
        // Has to come before the addition below: once passed, index and duration are at most
        // 100,000 each, so their sum is at most 200,000 and fits an int.
        if (length > LongestTimeline || read.index > LongestTimeline) {
            Fail("a timeline without a sensible length");
            break;
        }
        layer.LayerDuration = std::max(layer.LayerDuration, read.index + read.duration);
    }
    return layer;
}

Frame Reader::ReadFrame(const Json& from)
{
    Frame frame;
    frame.name = Text(from, {"name", "N"});
    frame.index = std::max(At(from, {"index", "I"}).AsInt(), 0);
    frame.duration = std::max(At(from, {"duration", "DU"}).AsInt(), 0);
    frame.zDepth = from["zDepth"].AsFloat();
    for (const Json& shown : At(from, {"elements", "E"})) {
        // Added even if it turns out to show nothing, because its place in the list counts for the
        // drawing order. The reference holds only until the next element is added.
        Element& element = frame.elements.emplace_back();
        element.sprite = ReadSprite(At(shown, {"ATLAS_SPRITE_instance", "ASI"}));
        // A sprite takes precedence. The symbol beside it isn't read at all, so a bad matrix there
        // causes no error.
        if (const Json& instance = At(shown, {"SYMBOL_Instance", "SI"}); instance && element.sprite.name.empty())
            element.instance = ReadInstance(instance);
    }
    return frame;
}

AtlasSprite Reader::ReadSprite(const Json& from) const
{
    return {Text(from, {"name", "N"}), PointOf(At(from, {"Position", "POS"}))};
}

InstanceProperties Reader::ReadInstance(const Json& from)
{
    InstanceProperties instance;
    instance.SYMBOL_name = Text(from, {"SYMBOL_name", "SN"});
    instance.Instance_Name = Text(from, {"Instance_Name", "IN"});
    instance.bitmap = ReadSprite(At(from, {"bitmap", "BM"}));
    instance.firstFrame = std::clamp(At(from, {"firstFrame", "FF"}).AsInt(), 0, LongestTimeline);

    const std::string type = Text(from, {"symbolType", "ST"}), loop = Text(from, {"loop", "LP"});
    // Accepts only the spelling that belongs to the form of the file: MC in a file with long keys
    // gives Unknown, and ProcessTimeline then places nothing.
    const auto is = [this](const std::string& text, Key word) {
        return text == (parsed.compactKeys ? word.brief : word.full);
    };
    instance.symbolType = is(type, {"movieclip", "MC"}) ? SymbolType::MovieClip
                          : is(type, {"graphic", "G"})  ? SymbolType::Graphic
                                                        : SymbolType::Unknown;
    instance.loop = is(loop, {"loop", "LP"})          ? LoopMode::Loop
                    : is(loop, {"playonce", "PO"})    ? LoopMode::PlayOnce
                    : is(loop, {"singleframe", "SF"}) ? LoopMode::SingleFrame
                                                      : LoopMode::Unknown;
    ReadPlace(from, instance);
    const Json& color = from["color"];
    const std::string mode = Text(color, {"mode", "M"});
    // Without a mode the instance has no colour of its own, and FillInstance passes on that of its
    // owner where there is one.
    instance.hasColor = !mode.empty();
    if (instance.hasColor)
        instance.color = ReadColor(color, mode);
    return instance;
}

// The long form stores both the matrix and its parts. The short one stores just the matrix, from
// which the parts are computed. ReadInstance sets Instance_Name before this call, since it is
// passed along.
void Reader::ReadPlace(const Json& from, InstanceProperties& instance)
{
    if (!parsed.compactKeys) {
        instance.matrix = NamedMatrix(from["Matrix3D"]);
        instance.transform = TransformOf(from["DecomposedMatrix"]);
        return;
    }
    if (from["M3D"].Size() < 16)
        return Fail("a matrix of fewer than 16 numbers");
    instance.matrix = ListedMatrix(from["M3D"]);
    instance.transform = ComputeDecomposedMat(instance.matrix, instance.Instance_Name);
}

ColorTransformPair Reader::ReadColor(const Json& from, std::string_view mode)
{
    if (mode == (parsed.compactKeys ? "CA" : "Alpha"))
        return AlphaToAdvanced(Number(from, {"alphaMultiplier", "AM"}));
    if (mode == (parsed.compactKeys ? "CBRT" : "Brightness"))
        return BrightnessToAdvanced(Number(from, {"brightness", "BRT"}));
    if (mode == (parsed.compactKeys ? "T" : "Tint")) {
        const Result<ColorTransformPair> tint =
            TintToAdvanced(Text(from, {"tintColor", "TC"}), Number(from, {"tintMultiplier", "TM"}));
        // The default returned below never reaches a figure, since the noted problem replaces the
        // result.
        if (!tint)
            Fail(tint.Message());
        return tint ? *tint : ColorTransformPair();
    }
    // An unknown mode multiplies each channel by 0 and adds 0, which takes the alpha to 0 as well.
    if (mode != (parsed.compactKeys ? "AD" : "Advanced"))
        return {{0, 0, 0, 0}, {0, 0, 0, 0}};
    // Offsets are whole numbers in the file, where 255 is full intensity: 51 becomes 0.2. The
    // conversion to float has to come before the division, or the fraction would be lost.
    const auto offset = [&](Key key) { return float(At(from, key).AsInt()) / 255; };
    return {{Number(from, {"RedMultiplier", "RM"}), Number(from, {"greenMultiplier", "GM"}),
             Number(from, {"blueMultiplier", "BM"}), Number(from, {"alphaMultiplier", "AM"})},
            {offset({"redOffset", "RO"}), offset({"greenOffset", "GO"}), offset({"blueOffset", "BO"}),
             offset({"AlphaOffset", "AO"})}};
}

} // namespace

Result<ParsedAnimation> ReadAnimation(std::string_view json)
{
    const Result<Json> file = Json::Parse(json, Json::Duplicates::KeepLast, Limits);
    return file ? Reader(*file).Read() : Error{file.Message()};
}

Result<std::vector<SubSprite>> ReadSpriteMap(std::string_view json)
{
    const Result<Json> file = Json::Parse(json, Json::Duplicates::KeepLast, Limits);
    if (!file)
        return Error{file.Message()};
    std::vector<SubSprite> sprites;
    // Each entry wraps its data in a member of its own. These keys have one spelling, so no Reader
    // is needed, and an empty list is a valid result.
    for (const Json& each : (*file)["ATLAS"]["SPRITES"]) {
        const Json& from = each["SPRITE"];
        sprites.push_back({from["name"].AsText(), from["x"].AsInt(), from["y"].AsInt(), from["w"].AsInt(),
                           from["h"].AsInt(), from["rotated"].AsBool()});
    }
    return sprites;
}

} // namespace rvx::Animate
