/*
 * Keeps one component across scenes, and runs each request of its `GameService` as a coroutine
 * started on it.
 */
#include "game/online/GSRestAPI.h"

#include "engine/object/Describe.h"
#include "engine/object/World.h"

namespace rvx {

using namespace engine;

DESCRIBE(GSRestAPI) {}

void GSRestAPI::OnCreated()
{
    // A second component removes its own object, so `Instance` and the settings in its `service`
    // stay those of the first.
    if (Instance)
        return Destroy(&GetObject());
    Instance = this;
    KeepAcrossScenes(&GetObject());
}

void GSRestAPI::GetRequest(std::string json, std::function<void(std::string)> successCallback,
                           std::function<void()> failCallback, std::string backupObject)
{
    Start(this,
          service.Ask(std::move(json), std::move(successCallback), std::move(failCallback), std::move(backupObject)));
}

} // namespace rvx
