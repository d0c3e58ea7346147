/// Runs all started routines, in the order in which they were started.
#pragma once

#include "engine/object/Object.h"
#include "engine/object/Routine.h"

#include <string>
#include <vector>

namespace engine {

class Routines {
public:
    static Routines& Get();

    RoutineRef Start(Ref<Object> host, Routine routine);
    void Stop(const RoutineRef& handle);
    void StopAll(Object& host);
    void StopEverything();

    void RunFrame();
    void RunFixedStep();
    void RunEndOfFrame();

    size_t Count() const { return entries.size(); }
    std::string CurrentHost() const;

private:
    struct Entry {
        Routine routine;
        Object* host; ///< always valid, because its routines end before it is freed
        RoutineRef handle;
        double resumeAt = 0;
        long lastFrame = 0;
    };

    void StepEntry(size_t index);
    static bool MayStep(const Entry& entry);
    bool IsReady(const Entry& entry) const;
    void RunWaiting(Wait::Kind kind);
    void End(Entry& entry);
    void Sweep();

    std::vector<Entry> entries;
    std::vector<Entry> spare; ///< always empty; Sweep uses its memory again
    Object* current = nullptr;
    int walking = 0;
    bool hasEnded = false;
};

} // namespace engine
