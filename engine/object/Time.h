/// The game's clocks. They advance at the start of each frame and then stand still until the next one.
#pragma once

namespace engine {

namespace detail {
struct Clock {
    float delta = 0, unscaledDelta = 0, scale = 1;
    // double, because a float would be wrong by a tenth of a second after one song.
    double now = 0, unscaledNow = 0, sceneNow = 0, realNow = 0;
    long frames = 0;
};
} // namespace detail

struct Time {
    static inline constexpr float FixedStep = 0.02f;

    static float Delta() { return clock.delta; } ///< scaled seconds since the last frame
    static float UnscaledDelta() { return clock.unscaledDelta; }
    static double Now() { return clock.now; } ///< scaled, since start
    static double UnscaledNow() { return clock.unscaledNow; }
    static double SceneNow() { return clock.sceneNow; } ///< scaled, since the scene was activated
    static double RealNow() { return clock.realNow; }   ///< real seconds since start, with all interruptions
    static long FrameCount() { return clock.frames; }

    /// Returns the speed of scaled time: 0 in pause, 0.5 in slow motion. Every scene switch sets it back to 1.
    static float Scale() { return clock.scale; }
    static void SetScale(float scale) { clock.scale = scale < 0 ? 0 : scale; }

private:
    friend class World;
    static inline constinit detail::Clock clock{};
};

} // namespace engine
