/// Runs what waits for a window of the system. It goes on when the scene changes.
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Routine.h"

namespace rvx {

class NativeFilePickerRunner : public engine::Component {
public:
    void Describe(engine::Describer&);

    static engine::Ref<NativeFilePickerRunner> Instance();
    void Run(engine::Routine routine) { Start(this, std::move(routine)); }

private:
    static inline engine::Ref<NativeFilePickerRunner> instance;
};

} // namespace rvx
