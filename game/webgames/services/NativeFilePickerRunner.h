/// Runs routines that wait for a choice of the player, such as in the system's file dialog. Kept when the scene
/// changes.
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
