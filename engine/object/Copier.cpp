/// Copies object trees, both templates and objects of the scene.
#include "engine/object/Copier.h"

#include "engine/object/Describe.h"
#include "engine/object/World.h"

#include <cstring>

namespace engine {

/// How to copy the stored fields of a class, computed once: ranges that are copied as bytes, and fields that need an
/// assignment.
struct ClassInfo::CopyPlan {
    // A stretch of neighbouring plain fields that one memcpy can copy.
    struct Run {
        size_t offset, size;
    };
    std::vector<Run> runs;
    std::vector<const Field*> assigned;
    std::vector<const Field*> linked; ///< hold references or owned records, which Mend corrects after the copy
};

// Copies in two phases: CopyObject builds the whole tree and marks each source with its copy, then
// Mend redirects what the copied fields refer to. One instance serves one tree, because its lists
// aren't emptied.
class Copier {
public:
    explicit Copier(const DerivedClasses& derived = None()) : derived(derived) {}

    Ref<Object> CopyTree(Object& source, Object* parent)
    {
        Object& copy = CopyObject(source, parent);
        // Waits for the whole tree, because a field may refer to an object that is copied later
        // than its owner.
        for (auto [type, fields] : copied)
            for (const Field* field : PlanOf(*type).linked)
                Mend(field->In(fields), *field->type);
        // Without this reset, the next copy of another tree would redirect its references into
        // this one.
        for (Managed* managed : marked)
            managed->copy = nullptr;
        return &copy;
    }

    /// Puts the copy below the parent, or among the templates if there is no parent.
    static Ref<Object> CopyDetached(Object& source, std::string name, Ref<Object> parent, const DerivedClasses& classes)
    {
        Ref<Object> copy = Copier(classes).CopyTree(source, parent ? &*parent : World::Get().templates);
        copy->name = std::move(name);
        return copy;
    }

private:
    static const DerivedClasses& None()
    {
        // The member `derived` is a reference, so the default needs a map that outlives the
        // constructor call.
        static const DerivedClasses none;
        return none;
    }

    static ClassInfo::CopyPlan& PlanOf(ClassInfo& type)
    {
        if (type.copyPlan)
            return *type.copyPlan;
        type.copyPlan = std::make_shared<ClassInfo::CopyPlan>();
        auto& plan = *type.copyPlan;
        for (const Field& field : type.fields) {
            if (field.isStatic || field.use != FieldUse::Stored)
                continue;
            // Extends the last run if this field starts exactly where it ends. Fields of 4 bytes
            // at 8 and 12 become one run of 8 bytes at 8, and a field at 20 starts a new run.
            if (field.type->plain && !plan.runs.empty() &&
                plan.runs.back().offset + plan.runs.back().size == field.place)
                plan.runs.back().size += field.type->size;
            else if (field.type->plain)
                plan.runs.push_back({field.place, field.type->size});
            else
                plan.assigned.push_back(&field);
            if (field.type->HoldsReferences())
                plan.linked.push_back(&field);
        }
        return plan;
    }

    // Both addresses must point to the part that belongs to `type`, since the offsets count from
    // its start. A field that is neither plain nor assignable keeps the value its constructor gave
    // it.
    static void CopyFields(ClassInfo& type, void* to, const void* from)
    {
        auto& plan = PlanOf(type);
        for (const ClassInfo::CopyPlan::Run& run : plan.runs)
            std::memcpy(static_cast<char*>(to) + run.offset, static_cast<const char*>(from) + run.offset, run.size);
        for (const Field* field : plan.assigned)
            if (field->type->assign)
                field->type->assign(field->In(to), field->In(from));
    }

    void Mark(Managed& source, Managed& copy)
    {
        source.copy = &copy;
        marked.push_back(&source);
    }

    Object& CopyObject(Object& source, Object* parent)
    {
        Object* copy = new Object();
        copy->place = Object::Place::Template; // so that no hooks run before the whole tree is copied
        copy->name = source.name;
        copy->tag = source.tag;
        copy->layer = source.layer;
        copy->activeSelf = source.activeSelf;
        copy->transform.position = source.transform.position; // interface elements compute theirs from the new parent
        copy->transform.rotation = source.transform.rotation;
        copy->transform.scale = source.transform.scale;
        // Gives the copy its own shape, so that changing one object leaves the other alone.
        if (const RectShape* shape = source.transform.Shape())
            copy->transform.shape = std::make_unique<RectShape>(*shape);
        copy->parent = parent;
        if (parent)
            parent->children.push_back(copy);
        Mark(source, *copy);

        for (Component* component : source.components) {
            // A skipped component gets no mark, so references to it aren't redirected.
            if (component->state & Component::Destroyed)
                continue;
            const auto other = derived.find(component);
            ClassInfo& type = other == derived.end() ? *component->type : *other->second;
            Component* twin = type.makeComponent();
            twin->object = copy;
            twin->type = &type;
            // The offsets of fields count from the start of the most derived object, which can
            // differ from the address of its Component part.
            twin->self = dynamic_cast<void*>(twin);
            copy->components.push_back(twin);
            // In a replaced component, the fields of the old class lie in a base part of the new
            // one. Just that part is filled, and fields added by the new class keep their
            // constructor's values.
            void* const fields = &type == component->type ? twin->self : type.Cast(twin->self, *component->type);
            CopyFields(*component->type, fields, component->self);
            Mark(*component, *twin);
            copied.push_back({component->type, fields});
        }
        // Leaves out destroyed children together with everything below them.
        for (size_t i = 0; i < source.children.size(); ++i)
            if (!source.children[i]->destroyed)
                CopyObject(*source.children[i], copy);
        return *copy;
    }

