/*
 * Runs started coroutines on behalf of host objects. Start appends an entry and steps it at once;
 * after that RunFrame steps the entries whose wait is over, while RunFixedStep and RunEndOfFrame
 * step those that wait for exactly that moment. Ending a routine only marks its handle and lowers
 * the host's count. Sweep removes marked entries later, when no step or walk is under way, so
 * indices into the list stay valid while routines start and stop each other.
 */
#include "engine/object/Routines.h"

#include "engine/base/Log.h"
#include "engine/object/Component.h"
#include "engine/object/Time.h"
#include "engine/object/Type.h"

namespace engine {

namespace {

/// Allocates handles in the recycled memory of routines, because every routine needs one.
template<class T> struct RecycledMemory {
    using value_type = T;
    RecycledMemory() = default;
    // allocate_shared converts the allocator to the type of its own control block.
    template<class U> RecycledMemory(const RecycledMemory<U>&) {}
    T* allocate(size_t count) { return static_cast<T*>(Routine::promise_type::operator new(count * sizeof(T))); }
    // The count must be the one given to allocate, because the size selects the free list that
    // takes the block back.
    void deallocate(T* memory, size_t count) { Routine::promise_type::operator delete(memory, count * sizeof(T)); }
    bool operator==(const RecycledMemory&) const { return true; }
};

} // namespace

Routines& Routines::Get()
{
    static Routines& routines = *new Routines; // like the world, never destroyed
    return routines;
}

RoutineRef Routines::Start(Ref<Object> host, Routine routine)
{
    auto handle = std::allocate_shared<RoutineHandle>(RecycledMemory<RoutineHandle>());
    if (!host || !host->IsActiveInTree()) {
        LogWarning("{}: no routine starts on an inactive object", host.Readable() ? host->Path() : "nothing");
        handle->done = true;
        return handle;
    }
    ++host->routines;
    entries.push_back({std::move(routine), &*host, handle});
    // The handle may be done before the caller gets it. The entry then stays in the list until the
    // next Sweep.
    StepEntry(entries.size() - 1);
    return handle;
}

// Takes an index, because a step that starts another routine may make the list grow and move its
// entries.
void Routines::StepEntry(size_t index)
{
    // Steps can nest, since a routine may start another one, so the outer host is put back
    // afterwards.
    Object* before = std::exchange(current, entries[index].host);
    // Keeps RunFrame from stepping the routine again in the same frame.
    entries[index].lastFrame = Time::FrameCount();
    RoutineRef handle = entries[index].handle;
    ++walking;
    entries[index].routine.Step();
    --walking;
    current = before;

    // Look up the entry again: the step may have started other routines, or stopped this one.
    Entry& entry = entries[index];
    // End has run already, and a second call would lower the host's count twice.
    if (handle->done)
        return;
    if (entry.routine.HasEnded()) {
        handle->failed = entry.routine.HasFailed();
        End(entry);
        return;
    }
    // The clock is read after the step: a wait of 0.5 seconds set at 10.0 is over in the first
    // frame at or after 10.5.
    const Wait& wait = entry.routine.Current().wait;
    if (wait.kind == Wait::Kind::Seconds)
        entry.resumeAt = Time::Now() + wait.seconds;
    else if (wait.kind == Wait::Kind::RealSeconds)
        entry.resumeAt = Time::RealNow() + wait.seconds;
}

bool Routines::IsReady(const Entry& entry) const
{
    const Wait& wait = entry.routine.Current().wait;
    switch (wait.kind) {
    // Yielded plain values come here too, because the wait of an Item is Frame by default.
    case Wait::Kind::Frame:
        return true;
    case Wait::Kind::Seconds:
        return Time::Now() >= entry.resumeAt;
    case Wait::Kind::RealSeconds:
        return Time::RealNow() >= entry.resumeAt;
    case Wait::Kind::Until:
        return wait.ready();
    case Wait::Kind::Operation:
        return wait.operation->IsDone();
    // RunWaiting continues these, so RunFrame must pass them over.
    case Wait::Kind::EndOfFrame:
    case Wait::Kind::FixedStep:
        return false;
    }
    return true;
}

/// Returns false if the routine has ended, or if its host was destroyed earlier in this frame.
bool Routines::MayStep(const Entry& entry) { return !entry.handle->done && entry.host->IsAlive(); }

void Routines::RunFrame()
{
    // Routines started during the walk are appended behind this count and have had their first
    // step in Start.
    size_t count = entries.size();
    ++walking;
    for (size_t i = 0; i < count; ++i) {
        if (!MayStep(entries[i]) || entries[i].lastFrame == Time::FrameCount())
            continue;
        bool ready = false;
        try {
            ready = IsReady(entries[i]);
        } catch (...) {
            // The exception comes from the condition, not from the routine's code, so the routine
            // can't catch it and is ended here.
            LogException(entries[i].host->Path() + ", in a condition that a routine waits for");
            entries[i].handle->failed = true;
            End(entries[i]);
            continue;
        }
        // The condition may itself have stopped the routine.
        if (ready && !entries[i].handle->done)
            StepEntry(i);
    }
    --walking;
    Sweep();
}

// Doesn't look at lastFrame, so a routine can take several fixed steps within one frame. Each call
// steps an entry at most once, even if it waits for the same kind again.
void Routines::RunWaiting(Wait::Kind kind)
{
    size_t count = entries.size();
    ++walking;
    for (size_t i = 0; i < count; ++i)
        if (MayStep(entries[i]) && entries[i].routine.Current().wait.kind == kind)
            StepEntry(i);
    --walking;
    Sweep();
}

void Routines::RunFixedStep() { RunWaiting(Wait::Kind::FixedStep); }
void Routines::RunEndOfFrame() { RunWaiting(Wait::Kind::EndOfFrame); }

// Needs an entry that hasn't ended yet. The coroutine's variables live on until Sweep, so a
// routine may stop itself in the middle of a step.
void Routines::End(Entry& entry)
{
    entry.handle->done = true;
    --entry.host->routines;
    hasEnded = true;
}

void Routines::Stop(const RoutineRef& handle)
{
    if (!handle || handle->done)
        return;
    for (size_t i = 0; i < entries.size(); ++i)
        if (entries[i].handle == handle)
            End(entries[i]);
    Sweep();
}

void Routines::StopAll(Object& host)
{
    // The host's count reaches 0 with its last running routine, which ends the search early.
    for (size_t i = 0; host.routines > 0 && i < entries.size(); ++i)
        if (entries[i].host == &host && !entries[i].handle->done)
            End(entries[i]);
    Sweep();
}

void Routines::StopEverything()
{
    for (size_t i = 0; i < entries.size(); ++i)
        if (!entries[i].handle->done)
            End(entries[i]);
    Sweep();
}

void Routines::Sweep()
{
    if (walking || !hasEnded)
        return;
    hasEnded = false;
    // Takes the ended routines out of the list before destroying them, because the destructors of their variables may
    // start or stop other routines.
    std::vector<Entry> ended = std::exchange(spare, {});
    // Closes the gaps in order: of A, B, C with B ended, A stays, B goes to the other list and C
    // moves to index 1.
    size_t kept = 0;
    for (size_t i = 0; i < entries.size(); ++i) {
        if (entries[i].handle->done)
            ended.push_back(std::move(entries[i]));
        else if (kept++ != i)
            entries[kept - 1] = std::move(entries[i]);
    }
    // The slots from here on were emptied by the moves, so no coroutine is destroyed in this line.
    entries.erase(entries.begin() + kept, entries.end());
    // Destructors run here and may call Sweep again; the list is complete by now, and spare is
    // empty, so the inner call uses a vector of its own.
    ended.clear();
    spare = std::move(ended);
}

// A routine stepped by hand from within a started one is reported under the host of the started
// one.
std::string Routines::CurrentHost() const { return current ? current->Path() : "stepped by hand"; }

RoutineRef Start(Ref<Object> host, Routine routine) { return Routines::Get().Start(host, std::move(routine)); }

RoutineRef Start(Ref<Component> host, Routine routine)
{
    // A null component becomes a null object, for which Routines::Start logs the warning and
    // returns an ended handle.
    return Start(host ? Ref<Object>(&host->GetObject()) : Ref<Object>(), std::move(routine));
}

void Stop(const RoutineRef& routine) { Routines::Get().Stop(routine); }

void StopAll(Ref<Component> host)
{
    if (host.Readable())
        Routines::Get().StopAll(host->GetObject());
}

void StartNamedRoutine(const ClassInfo& type, void* object, Routine routine)
{
    auto* component = static_cast<Component*>(type.Cast(object, ClassOf<Component>()));
    // Without a component the routine is destroyed before any of its code has run, because it is
    // created suspended.
    if (component)
        Start(Ref<Component>(component), std::move(routine));
}

} // namespace engine
