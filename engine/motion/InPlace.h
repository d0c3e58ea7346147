/// Stores an object of any class derived from Base in its own memory, so that creating the object allocates none.
#pragma once

#include <cstddef>
#include <functional>
#include <new>
#include <type_traits>
#include <utility>

namespace engine {

template<class Base, size_t Room> class InPlace {
public:
    InPlace() = default;
    InPlace(const InPlace&) = delete;
    InPlace& operator=(const InPlace&) = delete;
    ~InPlace() { Reset(); }

    template<class T> static constexpr bool Fits = sizeof(T) <= Room && alignof(T) <= alignof(std::max_align_t);

    template<class T> void Emplace(T value)
    {
        static_assert(Fits<T>, "this captures too much: a few references and numbers fit");
        Reset();
        object = new (room) T(std::move(value));
    }
    void Reset()
    {
        if (object)
            std::exchange(object, nullptr)->~Base();
    }

    explicit operator bool() const { return object; }
    Base* operator->() const { return object; }

private:
    alignas(std::max_align_t) std::byte room[Room];
    Base* object = nullptr;
};

/// Stores a function. Allocates memory only if the function captures more than 48 bytes.
class Callback {
public:
    template<class F> void Set(F function)
    {
        if constexpr (Calls::Fits<CallOf<F>>)
            call.Emplace(CallOf<F>(std::move(function)));
        else
            call.Emplace(CallOf<std::function<void()>>(std::move(function)));
    }
    void Reset() { call.Reset(); }
    explicit operator bool() const { return bool(call); }
    void operator()() const { call->Run(); }

private:
    struct Call {
        virtual ~Call() = default;
        virtual void Run() = 0;
    };
    template<class F> struct CallOf final : Call {
        explicit CallOf(F function) : function(std::move(function)) {}
        void Run() override { function(); }
        F function;
    };
    using Calls = InPlace<Call, 48 + sizeof(void*)>;

    Calls call;
};

} // namespace engine
