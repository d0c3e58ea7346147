/// Interfaces by which a stage finds components of higher folders among its objects.
#pragma once

namespace rvx {

/// Draws a trail behind a singer. Shadows of singers have none.
class ISingerTrail {
public:
    virtual ~ISingerTrail() = default;
};

/// Shows several stages during one song. The play waits up to 30 seconds until the first one is loaded.
class IStageSequence {
public:
    virtual ~IStageSequence() = default;
    virtual bool IsLoadMapDone() const = 0;
    virtual void SetCurrentMap() = 0;
};

/// A text that appears during the song. It is hidden when the song is lost.
class ITextOnStage {
public:
    virtual ~ITextOnStage() = default;
};

} // namespace rvx
