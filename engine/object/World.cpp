/*
 * Runs the frame: clocks, starts, fixed steps, component hooks, routines and the subscribed
 * phases, in one fixed order. Components wait in toStart until RunStarts calls OnStarted and
 * enters them in the list of each hook that their class overrides; RunHooks then visits these
 * lists by frameOrder and position in the tree. Positions are numbered only when needed, after
 * treeNumbered was cleared, and the searches for components share them. Scene switches are only
 * noted when requested and carried out at the end of the frame. What hooks and phase callbacks
 * throw is logged, so the frame goes on.
 */
#include "engine/object/World.h"

#include "engine/base/Log.h"
#include "engine/base/Workers.h"
#include "engine/object/Routines.h"
#include "engine/object/Time.h"

#include <algorithm>
#include <cmath>

namespace engine {

/// True while the player is in another program. A component that starts during this time gets OnPaused(true) right
/// after OnStarted.
static bool isPaused = false;

World& World::Get()
{
    // Never destroyed, because static variables elsewhere may refer to objects until the program has ended.
    static World& world = *new World;
    return world;
}

World::World()
{
    auto makeRoot = [](const char* name, Object::Place place) {
        Object* root = new Object();
        root->name = name;
        root->place = place;
        root->isRoot = true;
        // The scene and kept roots count as active, the template root doesn't. Renumber leaves
        // templates out as well.
        root->activeInTree = place != Object::Place::Template;
        return root;
    };
    scene = makeRoot("scene", Object::Place::Scene);
    kept = makeRoot("kept", Object::Place::Kept);
    templates = makeRoot("templates", Object::Place::Template);
}

void World::On(Phase phase, std::function<void()> run, int order)
{
    auto& list = phases[size_t(phase)];
    // upper_bound finds the place behind all subscribers of the same order, so equal ones run in
    // the order they were added: a new 0 among 0, 0, 10 becomes the third.
    auto after = std::upper_bound(list.begin(), list.end(), order,
                                  [](int wanted, const Subscriber& s) { return wanted < s.order; });
    list.insert(after, {order, std::move(run)});
}

/// Calls one part of the frame and logs what it throws, so that the rest of the frame still runs.
static void RunPart(const std::function<void()>& part, std::string_view name)
{
    try {
        part();
    } catch (...) {
        LogException(name);
    }
}

// A subscriber that a callback adds runs in this same pass if its order puts it behind the current
// one, otherwise from the next pass on.
void World::RunPhase(Phase phase)
{
    for (Subscriber& subscriber : phases[size_t(phase)]) // a callback may add others: std::list stays valid
        RunPart(subscriber.run, "in a phase of the frame");
}

void World::RunFrame(double seconds)
{
    AdvanceClocks(seconds);
    stepped ? FinishAllWork() : DeliverFinishedWork();
    RunPhase(Phase::Arrivals);
    RunPhase(Phase::Input);
    RunStarts();
    RunFixedSteps();
    RunPhase(Phase::Interface);
    // Runs a second time so that components queued during the fixed steps or the interface phase
    // get OnStarted before this frame's OnFrame.
    RunStarts();
    RunHooks(HookFrame, &Component::OnFrame);
    Routines::Get().RunFrame();
    RunPhase(Phase::Tweens);
    RunPhase(Phase::Animators);
    RunHooks(HookLate, &Component::OnLateFrame);
    RunPhase(Phase::Layout);
    RunPhase(Phase::Render);
    Routines::Get().RunEndOfFrame();
    RunPhase(Phase::Present);
    // Destruction is finished and the scene replaced only after the last phase, so no phase sees
    // the scene change halfway.
    FinishDestruction();
    ApplySceneSwitch();
}

void World::AdvanceClocks(double seconds)
{
    auto& clock = Time::clock;
    clock.realNow += seconds;
    // The first frame after a scene switch counts as 1/60 s, however long building took. If it
    // took 2 s, realNow advances by 2 but the other clocks by 1/60, times the scale where it
    // applies.
    if (std::exchange(freshLoop, false))
        seconds = 1 / 60.0;
    clock.unscaledDelta = float(seconds);
    clock.delta = float(seconds * clock.scale);
    clock.now += seconds * clock.scale;
    clock.sceneNow += seconds * clock.scale;
    clock.unscaledNow += seconds;
    ++clock.frames;
}

void World::RunStarts()
{
    // OnStarted may activate other components. These are appended to the list and start in the same pass.
    for (size_t i = 0; i < toStart.size(); ++i) {
        if (!toStart[i])
            continue;
        Component& component = *toStart[i];
        // A disabled component is skipped and leaves the list with the clear below, so it must be
        // queued again to start later.
        if ((component.state & (Component::Started | Component::Destroyed)) || !(component.state & Component::Enabled))
            continue;
        // Set before the call, so a component that is queued twice, or whose OnStarted throws,
        // isn't started again.
        component.state |= Component::Started;
        Guard(component, "OnStarted", [&] { component.OnStarted(); });
        if (isPaused && (component.state & Component::Enabled))
            Guard(component, "OnPaused", [&] { component.OnPaused(true); });
        // Asked again after each hook, because the hook may have disabled its own component.
        if (component.state & Component::Enabled)
            List(component);
    }
    toStart.clear();
}

// Collects frame time and spends it in whole steps. If FixedStep were 0.02 and 0.05 had gathered,
// 2 steps would run and 0.01 would stay for the next frame.
void World::RunFixedSteps()
{
    constexpr int MaxSteps = 25; // after a long interruption, further steps are dropped
    fixedTime += Time::Delta();
    const double steps = std::floor(fixedTime / Time::FixedStep);
    // Subtracts all steps that are due, also those beyond MaxSteps: of 60 due steps 25 run and 35
    // are lost, rather than burdening the next frames.
    fixedTime -= steps * double(Time::FixedStep);
    for (int i = 0; i < std::min<double>(steps, MaxSteps); ++i) {
        RunHooks(HookFixed, &Component::OnFixedFrame);
        RunPhase(Phase::FixedStep);
        Routines::Get().RunFixedStep();
    }
}

// Turns the hook flags 1, 2 and 4 into the list indexes 0, 1 and 2.
static size_t ListOf(Hook hook) { return hook == HookFixed ? 0 : hook == HookFrame ? 1 : 2; }

void World::List(Component& component)
{
    // The flag keeps a component from standing twice in a list, which would call its hook twice
    // per frame.
    if (component.state & Component::Listed)
        return;
    component.state |= Component::Listed;
    for (Hook hook : {HookFixed, HookFrame, HookLate})
        if (component.type->hooks & hook) {
            hooks[ListOf(hook)].push_back(&component);
            hooksSorted = false;
        }
}

void World::RunHooks(Hook hook, void (Component::*method)())
{
    // Null entries are removed here and not during the loop below, where indexes must stay put. It
    // has to come before sorting, since the comparison reads through the pointers.
    if (std::exchange(hooksHaveGaps, false))
        for (auto& list : hooks)
            std::erase(list, nullptr);
    // Must precede the sort, because Renumber changes the order values and clears hooksSorted.
    if (!treeNumbered)
        Renumber();
    if (!hooksSorted) {
        auto earlier = [](const Component* a, const Component* b) {
            return a->type->frameOrder != b->type->frameOrder ? a->type->frameOrder < b->type->frameOrder
                                                              : a->order < b->order;
        };
        for (auto& list : hooks)
            std::sort(list.begin(), list.end(), earlier);
        hooksSorted = true;
    }
    constexpr uint8_t Runs = Component::Started | Component::Enabled;
    auto& list = hooks[ListOf(hook)];
    // The count is taken once, so components listed by a hook during this pass wait for the next
    // one. The index stays usable if the list grows.
    for (size_t i = 0, count = list.size(); i < count; ++i) {
        if (!list[i])
            continue;
        Component& component = *list[i];
        // Both flags of Runs must be set and Destroyed must be clear. This is read just before
        // each call, because hooks that ran earlier in the pass may have changed it.
        if ((component.state & (Runs | Component::Destroyed)) != Runs)
            continue;
        try {
            (component.*method)();
        } catch (...) {
            ReportError(component, hook == HookFixed ? "OnFixedFrame" : hook == HookFrame ? "OnFrame" : "OnLateFrame");
        }
    }
}

// Numbers an object's own components first, then each child's whole subtree, so parents come
// before children and earlier siblings before later ones.
void World::Number(Object& top, uint32_t& next)
{
    for (Component* component : top.components)
        component->order = next++;
    for (Object* child : top.children)
        Number(*child, next);
}

void World::Renumber()
{
    uint32_t next = 0;
    Number(*scene, next);
    // Continues the same count, so with equal frameOrder components in the scene run before kept
    // ones.
    Number(*kept, next);
    treeNumbered = true;
    hooksSorted = false;
}

// Expects a component, as the cast is unchecked. Instances may include destroyed ones, so IsAlive
// is asked before the object is touched.
static bool IsFound(Managed* managed, bool inactive)
{
    auto* component = static_cast<Component*>(managed);
    return managed->IsAlive() && (inactive || component->GetObject().IsActiveInTree());
}

// Returns a list of its own, so that hooks called while looping over it may add to or remove from
// type.instances.
std::vector<Managed*> World::InTreeOrder(const ClassInfo& type, bool inactive)
{
    std::vector<Managed*> found;
    for (Managed* managed : type.instances)
        if (IsFound(managed, inactive))
            found.push_back(managed);
    if (!treeNumbered)
        Renumber();
    std::sort(found.begin(), found.end(), [](Managed* a, Managed* b) {
        return static_cast<Component*>(a)->order < static_cast<Component*>(b)->order;
    });
    return found;
}

Managed* World::First(const ClassInfo& type, bool inactive)
{
    Component* first = nullptr;
    for (Managed* managed : type.instances) {
        if (!IsFound(managed, inactive))
            continue;
        auto* component = static_cast<Component*>(managed);
        // Numbers are needed only to compare two matches, so a single match costs no renumbering.
        if (first && !treeNumbered)
            Renumber();
        if (!first || component->order < first->order)
            first = component;
    }
    return first;
}

Ref<Component> FindFirst(const ClassInfo& type, bool inactive)
{
    return static_cast<Component*>(World::Get().First(type, inactive));
}

// Searches depth first and returns the first match; the parent itself isn't compared. Without
// `inactive`, a switched-off object hides its whole subtree.
static Object* FindNamed(const Object& parent, std::string_view name, bool inactive)
{
    for (size_t i = 0; i < parent.ChildCount(); ++i) {
        Object* child = parent.Child(i).Get();
        if (!child || (!inactive && !child->IsActive()))
            continue;
        if (child->name == name)
            return child;
        if (Object* found = FindNamed(*child, name, inactive))
            return found;
    }
    return nullptr;
}

Ref<Object> FindObject(std::string_view name, bool inactive)
{
    World& world = World::Get();
    Object* found = FindNamed(*world.scene, name, inactive);
    return found ? found : FindNamed(*world.kept, name, inactive);
}

std::vector<Ref<Object>> World::Roots(bool ofKept) const
{
    const Object& root = ofKept ? *kept : *scene;
    std::vector<Ref<Object>> result;
    for (Object* child : root.children)
        if (!child->destroyed)
            result.push_back(child);
    return result;
}

// Only notes the request; a later call before the switch replaces it. An empty build function
// cancels it, because ApplySceneSwitch tests for that.
void World::SwitchScene(std::string name, std::function<void()> build)
{
    nextScene = std::move(name);
    buildNext = std::move(build);
}

void World::ApplySceneSwitch()
{
    if (!buildNext)
        return;
    // Taken out before any hook runs, so a switch requested by a hook or by build stays noted for
    // the end of the next frame.
    std::function<void()> build = std::exchange(buildNext, nullptr);
    const std::string oldName = sceneName, newName = nextScene; // copies, because hooks may call SwitchScene again

    TearDown({scene});
    // Runs after the teardown, so the hook reaches active components that are still alive then,
    // with the old scene's name.
    for (Managed* component : InTreeOrder(ClassOf<Component>(), false))
        Guard(*static_cast<Component*>(component), "OnSceneUnloaded",
              [&] { static_cast<Component*>(component)->OnSceneUnloaded(oldName); });

    RunPhase(Phase::SceneEnd);

    // Reset before building, so that whatever build creates already sees scene time 0 and no
    // leftover fixed time from the old scene.
    Time::SetScale(1);
    Time::clock.sceneNow = 0;
    fixedTime = 0;
    freshLoop = true;
    sceneName = newName;
    ++sceneNumber;
    RunPart(build, "while a scene was built");

    // Sent even if build threw. The next RunStarts comes with the following frame, so components
    // queued by build get this call before OnStarted.
    for (Managed* component : InTreeOrder(ClassOf<Component>(), false))
        Guard(*static_cast<Component*>(component), "OnSceneLoaded",
              [&] { static_cast<Component*>(component)->OnSceneLoaded(sceneName); });
}

bool World::IsPlayerAway() const { return isPaused; }

void World::NotifyPaused(bool paused)
{
    // Set before the calls, so that RunStarts also tells components that start later.
    isPaused = paused;
    for (Managed* component : InTreeOrder(ClassOf<Component>(), false))
        Guard(*static_cast<Component*>(component), "OnPaused",
              [&] { static_cast<Component*>(component)->OnPaused(paused); });
}

void World::Quit()
{
    // A hook that calls Quit during the teardown returns here instead of starting a second one.
    if (std::exchange(quitting, true))
        return;
    Routines::Get().StopEverything();
    TearDown({scene});
    // Destroys the newest objects first, because they may use older ones.
    while (!kept->children.empty())
        DestroyNow(*kept->children.back());
    quitting = isPaused = false; // because tests start the program again in the same process
}

// Call it from within a catch block, because the exception isn't passed along. typeid gives the
// most derived class, which must be known to the registry, as its name is read from the result.
void ReportError(const Component& component, const char* hook)
{
    LogException(fmt::format("{}, {}.{}", component.GetObject().Path(), FindClass(typeid(component))->name, hook));
}

} // namespace engine
