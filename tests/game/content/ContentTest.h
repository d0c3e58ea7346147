/// Loads the game's own content with the choices that a test stores, and describes the results of loads as text.
#pragma once

#include "engine/base/BuildFolders.h"
#include "engine/base/Settings.h"
#include "engine/scene/Resources.h"
#include "game/content/loading/LoadableResource.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/engine/object/Probe.h"

namespace test {

class ContentTest : public WorldTest {
protected:
    ContentTest()
    {
        engine::Resources::SetFolder(engine::ContentFolder());
        engine::World::Get().SetStepped(true);
    }
    ~ContentTest() override
    {
        for (engine::Ref<engine::Component>& service : services)
            engine::DestroyNow(&service->GetObject());
        engine::World::Get().SetStepped(false);
    }

    /// Returns the service and destroys it after the test, so that each test gets one that reads what the test has
    /// stored.
    template<class T> T& Service()
    {
        T& service = T::Instance();
        if (std::find(services.begin(), services.end(), engine::Ref<engine::Component>(&service)) == services.end())
            services.push_back(&service);
        return service;
    }

    static void Choose(std::string_view key, std::string_view id) { engine::StoredSettings().SetText(key, id); }

    /// Runs a load to its end and describes its items: the name of a loaded object, "nothing" for a result without an
    /// object, "failed" for a LoadYieldMarker, and "wait" for a series of other items.
    static std::string Outcome(engine::Routine load)
    {
        std::string outcome;
        while (load.Step()) {
            const engine::Item item = load.Current();
            if (const auto* result = item.As<rvx::LoadedAssetResult>())
                outcome += result->Value ? result->Value->name + " " : "nothing ";
            else if (item.As<rvx::LoadYieldMarker>())
                outcome += "failed ";
            else if (!outcome.ends_with("wait "))
                outcome += "wait ";
            Frames();
        }
        return outcome;
    }

    TestFolder folder;

private:
    std::vector<engine::Ref<engine::Component>> services;
};

} // namespace test
