/// Makes, copies, finds and destroys scene objects, and runs the frame. The order of its phases is law: most subtle
/// faults of a game are faults of order.
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Object.h"
#include "engine/object/Type.h"

#include <functional>
#include <list>
#include <string>
#include <vector>

namespace engine {

/// Active, at the end of the parent's children; without parent at the root of the scene.
Ref<Object> CreateObject(std::string name, Ref<Object> parent = {});
/// A copy of a template or of a living object, its name with "(Clone)". Stored fields keep their present values;
/// references into the copied tree point into the copy.
Ref<Object> Instantiate(Ref<Object> source, Ref<Object> parent = {});
template<class T> Ref<T> Instantiate(Ref<T> source, Ref<Object> parent = {})
{
    Ref<Object> copy = Instantiate(Ref<Object>(&source->GetObject()), parent);
    return copy->Get<T>();
}

/// Objects and components. The reference is false from this call on; hooks run at the end of the frame.
void Destroy(Ref<Managed> target, float seconds = 0);
void DestroyNow(Ref<Managed> target);
/// Marks the object's root: it lives through scene switches, with its routines.
void KeepAcrossScenes(Ref<Object> object);

/// Searches in the scene, then among the kept objects, depth first.
template<class T> Ref<T> FindFirst(bool inactive = false);
template<class T> std::vector<Ref<T>> FindAll(bool inactive = false);
Ref<Component> FindFirst(const ClassInfo& type, bool inactive = false);
Ref<Object> FindObject(std::string_view name, bool inactive = false);

enum class Phase : uint8_t {
    Arrivals,  ///< finished work of other threads becomes visible, the window's changes apply
    Input,     ///< the snapshot of touches and keys is taken
    FixedStep, ///< none to several times: after the fixed hooks, before the waits for a step
    Interface, ///< clicks, drags, edits; before the frame hooks
    Tweens,    ///< after the routines
    Animators, ///< animation events, frame animations, particles
    Layout,    ///< after the late hooks
    Render,
    Present,  ///< after the waits for the end of the frame
    SceneEnd, ///< only at a switch: the old scene is gone, the next one not yet there
    Count
};

class World {
public:
    static World& Get();

    /// Engine layers hang themselves into the frame. In one phase the smaller order runs first.
    void On(Phase phase, std::function<void()> run, int order = 0);

    /// One frame after so many real seconds.
    void RunFrame(double seconds);
    /// On the stepped clock nothing depends on the machine's speed: a frame begins when all work in the background is
    /// done.
    void SetStepped(bool value) { stepped = value; }
    bool IsStepped() const { return stepped; }
    /// The first frame after a held loop counts as a sixtieth of a second.
    void ForgetElapsedTime() { freshLoop = true; }

    /// Objects that are still being built: no hooks, not drawn, not found, until they enter the scene together.
    Ref<Object> CreateDetached(std::string name, Ref<Object> parent = {});
    void Enter(const std::vector<Ref<Object>>& roots, Ref<Object> parent = {});
    /// A copy that is still being built. It gets the name as it stands.
    Ref<Object> CopyDetached(Ref<Object> source, std::string name, Ref<Object> parent = {});

    /// Replaces the scene at the end of the frame: old objects go, time starts anew, then `build` fills the new one.
    void SwitchScene(std::string name, std::function<void()> build);
    const std::string& ActiveScene() const { return sceneName; }
    /// Changes with each switch, also to the same scene.
    int SceneNumber() const { return sceneNumber; }
    std::vector<Ref<Object>> Roots(bool kept = false) const;

    /// Told to every component.
    void NotifyPaused(bool paused);
    /// Stops all routines, then takes everything down: the scene first, kept objects last.
    void Quit();
    bool IsQuitting() const { return quitting; }

    /// How many objects and components were destroyed but are still readable.
    size_t HeldAfterDestruction() const { return graves.size(); }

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

    // Destruction.cpp
    void Condemn(Managed& target);
    void Remove(Managed& target);
    void Doom(Object& object);
    void Doom(Component& component);
    void Bury(Object& object);
    void Bury(Component& component);
    void RunDestroyed(Component& component);
    void FinishDestruction();
    void TakeDown(std::vector<Object*> roots);
    void Unlist();
    void FreeGraves();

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
    struct Grave {
        Managed* body;
        double since;
    };
    struct Sentence {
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

    std::vector<Component*> pass; ///< activations under way, nested ones behind the outer
    std::vector<Component*> toStart;
    std::vector<Component*> hooks[3];
    std::vector<Object*> doomedObjects;
    std::vector<Component*> doomedComponents;
    std::vector<Sentence> sentences;
    std::vector<Grave> graves;
    double fixedTime = 0;
    bool hooksSorted = true, hooksHaveGaps = false, treeNumbered = true;
    bool freshLoop = true, quitting = false, stepped = false;
};

/// Logs the exception under way, with the component's path.
void ReportError(const Component& component, const char* hook);

/// Runs something of a component and logs what it throws. The frame goes on.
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
