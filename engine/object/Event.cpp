#include "engine/object/Event.h"

#include "engine/base/Log.h"
#include "engine/object/Component.h"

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

void EventBase::RaiseCalls(const Argument& argument) const
{
    for (size_t i = 0; i < calls.size(); ++i) {
        Call call = calls[i]; // the list may change, or die with its component, under the call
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
