/// A stage that somebody tries before it is published: plays show it in place of the song's own.
#pragma once

#include "engine/object/Object.h"

namespace rvx {

class MapData;

class ITestStage {
public:
    virtual ~ITestStage() = default;
    /// A copy for a play of notes; none when there is no such stage.
    virtual engine::Ref<MapData> CopyOfMap() = 0;
    /// What a container shows: a stage that brings a game of its own.
    virtual engine::Ref<engine::Object> ContainerStage() const = 0;

    static inline engine::Ref<ITestStage> current;
};

} // namespace rvx
