/// The macros that describe a class. Include this file in source files only.
///
///     DESCRIBE(GameUI)
///     {
///         BASES(Panel, IBeatTick)
///         FIELDS(judgement, rewards)     // loaded, copied, saved and sent
///         RUNTIME(log)                   // only readable by name
///         CALLABLE(IsShown, OnSecret)    // may be named by our data
///         OVERLOADED(SetZoom)            // all overloads; the kind of the argument selects one
///         OPEN(OnBeat)                   // may be named by downloaded content too
///     }
///
/// The header of the class declares `void Describe(engine::Describer&);`. The lists may contain static members.
/// Enumerations: DESCRIBE_ENUM(GameState, NONE, PLAYING). A class that is only used as a base needs no description.
#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"
#include "engine/object/Event.h"
#include "engine/object/Routine.h"
#include "engine/object/Type.h"

#include <array>
#include <cstring>
#include <functional>
#include <optional>

namespace engine {

namespace detail {

// Cuts the name out of the function's own signature, which Clang ends with a part like [T =
// int[3]]. The search for the bracket runs from the end, so that array types keep theirs and this
// gives int[3].
template<class T> constexpr std::string_view TypeName()
{
    std::string_view text = __PRETTY_FUNCTION__;
    size_t start = text.find("T = ") + 4;
    return text.substr(start, text.rfind(']') - start);
}

// Holds just if T declares Describe itself. For an inherited one, the member pointer names the
// base class, so its type differs and the base's description isn't run again as if it were T's
// own.
template<class T>
concept Described = std::is_same_v<decltype(&T::Describe), void (T::*)(Describer&)>;

// Gives vectors and both sorts of fixed arrays one interface. Resize returns whether the list has
// the wanted size afterwards.
template<class T> struct ListTraits : std::false_type {};
template<class E> struct ListTraits<std::vector<E>> : std::true_type {
    using Element = E;
    static bool Resize(std::vector<E>& list, size_t size) { return list.resize(size), true; }
};
template<class E, size_t N> struct ListTraits<std::array<E, N>> : std::true_type {
    using Element = E;
    // A fixed array can't change its size, so this just compares: 3 elements fit an array of 3,
    // while 2 or 4 give false.
    static bool Resize(std::array<E, N>&, size_t size) { return size == N; }
};
template<class E, size_t N> struct ListTraits<E[N]> : std::true_type {
    using Element = E;
    static bool Resize(E (&)[N], size_t size) { return size == N; }
};

template<class T> struct RefTraits : std::false_type {};
template<class T> struct RefTraits<Ref<T>> : std::true_type {
    using Target = T;
};
template<class T> struct SharedTraits : std::false_type {};
// Drops const, so that a pointer to a const asset is treated like one to a changeable asset.
template<class T> struct SharedTraits<std::shared_ptr<T>> : std::true_type {
    using Target = std::remove_const_t<T>;
};

const EnumInfo& EnumOf(const std::type_info& type, std::string_view name);

} // namespace detail

template<class T> const ValueType& TypeOf();

/// The address and the type of a member named in FIELDS or RUNTIME.
struct MemberAddress {
    // Not explicit, so that a plain list of members in braces turns into a list of addresses with
    // types.
    template<class T> MemberAddress(T& member) : address(&member), type(&TypeOf<T>()) {}
    const void* address;
    const ValueType* type;
};

namespace detail {
/// Returns the information about a base class or interface, which needs no description of its own.
template<class T> ClassInfo& BaseInfo();
} // namespace detail

/// Collects the description of a class. `self` is memory of the size of an object, but no object lives in it: members
/// are only named to get their addresses.
class Describer {
public:
    explicit Describer(ClassInfo& info, char* self) : info(info), self(self) {}

