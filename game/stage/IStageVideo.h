/// A video on a stage, as far as a play asks: it waits while the play waits, and goes back with it. Players of files
/// and of streams, which stand above the play, implement it.
#pragma once

namespace rvx {

class IStageVideo {
public:
    virtual ~IStageVideo() = default;
    virtual bool IsOnline() const = 0;
    virtual bool IsOverStage() const = 0; ///< covers the screen, in place of being part of the stage
    virtual bool HasStarted() const = 0;  ///< it, or what it shows in the play, was begun
    virtual bool IsPlaying() const = 0;

    /// Gets the first pictures. One of the two answers comes, soon or late.
    virtual void Prepare() = 0;
    virtual bool IsReady() const = 0;
    virtual bool HasFailed() const = 0;

    virtual void Play() = 0;
    virtual void Pause() = 0;
    virtual void Stop() = 0;
    virtual float Length() const = 0; ///< seconds
    virtual float GetTime() const = 0;
    virtual void SetTime(float seconds) = 0;
};

} // namespace rvx
