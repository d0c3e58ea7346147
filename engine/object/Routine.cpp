#include "engine/object/Routine.h"

#include "engine/base/Log.h"
#include "engine/object/Routines.h"
#include "engine/object/Type.h"

namespace engine {

namespace {

#if __has_feature(address_sanitizer)
constexpr bool RecycleFrames = false; // so that the sanitizer notices the use of a freed frame
#else
constexpr bool RecycleFrames = true;
#endif

constexpr size_t Step64 = 64, Buckets = 32;

struct FreeFrame {
    FreeFrame* next;
};
thread_local FreeFrame* freeFrames[Buckets];

} // namespace

void* Routine::promise_type::operator new(size_t size)
{
    size_t bucket = (size + Step64 - 1) / Step64;
    if (!RecycleFrames || bucket >= Buckets)
        return ::operator new(size);
    if (FreeFrame* frame = freeFrames[bucket]) {
        freeFrames[bucket] = frame->next;
        return frame;
    }
    return ::operator new(bucket * Step64);
}

void Routine::promise_type::operator delete(void* memory, size_t size)
{
    size_t bucket = (size + Step64 - 1) / Step64;
    if (!RecycleFrames || bucket >= Buckets)
        return ::operator delete(memory);
    freeFrames[bucket] = new (memory) FreeFrame{freeFrames[bucket]};
}

void Routine::promise_type::unhandled_exception()
{
    failed = true;
    LogException(Routines::Get().CurrentHost() + ", in a routine");
}

void Routine::promise_type::Inner::await_suspend(Frame outer) noexcept
{
    promise_type* top = outer.promise().outermost;
    promise_type& inner = routine.frame.promise();
    // If it was stepped by hand before, it may already wait for inner routines of its own.
    promise_type* deepest = inner.innermost;
    for (promise_type* link = deepest; link; link = link == &inner ? nullptr : link->waiting)
        link->outermost = top;
    inner.waiting = &outer.promise();
    top->innermost = deepest;
}

Routine::~Routine()
{
    if (!frame)
        return;
    if (frame.promise().running)
        frame.promise().dropped = true; // Step frees it at its end
    else
        frame.destroy();
}

bool Routine::Step()
{
    Frame outer = frame; // a copy: this object may be moved or destroyed during the step
    if (!outer || outer.done() || outer.promise().running)
        return false;
    promise_type& top = outer.promise();
    top.running = true;
    for (;;) {
        promise_type* inner = top.innermost;
        if (Frame step = Frame::from_promise(*inner); !step.done()) // it may have ended before, stepped by hand
            step.resume();
        if (top.innermost != inner)
            continue; // it now waits for another routine, which starts at once
        if (!Frame::from_promise(*inner).done() || inner == &top)
            break;
        top.innermost = inner->waiting;
    }
    top.running = false;
    if (top.dropped) {
        outer.destroy();
        return false;
    }
    return !outer.done();
}

const Item& Routine::Current() const
{
    static const Item none;
    return frame ? frame.promise().current : none;
}

bool Routine::HasEnded() const { return !frame || frame.done(); }
bool Routine::HasFailed() const { return frame && frame.promise().failed; }

std::string_view Item::TypeName() const
{
    if (!type)
        return "nothing";
    ClassInfo* info = FindClass(*type);
    return info ? info->name : type->name();
}

void* Item::Find(const std::type_info& wanted) const
{
    if (!type)
        return nullptr;
    void* object = const_cast<void*>(mostDerived);
    if (*type == wanted)
        return object;
    ClassInfo* info = FindClass(*type);
    return info ? info->Cast(object, detail::FindOrDescribe(wanted)) : nullptr;
}

} // namespace engine