    // The offset of a base is the distance between its address and the start of the memory, for
    // example 16 for a second base that begins there. Bases must not be virtual: finding one would
    // need a living object.
    template<class... Bases, class T> void AddBases(T* object)
    {
        (AddBase(detail::BaseInfo<Bases>(), reinterpret_cast<char*>(static_cast<Bases*>(object)) - self), ...);
    }
    // The names come as one text, in the same order as the members.
    void AddFields(std::string_view names, std::initializer_list<MemberAddress> members, FieldUse use);
    // Puts the class's own methods before those already in the list and keeps their order. If the
    // list holds X, adding A and then B gives A, B, X.
    void AddMethod(const Method& method) { info.methods.insert(info.methods.begin() + ownMethods++, method); }
    /// Adds Component or Asset to the class's ancestors if it derives from them, even if BASES doesn't name them.
    template<class T> void AddRoots(T* object)
    {
        // Component itself is left out, since it would otherwise become its own ancestor.
        if constexpr (std::is_base_of_v<Component, T> && !std::is_same_v<Component, T>)
            AddBases<Component>(object);
        if constexpr (std::is_base_of_v<Asset, T> && !std::is_same_v<Asset, T>)
            AddBases<Asset>(object);
    }
    void SetOrder(int order) { info.frameOrder = order; }
    void SetOpen() { info.isOpen = true; }
    void SetRect() { info.hasRect = true; }

private:
    void AddBase(ClassInfo& base, ptrdiff_t offset);

