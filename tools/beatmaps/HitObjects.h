/// The parts of a beatmap file, as they are written there. Times are milliseconds of the music, positions are places on
/// the playfield.
#pragma once

#include "engine/base/Math.h"

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

namespace rvx::beatmaps {

struct BeatmapTimingPoint {
    int Offset = 0;       ///< the time at which it begins
    float BeatLength = 0; ///< milliseconds; inherited points have a negative number instead: -50 is twice as fast
    int Meter = 0;        ///< beats in a bar
    int SampleType = 0;   ///< the set of hit sounds: 1 normal, 2 soft, 3 drum
    int SampleSet = 0;    ///< the number in the names of their files
    int Volume = 0;
    bool Uninherited = false;
    bool Effects = false;
};
/// Shared, because sliders refer to the timing points of their file.
using TimingPointRef = std::shared_ptr<const BeatmapTimingPoint>;
using TimingPointList = std::vector<TimingPointRef>;

struct BeatmapBreakPeriod {
    int64_t StartTime = 0, EndTime = 0;
    int64_t Duration() const { return EndTime - StartTime; }
};

struct BeatmapColour {
    uint8_t R = 0, G = 0, B = 0;
};

struct OsuHitObject {
    OsuHitObject() = default;
    OsuHitObject(engine::Vec2 position, int time, int hitSound, std::vector<int> extras, bool newCombo)
        : Position(position), Time(time), HitSound(hitSound), ExtraValues(std::move(extras)), NewCombo(newCombo)
    {}
    virtual ~OsuHitObject() = default;

    engine::Vec2 Position;
    int Time = 0;
    int HitSound = 0; ///< 2 whistle, 4 finish, 8 clap
    std::vector<int> ExtraValues;
    bool NewCombo = false;
};
using HitObjectRef = std::shared_ptr<OsuHitObject>;

struct BeatmapCircleObject : OsuHitObject {
    using OsuHitObject::OsuHitObject;
};

enum class SliderCurveType { NONE, BREZIER, CATMULL, LINEAR, PASSTHROUGH, LONGNOTE };

struct SliderCurvePoint {
    SliderCurvePoint() = default;
    explicit SliderCurvePoint(engine::Vec2 position) : position(position) {}

    engine::Vec2 position;
    int time = 0;
};

/// A slider. If its curve is LONGNOTE, it is a note to hold.
struct BeatmapSliderObject : OsuHitObject {
    BeatmapSliderObject() = default;
    BeatmapSliderObject(engine::Vec2 position, int time, int hitSound, SliderCurveType curveType,
                        std::vector<SliderCurvePoint> points, int repeatCount, float pixelLength, int auxValue,
                        std::vector<int> auxValues, std::vector<int> extras, bool newCombo)
        : OsuHitObject(position, time, hitSound, std::move(extras), newCombo), CurveType(curveType),
          CurvePoints(std::move(points)), RepeatCount(repeatCount), PixelLength(pixelLength), AuxValue(auxValue),
          AuxValues(std::move(auxValues))
    {}

    /// Converts the letter in the file. Never returns LONGNOTE, which has no letter.
    static SliderCurveType ParseCurveType(std::string_view text);

    SliderCurveType CurveType = SliderCurveType::NONE;
    std::vector<SliderCurvePoint> CurvePoints;
    int RepeatCount = 0; ///< how often its path is followed
    float PixelLength = 0;
    int AuxValue = 0;
    std::vector<int> AuxValues;
    TimingPointRef TimingPoint;
    int64_t EndTime = 0; ///< only for notes to hold
};

struct BeatmapSpinnerObject : OsuHitObject {
    BeatmapSpinnerObject() = default;
    BeatmapSpinnerObject(engine::Vec2 position, int time, int hitSound, int endTime, std::vector<int> extras,
                         bool newCombo)
        : OsuHitObject(position, time, hitSound, std::move(extras), newCombo), EndTime(endTime)
    {}

    int EndTime = 0;
};

} // namespace rvx::beatmaps
