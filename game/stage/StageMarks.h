/// By these a stage knows parts of its tree that belong to other subjects: their components derive from them.
#pragma once

namespace rvx {

/// Draws a trail behind a singer. A shadow has none.
class ISingerTrail {
public:
    virtual ~ISingerTrail() = default;
};

/// Words that appear during the song. They go when it is lost.
class ITextOnStage {
public:
    virtual ~ITextOnStage() = default;
};

} // namespace rvx
