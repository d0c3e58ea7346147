/// Creates, copies, finds and destroys scene objects, and runs the phases of each frame. Keep the order of the phases:
/// most bugs that are hard to find come from things that happen in the wrong order.
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Object.h"
#include "engine/object/Type.h"

#include <functional>
#include <list>
#include <string>
#include <vector>

namespace engine {

/// Creates an active object as the last child of the parent, or at the root of the scene if there is no parent.
Ref<Object> CreateObject(std::string name, Ref<Object> parent = {});
/// Copies a template or an object of the scene with everything below it, and adds "(Clone)" to the name. Stored fields
/// get their current values; references into the copied tree point into the copy.
Ref<Object> Instantiate(Ref<Object> source, Ref<Object> parent = {});
template<class T> Ref<T> Instantiate(Ref<T> source, Ref<Object> parent = {})
{
    Ref<Object> copy = Instantiate(Ref<Object>(&source->GetObject()), parent);
    return copy->Get<T>();
}

/// Destroys an object or a component. References to it are false from this call on; its hooks run at the end of the
/// frame. With a delay, both happen at the end of the first frame after so many scaled seconds.
void Destroy(Ref<Managed> target, float seconds = 0);
/// Destroys an object or a component and runs its hooks within this call.
void DestroyNow(Ref<Managed> target);
/// Keeps the whole tree that contains the object when the scene is switched. Its routines go on.
void KeepAcrossScenes(Ref<Object> object);

/// Search the scene, then the kept objects, depth first. Inactive objects are skipped unless `inactive` is true.
template<class T> Ref<T> FindFirst(bool inactive = false);
template<class T> std::vector<Ref<T>> FindAll(bool inactive = false);
Ref<Component> FindFirst(const ClassInfo& type, bool inactive = false);
Ref<Object> FindObject(std::string_view name, bool inactive = false);

enum class Phase : uint8_t {
    Arrivals,  ///< results of other threads are delivered, changes of the window are applied
    Input,     ///< touches and keys are read, once for the whole frame
    FixedStep, ///< runs 0 to 25 times in a frame, after OnFixedFrame and before routines that wait for a step
    Interface, ///< clicks, drags and text input; before OnFrame
    Tweens,    ///< after the routines
    Animators, ///< animation events, frame animations, particles
    Layout,    ///< after OnLateFrame
    Render,
    Present,  ///< after the routines that wait for the end of the frame
    SceneEnd, ///< only when the scene is switched: the old one is destroyed, the next one not yet created
    Count
};

class World {
public:
    static World& Get();

    /// Adds a callback that runs in this phase of every frame. Callbacks with a smaller order run first.
    void On(Phase phase, std::function<void()> run, int order = 0);

    /// Runs one frame. `seconds` is the real time since the last one.
    void RunFrame(double seconds);
    /// In stepped mode, each frame first waits until all background work is done, so that results don't depend on the
    /// speed of the machine.
    void SetStepped(bool value) { stepped = value; }
    bool IsStepped() const { return stepped; }
    /// Makes the next frame count as 1/60 s, however long it is since the last one. For use after the frame loop was
    /// stopped.
    void ForgetElapsedTime() { freshLoop = true; }
    bool ForgetsElapsedTime() const { return freshLoop; }

    /// Creates an object outside the scene. Until Enter is called for its root, no hooks run, and it is neither drawn
    /// nor found by searches.
    Ref<Object> CreateDetached(std::string name, Ref<Object> parent = {});
    /// Moves detached objects into the scene, and activates them together.
    void Enter(const std::vector<Ref<Object>>& roots, Ref<Object> parent = {});
    /// Creates a detached copy. It gets exactly this name, without "(Clone)".
    Ref<Object> CopyDetached(Ref<Object> source, std::string name, Ref<Object> parent = {});

    /// Replaces the scene at the end of the frame: destroys its objects, sets the scene's clock to 0, then calls
    /// `build` to create the new objects.
    void SwitchScene(std::string name, std::function<void()> build);
    const std::string& ActiveScene() const { return sceneName; }
    /// Grows with each switch, even if the new scene has the same name.
    int SceneNumber() const { return sceneNumber; }
    std::vector<Ref<Object>> Roots(bool kept = false) const;

    /// Calls OnPaused of the components of all active objects.
    void NotifyPaused(bool paused);
    bool IsPlayerAway() const; ///< true between NotifyPaused(true) and NotifyPaused(false)
    /// Stops all routines and destroys all objects: first those of the scene, then the kept ones.
    void Quit();
    bool IsQuitting() const { return quitting; }