    ClassInfo& info;
    char* self;
    size_t ownMethods = 0;
};

namespace detail {

// Chooses by the type without const and reference, so const std::string& counts as text. The order
// matters: bool is also an integral type and must be tested first. Enumerations count as Int, and
// what fits nowhere else is a record.
template<class A> constexpr ArgumentKind ArgumentKindOf()
{
    using V = std::remove_cvref_t<A>;
    if constexpr (std::is_same_v<V, bool>)
        return ArgumentKind::Bool;
    else if constexpr (std::is_integral_v<V> || std::is_enum_v<V>)
        return ArgumentKind::Int;
    else if constexpr (std::is_floating_point_v<V>)
        return ArgumentKind::Float;
    else if constexpr (std::is_same_v<V, std::string> || std::is_same_v<V, std::string_view>)
        return ArgumentKind::Text;
    else if constexpr (RefTraits<V>::value)
        return ArgumentKind::Object;
    else if constexpr (SharedTraits<V>::value)
        return std::is_base_of_v<Asset, typename SharedTraits<V>::Target> ? ArgumentKind::Asset
                                                                          : ArgumentKind::Resource;
    else
        return ArgumentKind::Record;
}

// Returns the function and not its result, so that no type is built before someone needs it. A
// string_view gives the type of std::string, because the argument that Unpack reads is stored as
// one. Records give null.
template<class A> constexpr auto ArgumentTypeOf() -> const ValueType& (*)()
{
    using V = std::remove_cvref_t<A>;
    if constexpr (ArgumentKindOf<A>() == ArgumentKind::Record)
        return nullptr;
    else if constexpr (std::is_same_v<V, std::string_view>)
        return &TypeOf<std::string>;
    else
        return &TypeOf<V>;
}

template<class T> struct EventTraits;
// Also covers events without arguments. An event with exactly one argument takes the more special
// version below.
template<class... A> struct EventTraits<Event<A...>> {
    static constexpr ArgumentKind argument = ArgumentKind::None; ///< several arguments aren't passed to calls
};
template<class A> struct EventTraits<Event<A>> {
    static constexpr ArgumentKind argument = ArgumentKindOf<A>();
};

// Returns most kinds by value but a record by reference, which decltype(auto) preserves. A
// string_view or record therefore points into the argument and is valid just as long as the
// argument's data. If the argument holds another kind, std::get throws, except that a float
// parameter also accepts an int: 3 arrives as 3.0.
template<class A> decltype(auto) Unpack(const Argument& argument)
{
    using V = std::remove_cvref_t<A>;
    constexpr ArgumentKind kind = ArgumentKindOf<A>();
    if constexpr (kind == ArgumentKind::Bool)
        return std::get<bool>(argument);
    else if constexpr (kind == ArgumentKind::Int)
        return V(std::get<int>(argument));
    else if constexpr (kind == ArgumentKind::Float)
        return argument.index() == size_t(ArgumentKind::Int) ? V(std::get<int>(argument))
                                                             : V(std::get<float>(argument));
    else if constexpr (kind == ArgumentKind::Text)
        return V(std::get<std::string>(argument));
    else if constexpr (kind == ArgumentKind::Object) {
        Managed* target = std::get<Ref<Managed>>(argument).Get();
        // A target of another class arrives as null and not as an error.
        return V(dynamic_cast<typename RefTraits<V>::Target*>(target));
    } else if constexpr (kind == ArgumentKind::Asset)
        return std::dynamic_pointer_cast<typename SharedTraits<V>::Target>(std::get<std::shared_ptr<Asset>>(argument));
    else if constexpr (kind == ArgumentKind::Resource) {
        using Target = typename SharedTraits<V>::Target;
        const AnyResource& resource = std::get<AnyResource>(argument);
        // The value has lost its static type, so the cast below is right just for exactly this
        // type; a derived one is refused too. An empty resource fits every type.
        if (resource.value && *resource.type != typeid(Target))
            throw std::invalid_argument("the event passes another type of resource");
        return std::static_pointer_cast<Target>(resource.value);
    } else {
        Payload payload = std::get<Payload>(argument);
        // Finds the part of the record that has the parameter's class, so a derived record can be
        // passed where its base is expected. An unrelated class or an empty payload ends in the
        // exception below.
        void* record = payload.type ? payload.type->Cast(const_cast<void*>(payload.record), ClassOf<V>()) : nullptr;
        if (!record)
            throw std::invalid_argument("the event passes another type of record");
        return *static_cast<const V*>(record);
    }
}

// Packs a function of any supported signature into one Method. The function pointer is kept as
// bytes, and `invoke` knows its real type and restores it before the call.
template<class F, class C, class... A> Method MakeMethod(std::string_view name, F member, bool open)
{
    static_assert(sizeof...(A) <= 1, "a method that data may call takes no argument or one");
    // Member pointers can be larger than ordinary pointers. This stops the build if the bytes
    // wouldn't fit.
    static_assert(sizeof(F) <= sizeof(Method::member));
    Method method{name, ArgumentKind::None, open, !std::is_member_function_pointer_v<F>, 0, {}, nullptr};
    std::memcpy(method.member.data(), &member, sizeof member);
    if constexpr (sizeof...(A) == 1) {
        // The pack has exactly one element here, and the fold is just a way to take it out.
        method.argument = (ArgumentKindOf<A>(), ...);
        method.argumentType = (ArgumentTypeOf<A>(), ...);
    }
    // Captures nothing, so that it can be stored as a plain function pointer. It gets the
    // function's bytes through `self` instead. `object` must be the address of the C part, because
    // the cast from void* adjusts nothing.
    method.invoke = [](void* object, const Method& self, const Argument& argument) {
        F call;
        std::memcpy(&call, self.member.data(), sizeof call);
        auto run = [&]() -> decltype(auto) {
            if constexpr (std::is_member_function_pointer_v<F>)
                return (static_cast<C*>(object)->*call)(Unpack<A>(argument)...);
            else
                return call(Unpack<A>(argument)...);
        };
        // A method that returns a Routine isn't finished when the call returns, so the routine is
        // handed over to be run. Other results are dropped.
        if constexpr (std::is_same_v<decltype(run()), Routine>)
            StartNamedRoutine(ClassOf<C>(), object, run());
        else
            (void)run();
    };
    return method;
}

// Self is the class being described, and C is the one that declares the method, which may be a
// base. Invoking goes through Self, so callers pass the address of the described class in both
// cases.
template<class Self, class R, class C, class... A>
Method MethodOf(std::string_view name, R (C::*member)(A...), bool open)
{
    return MakeMethod<R (C::*)(A...), Self, A...>(name, member, open);
}
template<class Self, class R, class C, class... A>
Method MethodOf(std::string_view name, R (C::*member)(A...) const, bool open)
{
    return MakeMethod<R (C::*)(A...) const, Self, A...>(name, member, open);
}
// Static functions come here. They ignore the object, but Self still tells which class a routine
// belongs to.
template<class Self, class R, class... A> Method MethodOf(std::string_view name, R (*function)(A...), bool open)
{
    return MakeMethod<R (*)(A...), Self, A...>(name, function, open);
}

// Finds out at compile time which frame hooks a class overrides. The type of &T::OnFrame names the
// class that declares the hook: Component if nobody overrides it, otherwise the class or base that
// does. A class that overrides just OnFrame gives HookFrame.
template<class T> consteval uint8_t HooksOf()
{
    uint8_t hooks = 0;
    if constexpr (std::is_base_of_v<Component, T>) {
        if (!std::is_same_v<decltype(&T::OnFixedFrame), void (Component::*)()>)
            hooks |= HookFixed;
        if (!std::is_same_v<decltype(&T::OnFrame), void (Component::*)()>)
            hooks |= HookFrame;
        if (!std::is_same_v<decltype(&T::OnLateFrame), void (Component::*)()>)
            hooks |= HookLate;
    }
    return hooks;
}

// Fills in the size, hooks, factories and members of a class. Describe runs on memory in which no
// object was constructed, so it may take addresses but not read members or call virtual functions.
// The sanitizer checks are off because they would report this use.
template<class T> __attribute__((no_sanitize("vptr", "null"))) void DescribeInto(ClassInfo& info)
{
    info.size = sizeof(T);
    info.hooks = HooksOf<T>();
    // Abstract classes and those without a default constructor get no factory. Neither do classes
    // that derive from Managed but not from Component.
    if constexpr (std::is_default_constructible_v<T> && !std::is_abstract_v<T>) {
        if constexpr (std::is_base_of_v<Component, T>)
            info.makeComponent = []() -> Component* { return new T(); };
        else if constexpr (!std::is_base_of_v<Managed, T>)
            info.makeRecord = []() -> std::shared_ptr<void> { return std::make_shared<T>(); };
    }
    if constexpr (Described<T>) {
        alignas(T) static char room[sizeof(T)];
        Describer describer(info, room);
        reinterpret_cast<T*>(room)->Describe(describer);
        // Comes after Describe, so that the bases named by the class are added first.
        describer.AddRoots(reinterpret_cast<T*>(room));
    }
}

/// Registers a class before main. The class is described when its information is first needed.
struct ClassRegistration {
    ClassRegistration(const std::type_info& type, std::string_view name, void (*describe)(ClassInfo&));
};

struct EnumRegistration {
    EnumRegistration(const std::type_info& type, std::string_view name, std::string_view names,
                     std::initializer_list<int64_t> values, std::initializer_list<std::string_view> descriptions = {});
};

template<class T> ClassInfo& BaseInfo()
{
    // Registers the class at the first call, before ClassOf looks it up. This is why a plain base
    // needs no DESCRIBE.
    static const ClassRegistration registration(typeid(T), TypeName<T>(), &DescribeInto<T>);
    return ClassOf<T>();
}

} // namespace detail

// Builds the operations of a type once and returns the same object each time, so its address can
// be kept. Element types and classes are stored as functions and not called here: a record with a
// list of its own type would otherwise enter this initialisation again before it is finished.
template<class T> const ValueType& TypeOf()
{
    static const ValueType type = [] {
        ValueType t{};
        t.name = detail::TypeName<T>();
        t.size = sizeof(T);
        // Lets the copier move such a field as bytes, together with its neighbours.
        t.plain = std::is_trivially_copyable_v<T>;
        // Built-in arrays can't be assigned, so they have no `assign`. Those with plain elements
        // are still copied as bytes.
        if constexpr (std::is_copy_assignable_v<T>)
            t.assign = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };

        if constexpr (std::is_same_v<T, bool> || std::is_integral_v<T> || std::is_enum_v<T>) {
            t.kind = std::is_same_v<T, bool> ? Kind::Bool : std::is_enum_v<T> ? Kind::Enum : Kind::Int;
            t.readInt = [](const void* p) { return int64_t(*static_cast<const T*>(p)); };
            t.writeInt = [](void* p, int64_t v) { *static_cast<T*>(p) = T(v); };
            if constexpr (std::is_enum_v<T>)
                t.enumInfo = []() -> const EnumInfo& {
                    // Looked up at the first call and not while the type is built, since the
                    // enumeration may be registered later during start-up.
                    static const EnumInfo& info = detail::EnumOf(typeid(T), detail::TypeName<T>());
                    return info;
                };
        } else if constexpr (std::is_floating_point_v<T>) {
            t.kind = Kind::Float;
            t.readFloat = [](const void* p) { return double(*static_cast<const T*>(p)); };
            t.writeFloat = [](void* p, double v) { *static_cast<T*>(p) = T(v); };
        } else if constexpr (std::is_same_v<T, std::string>) {
            t.kind = Kind::Text;
        } else if constexpr (std::is_same_v<T, std::optional<std::string>>) {
            t.kind = Kind::OptionalText;
        } else if constexpr (std::is_same_v<T, Vec2>) {
            t.kind = Kind::Vec2;
        } else if constexpr (std::is_same_v<T, Vec3>) {
            t.kind = Kind::Vec3;
        } else if constexpr (std::is_same_v<T, Color>) {
            t.kind = Kind::Color;
        } else if constexpr (std::is_same_v<T, Rect>) {
            t.kind = Kind::Rect;
        } else if constexpr (std::is_same_v<T, std::vector<uint8_t>>) {
            // Must stand before the test for lists, which a vector of bytes would pass as well.
            t.kind = Kind::Bytes;
        } else if constexpr (detail::ListTraits<T>::value) {
            using Traits = detail::ListTraits<T>;
            static_assert(!std::is_same_v<typename Traits::Element, bool>,
                          "a list of bool has no addresses: use uint8_t");
            t.kind = Kind::List;
            t.element = &TypeOf<typename Traits::Element>;
            t.count = [](const void* p) { return std::size(*static_cast<const T*>(p)); };
            // The address points into the list itself, so resizing a vector can make it invalid.
            t.item = [](void* p, size_t i) -> void* { return &(*static_cast<T*>(p))[i]; };
            t.resize = [](void* p, size_t n) { return Traits::Resize(*static_cast<T*>(p), n); };
        } else if constexpr (detail::RefTraits<T>::value) {
            using Target = typename detail::RefTraits<T>::Target;
            t.kind = Kind::Reference;
            t.classInfo = &ClassOf<Target>;
            t.target = [](const void* p) -> Managed* {
                // A target class that is only an interface may not derive from Managed. The other
                // part of the object is then found by a dynamic cast.
                Target* target = static_cast<const T*>(p)->Get();
                if constexpr (std::is_convertible_v<Target*, Managed*>)
                    return target;
                else
                    return dynamic_cast<Managed*>(target);
            };
            t.setTarget = [](void* p, Managed* managed) {
                // An object of the wrong class sets the reference to null and returns false. Null
                // is a valid value and returns true.
                Target* target = dynamic_cast<Target*>(managed);
                *static_cast<T*>(p) = T(target);
                return target || !managed;
            };
        } else if constexpr (detail::SharedTraits<T>::value) {
            using Target = typename detail::SharedTraits<T>::Target;
            t.kind = Kind::Resource;
            t.resource = &typeid(Target);
            // A shared pointer is a plain resource unless its target is an asset or has a
            // description. Those two can also be inspected through their class.
            if constexpr (std::is_base_of_v<Asset, Target> || requires { &Target::Describe; }) {
                t.kind = std::is_base_of_v<Asset, Target> ? Kind::Asset : Kind::Owned;
                t.classInfo = &ClassOf<Target>;
                // Returns the start of the whole record and its dynamic class, even if the pointer
                // is declared with a base. Pointers to different bases of one record therefore
                // give the same address. For null, the type is the declared one.
                t.pointee = [](const void* p, const std::type_info** type) -> void* {
                    Target* target = const_cast<Target*>(static_cast<const T*>(p)->get());
                    *type = target ? &typeid(*target) : &typeid(Target);
                    if constexpr (std::is_polymorphic_v<Target>)
                        return dynamic_cast<void*>(target);
                    else
                        return target;
                };
            }
            // Shares ownership with `owner` but points to `adjusted`, which may lie inside the
            // owned record. Deleting still happens through the original type, so the whole record
            // is destroyed properly.
            t.setPointee = [](void* p, const std::shared_ptr<void>& owner, void* adjusted) {
                *static_cast<T*>(p) = T(owner, static_cast<Target*>(adjusted));
            };
        } else if constexpr (std::is_base_of_v<EventBase, T>) {
            t.kind = Kind::Event;
            t.eventArgument = detail::EventTraits<T>::argument;
        } else {
            // Stops the build for a field of an unknown type, instead of leaving it without a
            // usable kind.
            static_assert(requires { &T::Describe; }, "this type can't stand in a field list: describe it");
            t.kind = Kind::Record;
            t.classInfo = &ClassOf<T>;
        }
        return t;
    }();
    return type;
}

} // namespace engine

