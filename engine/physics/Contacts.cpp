#include "engine/physics/Contacts.h"

#include "engine/object/Running.h"
#include "engine/object/World.h"

namespace engine {

namespace {

template<class F> void Tell(const Ref<BoxCollider2D>& box, F call)
{
    if (!box.Readable())
        return;
    const std::vector<Component*>& components = box->GetObject().Components();
    for (size_t i = 0; i < components.size(); ++i)
        if (auto* listener = dynamic_cast<IContactListener*>(components[i]); listener && components[i]->IsAlive())
            Guard(*components[i], "contact", [&] { call(*listener); });
}

bool Listens(const BoxCollider2D& box)
{
    const std::vector<Component*>& components = box.GetObject().Components();
    return std::any_of(components.begin(), components.end(),
                       [](Component* component) { return dynamic_cast<IContactListener*>(component) != nullptr; });
}

} // namespace

Contacts& Contacts::Get()
{
    static Contacts contacts;
    return contacts;
}

Contacts::Contacts()
{
    World::Get().On(Phase::FixedStep, [this] { RunFixedStep(); });
}

void Contacts::RunFixedStep()
{
    boxes.clear();
    ForEachRunning<BoxCollider2D>([this](BoxCollider2D& box) { boxes.push_back(&box); });
    for (Pair& pair : pairs)
        pair.isSeen = false;
    // Callbacks may end the life of any box; its memory stays for the while.
    for (size_t i = 0; i < boxes.size(); ++i)
        if (Listens(*boxes[i]))
            for (size_t k = 0; k < boxes.size(); ++k)
                if (k != i && boxes[i]->IsAlive() && boxes[k]->IsAlive() && boxes[i]->Overlaps(*boxes[k]))
                    Meet(*boxes[i], *boxes[k]);
    for (size_t i = 0; i < pairs.size(); ++i)
        if (Pair pair = pairs[i]; !pair.isSeen && pair.other.Readable())
            Tell(pair.mine, [&](IContactListener& listener) { listener.OnContactEnded(*pair.other); });
    std::erase_if(pairs, [](const Pair& pair) { return !pair.isSeen; });
}

void Contacts::Meet(BoxCollider2D& mine, BoxCollider2D& other)
{
    for (Pair& pair : pairs)
        if (pair.mine.Get() == &mine && pair.other.Get() == &other) {
            pair.isSeen = true;
            return;
        }
    pairs.push_back({&mine, &other, true});
    Tell(&mine, [&](IContactListener& listener) { listener.OnContactStarted(other); });
}

} // namespace engine