    /// Makes references into the source tree point into the copy, and gives the copy its own owned records.
    void Mend(void* value, const ValueType& type)
    {
        switch (type.kind) {
        case Kind::Reference:
            // A target without a mark lies outside the copied tree, and the copy goes on sharing
            // it with the source.
            if (Managed* target = type.target(value); target && target->copy)
                type.setTarget(value, target->copy);
            break;
        case Kind::Event:
            for (Call& call : static_cast<EventBase*>(value)->calls) {
                // The method needs a new search just when the target moved into the copy and some
                // classes were replaced. Otherwise its class is unchanged.
                if (MendTarget(call.target) && !derived.empty())
                    FindMethodAgain(call);
                if (auto* argument = std::get_if<Ref<Managed>>(&call.argument))
                    MendTarget(*argument);
            }
            break;
        case Kind::List:
            for (size_t i = 0, count = type.count(value); i < count; ++i)
                Mend(type.item(value, i), type.element());
            break;
        case Kind::Record:
            for (const Field* field : PlanOf(type.classInfo()).linked)
                Mend(field->In(value), *field->type);
            break;
        case Kind::Owned:
            MendOwned(value, type);
            break;
        default:
            break;
        }
    }

    static bool MendTarget(Ref<Managed>& reference)
    {
        Managed* target = reference.Get();
        if (!target || !target->copy)
            return false;
        reference = target->copy;
        return true;
    }

    /// Finds the method again in the target's new class, because its base class may lie at another offset there.
    static void FindMethodAgain(Call& call)
    {
        // The target has already been redirected, so typeid gives the class of the new component.
        // If that class has no such method, the call keeps the old one.
        const Managed& target = *call.target;
        if (const ClassInfo* type = FindClass(typeid(target)); type && call.method)
            if (const Method* method = type->FindMethod(call.method->name, call.method->argument))
                call.method = method;
    }

    // After CopyFields, the source and the copy own the same record. This gives the copy a new one
    // of the same dynamic class and mends that in turn. Two fields that shared a record end up
    // with one each.
    void MendOwned(void* value, const ValueType& type)
    {
        const std::type_info* dynamicType = nullptr;
        void* record = type.pointee(value, &dynamicType);
        ClassInfo* info = record ? FindClass(*dynamicType) : nullptr;
        // Null stays null, and a record whose class can't be made stays shared with the source.
        if (!info || !info->makeRecord)
            return;
        std::shared_ptr<void> copy = info->makeRecord();
        CopyFields(*info, copy.get(), record);
        // The field may be declared with a base class, so it gets the address of that part while
        // it owns the whole record.
        type.setPointee(value, copy, info->Cast(copy.get(), type.classInfo()));
        for (const Field* field : PlanOf(*info).linked)
            Mend(field->In(copy.get()), *field->type);
    }

    const DerivedClasses& derived;
    std::vector<std::pair<ClassInfo*, void*>> copied; ///< classes, and where their fields lie in the copies
    std::vector<Managed*> marked;
};

Ref<Object> World::CopyDetached(Ref<Object> source, std::string name, Ref<Object> parent)
{
    return Copier::CopyDetached(*source, std::move(name), parent, {});
}

Ref<Object> CopyDerived(Ref<Object> source, std::string name, Ref<Object> parent, const DerivedClasses& classes)
{
    return Copier::CopyDetached(*source, std::move(name), parent, classes);
}

Ref<Object> Instantiate(Ref<Object> source, Ref<Object> parent)
{
    World& world = World::Get();
    // Copied without a parent first, so that the tree is complete and has its final name before
    // Enter puts it into the world.
    Ref<Object> copy = Copier().CopyTree(*source, nullptr);
    copy->name += "(Clone)";
    world.Enter({copy}, parent);
    return copy;
}

} // namespace engine