#define RVX_JOIN_(a, b) a##b
// The second step is needed because ## joins its arguments before they are expanded. Without it,
// the name would end in the word __COUNTER__ and not in a number.
#define RVX_JOIN(a, b) RVX_JOIN_(a, b)

// Makes the preprocessor scan its argument again and again. Each level has four calls of the next,
// so the innermost runs 4 * 4 * 4 * 4 = 256 times. Each scan lets RVX_EACH go on by a step, so
// lists of 256 names fit, while a far longer one would stay partly unexpanded.
#define RVX_EXPAND(...) RVX_EXPAND4(RVX_EXPAND4(RVX_EXPAND4(RVX_EXPAND4(__VA_ARGS__))))
#define RVX_EXPAND4(...) RVX_EXPAND3(RVX_EXPAND3(RVX_EXPAND3(RVX_EXPAND3(__VA_ARGS__))))
#define RVX_EXPAND3(...) RVX_EXPAND2(RVX_EXPAND2(RVX_EXPAND2(RVX_EXPAND2(__VA_ARGS__))))
#define RVX_EXPAND2(...) RVX_EXPAND1(RVX_EXPAND1(RVX_EXPAND1(RVX_EXPAND1(__VA_ARGS__))))
#define RVX_EXPAND1(...) __VA_ARGS__
// Hides the parentheses from the current scan. RVX_EACH_AGAIN isn't followed by one yet, so it
// waits for the next scan, when RVX_EACH_STEP may be expanded again.
#define RVX_PARENS ()
// An empty list expands to nothing.
#define RVX_EACH(macro, ...) __VA_OPT__(RVX_EXPAND(RVX_EACH_STEP(macro, __VA_ARGS__)))
// Handles the first name and leaves a delayed call for the rest. RVX_EACH(M, a, b) gives M(a) and
// then RVX_EACH_STEP(M, b), which gives M(b) and ends because nothing is left.
#define RVX_EACH_STEP(macro, first, ...) macro(first) __VA_OPT__(RVX_EACH_AGAIN RVX_PARENS(macro, __VA_ARGS__))
#define RVX_EACH_AGAIN() RVX_EACH_STEP

