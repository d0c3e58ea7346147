/*
 * Creates the object that runs the waiting routines when it is first needed, and keeps it across
 * scenes so that their waits go on.
 */
#include "game/webgames/services/NativeFilePickerRunner.h"

#include "engine/object/Describe.h"
#include "engine/object/World.h"

namespace rvx {

using namespace engine;

DESCRIBE(NativeFilePickerRunner) {}

Ref<NativeFilePickerRunner> NativeFilePickerRunner::Instance()
{
    if (!instance) {
        Ref<Object> object = CreateObject("NativeFilePickerRunner");
        KeepAcrossScenes(object);
        instance = object->Add<NativeFilePickerRunner>();
    }
    return instance;
}

} // namespace rvx
