/// Samples in memory, and the notes that instruments are asked to play.
#pragma once

#include <cmath>
#include <cstddef>
#include <cstdint>
#include <numbers>
#include <vector>

namespace rvx::songs {

constexpr int sampleRate = 48000;
constexpr double twoPi = 2 * std::numbers::pi;

struct Stereo {
    std::vector<float> left, right;

    Stereo() = default;
    explicit Stereo(size_t frames) : left(frames), right(frames) {}
    size_t Frames() const { return left.size(); }
    void Add(const Stereo& other, float gain = 1)
    {
        for (size_t i = 0; i < Frames() && i < other.Frames(); i++) {
            left[i] += other.left[i] * gain;
            right[i] += other.right[i] * gain;
        }
    }
};

struct TimedNote {
    double start = 0;  ///< seconds
    double length = 0; ///< seconds
    int pitch = 60;
    float velocity = 0.8f;
};

inline double Gain(double decibels) { return std::pow(10.0, decibels / 20); }
inline double Frequency(double pitch) { return 440 * std::exp2((pitch - 69) / 12); }

/// Random noise that is the same in every rendering.
class Noise {
public:
    explicit Noise(uint32_t seed) : state(seed * 2654435761u + 1) {}

    /// Returns a number from -1 to 1.
    double Next()
    {
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return state * (2.0 / 4294967295.0) - 1;
    }

private:
    uint32_t state;
};

} // namespace rvx::songs
