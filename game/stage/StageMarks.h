/// By these a stage knows parts of its tree that belong to other subjects: their components derive from them.
#pragma once

namespace rvx {

/// Draws a trail behind a singer. A shadow has none.
class ISingerTrail {
public:
    virtual ~ISingerTrail() = default;
};

/// Shows several stages during one song. The play waits until the first is there.
class IStageSequence {
public:
    virtual ~IStageSequence() = default;
    virtual bool IsLoadMapDone() const = 0;
    virtual void SetCurrentMap() = 0;
};

/// Words that appear during the song. They go when it is lost.
class ITextOnStage {
public:
    virtual ~ITextOnStage() = default;
};

} // namespace rvx
