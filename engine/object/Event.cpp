#include "engine/object/Event.h"

#include "engine/base/Log.h"
#include "engine/object/Component.h"
#include "engine/object/Time.h"

#include <utility>

namespace engine {

void EventBase::EnableCalls(bool enabled)
{
    for (Call& call : calls)
        call.enabled = enabled;
}

static void Perform(const Call& call, const Argument& argument)
{
    Managed* target = call.target.Get();
    if (auto* component = dynamic_cast<Component*>(target)) {
        ClassInfo* type = FindClass(typeid(*component));
        call.method->Call(type->Cast(dynamic_cast<void*>(component), *type), argument);
    } else if (auto* object = dynamic_cast<Object*>(target)) {
        call.method->Call(object, argument);
    }
}

namespace {

/// Limits the calls that data can cause. If calls lead back to themselves, the whole chain is stopped: with two calls
/// at each level, stopping only the deepest one would still leave 2^50 calls. Even without a circle a few lines can
/// cause billions of calls, so the number in one frame is limited too.
class CallChain {
public:
    CallChain()
    {
        constexpr int MostNested = 50;
        if (++depth > MostNested && !std::exchange(isCircle, true))
            LogError("calls that data has bound lead back to themselves");
    }
    ~CallChain()
    {
        if (--depth == 0)
            isCircle = false;
    }
    static bool MayCall()
    {
        constexpr int MostInFrame = 10'000;
        if (std::exchange(frame, Time::FrameCount()) != Time::FrameCount())
            callsInFrame = 0;
        if (callsInFrame == MostInFrame)
            LogError("data has bound more than {} calls for one frame: the rest is left out", MostInFrame);
        callsInFrame += callsInFrame <= MostInFrame;
        return !isCircle && callsInFrame <= MostInFrame;
    }

private:
    static inline int depth = 0, callsInFrame = 0;
    static inline long frame = 0;
    static inline bool isCircle = false;
};

} // namespace

void EventBase::RaiseCalls(const Argument& argument) const
{
    if (calls.empty())
        return;
    CallChain chain;
    for (size_t i = 0; i < calls.size() && CallChain::MayCall(); ++i) {
        Call call = calls[i]; // a copy: the call may change the list or destroy its owner
        if (!call.enabled || !call.method)
            continue;
        try {
            Perform(call, call.passOn ? argument : call.argument);
        } catch (...) {
            ReportListenerError(call.target.Get());
        }
    }
}

void ReportListenerError(const Managed* owner)
{
    const Object* object = ObjectOf(owner);
    LogException((object ? object->Path() : "a listener") + ", in an event");
}

} // namespace engine
