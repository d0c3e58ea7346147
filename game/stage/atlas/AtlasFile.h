/// Reads figures that were exported from a program for vector animation. The export has a texture with all parts, a
/// list of their places on it, and nested timelines. The keys in the file may be long or short.
#pragma once

#include "engine/base/Math.h"
#include "engine/base/Result.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace rvx::Animate {

/// Row by row; the last row is the translation.
struct Matrix3 {
    float m[4][4]{{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}};

    engine::Affine Flat() const { return {m[0][0], m[0][1], m[1][0], m[1][1], m[3][0], m[3][1]}; }
};

struct decomposedMat {
    engine::Vec3 Position, Rotation, Scaling; ///< the rotation is in radians
};

/// Maps each channel to `multiplier` times itself plus `offset`, where 1 is full intensity.
struct ColorTransformPair {
    engine::Color multiplier, offset{0, 0, 0, 0};
    bool operator==(const ColorTransformPair&) const = default;
};

struct AtlasSprite {
    std::string name; ///< "" if there is none
    engine::Vec3 Position;
};

enum class SymbolType { Unknown, MovieClip, Graphic };
enum class LoopMode { Unknown, Loop, PlayOnce, SingleFrame };

struct InstanceProperties {
    std::string SYMBOL_name, Instance_Name;
    AtlasSprite bitmap; ///< shown in place of the symbol
    SymbolType symbolType = SymbolType::Unknown;
    LoopMode loop = LoopMode::Unknown;
    int firstFrame = 0; ///< counted from 1
    Matrix3 matrix;
    decomposedMat transform;
    bool hasColor = false;
    ColorTransformPair color;
};

/// Shows a sprite, else a symbol, else nothing.
struct Element {
    AtlasSprite sprite;
    InstanceProperties instance;
};

struct Frame {
    std::string name; ///< the label of this frame, if it has one
    int index = 0, duration = 0;
    float zDepth = 0;
    std::vector<Element> elements;

    bool Contains(int frame) const { return frame >= index && frame < index + duration; }
};

struct Layer {
    std::string Layer_name;
    bool isMask = false;
    bool isClipped = false;
    std::string Clipped_by; ///< the layer that masks it
    std::vector<Frame> Frames;
    int LayerDuration = 0;
};

struct TimeLine {
    std::vector<Layer> LAYERS; ///< the front one first
    int TimelineDuration = 0;
};

struct ParsedAnimation {
    bool compactKeys = false;
    std::string name; ///< of the main symbol
    float framerate = 0;
    TimeLine MainTimeline;
    Matrix3 stageMatrix;          ///< of the main timeline
    decomposedMat stageTransform; ///< the same as position, rotation and scale; all 0 if the file has none
    bool hasStage = false;
    decomposedMat stageInstance;
    std::map<std::string, TimeLine, std::less<>> symbolTimelines;
};
engine::Result<ParsedAnimation> ReadAnimation(std::string_view json);

/// Where a sprite lies on the texture, in pixels from its top left.
struct SubSprite {
    std::string name;
    int x = 0, y = 0, w = 0, h = 0;
    bool rotated = false; ///< clockwise
};
engine::Result<std::vector<SubSprite>> ReadSpriteMap(std::string_view json);

} // namespace rvx::Animate
