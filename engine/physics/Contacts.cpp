/*
 * Compares running boxes in each fixed step and tells listeners when an overlap starts or ends.
 * RunFixedStep unmarks the known pairs, FindPairs marks those that still overlap and adds new
 * ones, and the pairs left unmarked are reported as ended and removed. A pair has a direction,
 * from the listening box to the other one, so two overlapping boxes that both listen make two
 * pairs.
 */
#include "engine/physics/Contacts.h"

#include "engine/base/Log.h"
#include "engine/object/Running.h"
#include "engine/object/World.h"

namespace engine {

namespace {

template<class F> void Tell(const Ref<BoxCollider2D>& box, F call)
{
    if (!box.Readable())
        return;
    const std::vector<Component*>& components = box->GetObject().Components();
    // Counts with an index, because a listener may add components while the loop runs, which would
    // break iterators.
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
    FindPairs();
    // A destroyed box can still be passed to the listener while its memory is held. After that,
    // the pair is dropped without a call.
    for (size_t i = 0; i < pairs.size(); ++i)
        if (Pair pair = pairs[i]; !pair.isSeen && pair.other.Readable())
            Tell(pair.mine, [&](IContactListener& listener) { listener.OnContactEnded(*pair.other); });
    std::erase_if(pairs, [](const Pair& pair) { return !pair.isSeen; });
}

/// Limits the work for a step, because a stage from outside may pile up thousands of boxes.
void Contacts::FindPairs()
{
    // Each listening box is compared with all boxes: 316 listening boxes need 99,856 looks and
    // fit, 317 would need 100,489. Overlaps that go on count as meetings too, in each step.
    size_t looks = 100'000, meetings = 1000;
    // Callbacks may destroy any box, but its memory stays valid for a while.
    for (size_t i = 0; i < boxes.size(); ++i)
        if (Listens(*boxes[i]))
            for (size_t k = 0; k < boxes.size(); ++k) {
                if (looks == 0 || meetings == 0)
                    return TellTooMany();
                --looks;
                if (k != i && boxes[i]->IsAlive() && boxes[k]->IsAlive() && boxes[i]->Overlaps(*boxes[k])) {
                    --meetings;
                    Meet(*boxes[i], *boxes[k]);
                }
            }
}

void Contacts::TellTooMany()
{
    if (!std::exchange(hasToldTooMany, true))
        LogWarning("{} boxes are too many: some of their contacts are ignored", boxes.size());
}

void Contacts::Meet(BoxCollider2D& mine, BoxCollider2D& other)
{
    for (Pair& pair : pairs)
        if (pair.mine.Get() == &mine && pair.other.Get() == &other) {
            // A known pair is only marked, so a lasting contact is reported once, when it starts.
            pair.isSeen = true;
            return;
        }
    // Added as already seen; otherwise the end of this same step would report the pair as ended.
    pairs.push_back({&mine, &other, true});
    Tell(&mine, [&](IContactListener& listener) { listener.OnContactStarted(other); });
}

} // namespace engine
