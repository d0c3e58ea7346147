/// A stage that its author tries out before it is published. Plays show it instead of the song's own stage.
#pragma once

#include "engine/object/Object.h"

namespace rvx {

class MapData;

class ITestStage {
public:
    virtual ~ITestStage() = default;
    /// Returns a copy for a play with notes, or null if there is no such stage.
    virtual engine::Ref<MapData> CopyOfMap() = 0;
    /// Returns the stage for GameContainerController, which shows stages that bring their own game.
    virtual engine::Ref<engine::Object> ContainerStage() const = 0;

    static inline engine::Ref<ITestStage> current;
};

} // namespace rvx