    /// Returns the number of destroyed objects and components whose memory is not yet freed.
    size_t HeldAfterDestruction() const { return stillReadable.size(); }

private:
    friend class Object;
    friend class Component;
    friend class Copier;
    friend class Routines;
    template<class T> friend Ref<T> FindFirst(bool);
    template<class T> friend std::vector<Ref<T>> FindAll(bool);
    friend Ref<Object> CreateObject(std::string, Ref<Object>);
    friend void Destroy(Ref<Managed>, float);
    friend void DestroyNow(Ref<Managed>);
    friend void KeepAcrossScenes(Ref<Object>);
    friend Ref<Component> FindFirst(const ClassInfo&, bool);
    friend Ref<Object> FindObject(std::string_view, bool);

    World();

    // World.cpp: the frame
    void AdvanceClocks(double seconds);
    void RunPhase(Phase phase);
    void RunStarts();
    void RunHooks(Hook hook, void (Component::*method)());
    void RunFixedSteps();
    void ApplySceneSwitch();

    // Activation.cpp
    void Activate(Object& top);
    void ActivateAll(size_t begin);
    void CollectActive(Object& object);
    void Deactivate(Object& top);
    void CollectInactive(Object& object);
    void RunCreated(Component& component);
    void EnableComponent(Component& component);
    void DisableComponent(Component& component);
    void List(Component& component);
    void Index(Object& top);
    void Unindex(Component& component);

    Object& Create(std::string name, Object& parent);
    void Keep(Object& object);

    // Destruction.cpp. In this order: MarkDestroyed makes references false, TearDown runs the hooks and takes the
    // target out of the tree, KeepReadable holds its memory for some seconds, FreeExpired frees it.
    void DestroyAtFrameEnd(Managed& target);
    void DestroyNow(Managed& target);
    void FinishDestruction();
    void MarkDestroyed(Object& object);
    void MarkDestroyed(Component& component);
    void TearDown(std::vector<Object*> roots);
    void TearDown(Component& component);
    void RunDestroyed(Component& component);
    void Unlist();
    void KeepReadable(Object& object);
    void FreeExpired();

    Object& RootFor(const Object& object);
    void Attach(Object& object, Object& parent, size_t index = size_t(-1));
    void Detach(Object& object);
    static void SetPlace(Object& object, Object::Place place);
    void Renumber();
    static void Number(Object& top, uint32_t& next);
    std::vector<Managed*> InTreeOrder(const ClassInfo& type, bool inactive);
    Managed* First(const ClassInfo& type, bool inactive);

    struct Subscriber {
        int order;
        std::function<void()> run;
    };
    struct DestroyedObject {
        Managed* target;
        double since;
    };
    struct DelayedDestruction {
        Ref<Managed> target;
        double when;
    };

    std::list<Subscriber> phases[size_t(Phase::Count)];
    Object* scene;
    Object* kept;
    Object* templates;
    std::string sceneName;
    std::string nextScene;
    std::function<void()> buildNext;
    int sceneNumber = 0;

    std::vector<Component*> pass; ///< components being activated or deactivated; nested calls append theirs
    std::vector<Component*> toStart;
    std::vector<Component*> hooks[3];
    std::vector<Object*> objectsToTearDown;
    std::vector<Component*> componentsToTearDown;
    std::vector<DelayedDestruction> delayedDestructions;
    std::vector<DestroyedObject> stillReadable;
    double fixedTime = 0;
    bool hooksSorted = true, hooksHaveGaps = false, treeNumbered = true;
    bool freshLoop = true, quitting = false, stepped = false;
};

/// Adds a function that runs in each frame from then on. Always make this object a static variable, so that the
/// function is added only once:
///
///     static const InFrame inFrame(Phase::Arrivals, FollowAll);
struct InFrame {
    InFrame(Phase phase, std::function<void()> run, int order = 0) { World::Get().On(phase, std::move(run), order); }
};

/// Logs the current exception with the component's path. Only for use inside `catch`.
void ReportError(const Component& component, const char* hook);

/// Calls `run` and logs what it throws, so that an error in one component doesn't end the frame.
template<class F> void Guard(const Component& component, const char* hook, F&& run)
{
    try {
        run();
    } catch (...) {
        ReportError(component, hook);
    }
}

template<class T> std::vector<Ref<T>> FindAll(bool inactive)
{
    std::vector<Ref<T>> result;
    for (Managed* found : World::Get().InTreeOrder(ClassOf<T>(), inactive))
        result.push_back(dynamic_cast<T*>(found));
    return result;
}

template<class T> Ref<T> FindFirst(bool inactive)
{
    return dynamic_cast<T*>(World::Get().First(ClassOf<T>(), inactive));
}

} // namespace engine
