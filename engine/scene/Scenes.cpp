/*
 * Switches scenes, either at once with LoadScene or prepared over several frames with
 * LoadSceneAsync. An asynchronous load reads its files through a Preload, builds a detached tree
 * in steps and then waits for allowActivation. Both ways end in a function given to
 * World::SwitchScene, which prepares the first scene if needed and lets the new objects enter.
 * Pending holds the one load that can still be cancelled, and each new request discards it first.
 */
#include "engine/scene/Scenes.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/object/World.h"
#include "engine/scene/Resources.h"
#include "engine/scene/TreeBuilder.h"

#include <algorithm>

namespace engine {

namespace {

std::string FileOf(std::string_view scene) { return "scenes/" + std::string(scene) + ".scene"; }

std::vector<std::function<void()>>& FirstSteps()
{
    static std::vector<std::function<void()>> steps;
    return steps;
}

/// Creates the services. Each becomes a root object, because some replace or remove themselves.
void CreateServices()
{
    Ref<Object> tree = Resources::Template("Services");
    if (!tree)
        return;
    World& world = World::Get();
    Ref<Object> copy = world.CopyDetached(tree, tree->name);
    std::vector<Ref<Object>> services;
    // Collects the children before they enter the world, so that the loop doesn't depend on the
    // child list of the copy, which was just their container.
    for (size_t i = 0; i < copy->ChildCount(); ++i)
        services.push_back(copy->Child(i));
    world.Enter(services);
    for (const Ref<Object>& service : services)
        if (service)
            KeepAcrossScenes(service);
    DestroyNow(copy);
}

void PrepareFirstScene()
{
    // The flag is set before the steps run, so a nested call returns at once. An exception in one
    // step is logged, and the next steps still run.
    if (std::exchange(Package::BuiltIn().hasStarted, true))
        return;
    for (const std::function<void()>& step : FirstSteps())
        try {
            step();
        } catch (...) {
            LogException("before the first scene");
        }
    CreateServices();
}

/// The newest load that hasn't ended yet.
std::shared_ptr<SceneLoad>& Pending()
{
    static std::shared_ptr<SceneLoad> pending;
    return pending;
}

} // namespace

/// Creates the objects of a scene from its file.
class SceneBuild {
public:
    explicit SceneBuild(const std::string& scene)
        : file(Package::BuiltIn().TakeFile(FileOf(scene))), tree(Package::BuiltIn(), file.node, file.problems)
    {}

    void Enter()
    {
        // After LoadScene, no step has run yet and the whole tree is built here. After
        // LoadSceneAsync, Step has already built it.
        tree.Run();
        file.problems.Log();
        World::Get().Enter(tree.TakeRoots());
    }

    // Must stay above `tree`: the builder keeps pointers to the nodes of this file, so the file
    // has to be constructed first and destroyed last.
    Package::Parsed file;
    TreeBuilder tree;
};

SceneLoad::SceneLoad(std::string name, bool allowActivation) : name(std::move(name)), allowActivation(allowActivation)
{}
SceneLoad::~SceneLoad() = default;

float SceneLoad::Progress() const
{
    constexpr float Files = 0.8f; // reading takes about this share of the time
    if (stage == Stage::Reading)
        return files ? files->Progress() * Files : 0;
    return stage == Stage::Building && build ? Files + (1 - Files) * build->tree.Progress() : 1;
}

void SceneLoad::Advance()
{
    // The stages are tested one after the other without else, so a small scene can pass through
    // several of them in one frame.
    if (stage == Stage::Reading && files->IsDone()) {
        build = std::make_unique<SceneBuild>(name);
        stage = Stage::Building;
    }
    if (stage == Stage::Building) {
        bool isBuilding = true;
        for (FrameShare share; isBuilding && !share.IsUsedUp();)
            isBuilding = build->tree.Step();
        if (!isBuilding)
            stage = Stage::Ready;
    }
    if (stage == Stage::Ready && allowActivation)
        Switch();
}

void SceneLoad::Switch()
{
    stage = Stage::Switching;
    // The function holds its own pointer to the load, so it can still ask for the stage after
    // Discard has emptied Pending.
    World::Get().SwitchScene(name, [load = Pending()] {
        if (load->IsCancelled())
            return; // the old scene requested another one while it was destroyed: that one follows in the next frame
        // Comes before the steps and the new objects: if one of them requests a scene, Discard
        // finds nothing here and can't delete the build that is in use.
        Pending().reset();
        PrepareFirstScene();
        load->build->Enter();
        load->build.reset();
        load->files.reset();
        load->stage = Stage::Active;
    });
}

void SceneLoad::AdvancePending()
{
    if (std::shared_ptr<SceneLoad> load = Pending())
        load->Advance();
}

void SceneLoad::Discard()
{
    World::Get().SwitchScene({}, nullptr);
    if (std::shared_ptr<SceneLoad> load = std::exchange(Pending(), nullptr)) {
        load->stage = Stage::Cancelled;
        load->build.reset();
        load->files.reset();
    }
}

std::shared_ptr<SceneLoad> LoadSceneAsync(std::string_view name, bool allowActivation)
{
    auto load = std::make_shared<SceneLoad>(std::string(name), allowActivation);
    // Returns a cancelled load instead of null, so callers can wait for it as usual; it is done at
    // once.
    if (!SceneExists(name)) {
        LogError("there is no scene \"{}\"", name);
        load->stage = SceneLoad::Stage::Cancelled;
        return load;
    }
    static const InFrame inFrame(Phase::Arrivals, SceneLoad::AdvancePending, 1);
    SceneLoad::Discard();
    load->files = Preload::File(Package::BuiltIn(), FileOf(name));
    Pending() = load;
    return load;
}

void LoadScene(std::string_view name)
{
    if (!SceneExists(name))
        return LogError("there is no scene \"{}\"", name);
    SceneLoad::Discard();
    // Copies the name, because the function runs after the caller's string_view may have become
    // invalid.
    World::Get().SwitchScene(std::string(name), [name = std::string(name)] {
        PrepareFirstScene();
        SceneBuild(name).Enter();
    });
}

bool SceneExists(std::string_view name) { return IsPlainName(name) && Package::BuiltIn().Files().Has(FileOf(name)); }

bool BeforeFirstScene(std::function<void()> run)
{
    FirstSteps().push_back(std::move(run));
    return true;
}

} // namespace engine