// Registers the class with a static object and then begins the definition of its Describe, whose
// body is the block after the macro. The counter keeps the names apart if a file describes several
// classes.
#define DESCRIBE(Type)                                                                                                 \
    static const engine::detail::ClassRegistration RVX_JOIN(describe, __COUNTER__)(                                    \
        typeid(Type), engine::detail::TypeName<Type>(), &engine::detail::DescribeInto<Type>);                          \
    __attribute__((no_sanitize("vptr", "null"))) void Type::Describe([[maybe_unused]] engine::Describer& rvxDescriber)

#define BASES(...) rvxDescriber.AddBases<__VA_ARGS__>(this);
// The same list is used twice, once as text and once as addresses, which keeps names and members
// in step.
#define FIELDS(...) rvxDescriber.AddFields(#__VA_ARGS__, {__VA_ARGS__}, engine::FieldUse::Stored);
#define RUNTIME(...) rvxDescriber.AddFields(#__VA_ARGS__, {__VA_ARGS__}, engine::FieldUse::Runtime);
#define ORDER(number) rvxDescriber.SetOrder(number);
#define OPEN_CLASS() rvxDescriber.SetOpen();
#define NEEDS_RECT() rvxDescriber.SetRect(); // an interface element: its object gets a rectangle

// The class whose Describe is running, so that the macros inside needn't repeat its name.
#define RVX_SELF std::remove_reference_t<decltype(*this)>
// The name must not be overloaded, because its address would then be ambiguous. OVERLOADED covers
// that case. Private methods work too, since this runs inside the class.
#define RVX_METHOD(Name) rvxDescriber.AddMethod(engine::detail::MethodOf<RVX_SELF>(#Name, &RVX_SELF::Name, false));
#define RVX_OPEN_METHOD(Name) rvxDescriber.AddMethod(engine::detail::MethodOf<RVX_SELF>(#Name, &RVX_SELF::Name, true));
#define CALLABLE(...) RVX_EACH(RVX_METHOD, __VA_ARGS__)
#define OPEN(...) RVX_EACH(RVX_OPEN_METHOD, __VA_ARGS__)

/// Adds every overload whose type is in the list. An overload exists if its member pointer can be cast to exactly that
/// type.
#define RVX_OVERLOAD(Name)                                                                                             \
    [&]<class... Kinds>(std::type_identity<std::tuple<Kinds...>>) {                                                    \
        (                                                                                                              \
            [&]<class Self, class Signature>(std::type_identity<Self>, std::type_identity<Signature>) {                \
                if constexpr (requires { static_cast<Signature Self::*>(&Self::Name); })                               \
                    rvxDescriber.AddMethod(                                                                            \
                        engine::detail::MethodOf<Self>(#Name, static_cast<Signature Self::*>(&Self::Name), false));    \
            }(std::type_identity<RVX_SELF>(), std::type_identity<Kinds>()),                                            \
            ...);                                                                                                      \
    }(std::type_identity<                                                                                              \
        std::tuple<void(), void(bool), void(int), void(float), void(std::string), void(const std::string&),            \
                   void(std::string_view), void(engine::Ref<engine::Object>)>>());
// Static functions and const methods don't match the casts above, and an overload with a signature
// outside the list is left out without an error.
#define OVERLOADED(...) RVX_EACH(RVX_OVERLOAD, __VA_ARGS__)

#define RVX_ENUM_VALUE(Name) int64_t(RvxEnum::Name),
// The lambda gives the alias RvxEnum a scope of its own, so several enumerations can be described
// in one file. The values come from the enumeration itself and may have gaps or repeat.
#define DESCRIBE_ENUM(Type, ...)                                                                                       \
    static const engine::detail::EnumRegistration RVX_JOIN(describe, __COUNTER__) = [] {                               \
        using RvxEnum = Type;                                                                                          \
        return engine::detail::EnumRegistration(typeid(Type), #Type, #__VA_ARGS__,                                     \
                                                {RVX_EACH(RVX_ENUM_VALUE, __VA_ARGS__)});                              \
    }();

/// Like DESCRIBE_ENUM, with a text for each value: DESCRIBE_ENUM_TEXTS(Fruit, (Apple, "an apple"), (Pear, "a pear"))
#define RVX_PAIR_NAME(pair) RVX_PAIR_NAME_ pair
// Neighbouring string literals join into one text, so the pairs for Apple and Pear give
// "Apple,Pear,". Unlike the text from DESCRIBE_ENUM, it ends in a comma.
#define RVX_PAIR_NAME_(Name, Text) #Name ","
// Puts the pair's own parentheses behind a macro name, which turns them into that macro's argument
// list.
#define RVX_PAIR_VALUE(pair) RVX_PAIR_VALUE_ pair
#define RVX_PAIR_VALUE_(Name, Text) int64_t(RvxEnum::Name),
#define RVX_PAIR_TEXT(pair) RVX_PAIR_TEXT_ pair
#define RVX_PAIR_TEXT_(Name, Text) Text,
// Walks the list three times, for names, values and texts, so all three have the same length and
// order.
#define DESCRIBE_ENUM_TEXTS(Type, ...)                                                                                 \
    static const engine::detail::EnumRegistration RVX_JOIN(describe, __COUNTER__) = [] {                               \
        using RvxEnum = Type;                                                                                          \
        return engine::detail::EnumRegistration(typeid(Type), #Type, RVX_EACH(RVX_PAIR_NAME, __VA_ARGS__),             \
                                                {RVX_EACH(RVX_PAIR_VALUE, __VA_ARGS__)},                               \
                                                {RVX_EACH(RVX_PAIR_TEXT, __VA_ARGS__)});                               \
    }();
