/*
 * Fires triggers when the line-up of singers in the loop music changes. The manager stores the new
 * line-up and passes the change to the triggers that registered with it when they were enabled.
 * These read the line-up back through the static instance, so it must be stored before they are
 * checked. A trigger's tests by name, by distance and by count are independent, so one change can
 * fire the same trigger several times.
 */
#include "game/modes/loops/CharacterLoopTrigger.h"

#include "engine/object/Describe.h"
#include "game/data/DebugLog.h"

#include <algorithm>
#include <cstdlib>
#include <fmt/ranges.h>

namespace rvx {

using namespace engine;
using Manager = CharacterLoopTriggerManager;

DESCRIBE(CharacterLoopTriggerManager) { RUNTIME(loopCharacters, loopCharacterIndexes) }

DESCRIBE(CharacterLoopTrigger)
{
    BASES(LogicTrigger)
    FIELDS(tags, tag1, tag2, indexRange, indexOffset, characterAddCount, characterRemoveCount)
    RUNTIME(characterAddCounter, characterRemoveCounter)
}

// The manager

void CharacterLoopTriggerManager::OnDestroyed()
{
    // Another manager may have taken over the instance since, and that one must stay.
    if (instance == Ref<Manager>(this))
        instance = nullptr;
}

void CharacterLoopTriggerManager::SetLoopCharacters(std::vector<Ref<LoopCharacter>> characters,
                                                    std::vector<int> indexes, bool added)
{
    // The two lists run in parallel: a singer's place is found at the singer's own position in the
    // list.
    loopCharacters = std::move(characters);
    loopCharacterIndexes = std::move(indexes);
    CheckAndTrigger(added);
}

/// Loops by index, because a trigger can enable others. These are then checked in the same pass.
void CharacterLoopTriggerManager::CheckAndTrigger(bool added)
{
    for (size_t i = 0; i < objects.size(); ++i)
        if (Ref<CharacterLoopTrigger> trigger = objects[i])
            trigger->CheckAndTrigger(added);
}

// One trigger

void CharacterLoopTrigger::OnEnabled()
{
    if (Manager::instance)
        Manager::instance->AddObject(this);
}

void CharacterLoopTrigger::OnDisabled()
{
    if (Manager::instance)
        Manager::instance->RemoveObject(this);
}

void CharacterLoopTrigger::CheckAndTrigger(bool added)
{
    CheckNames();
    CheckPair();
    if (added)
        Count(characterAddCounter, characterAddCount, "characterAddCount");
    else
        Count(characterRemoveCounter, characterRemoveCount, "characterRemoveCount");
}

void CharacterLoopTrigger::CheckNames()
{
    const auto& singers = Manager::instance->loopCharacters;
    auto isThere = [&](const std::string& name) {
        return std::ranges::any_of(singers, [&](const auto& singer) { return singer->Name() == name; });
    };
    // The check for empty tags is needed because all_of is true for an empty list. The test keeps
    // no state, so it triggers again at each change while all the singers are there.
    if (tags.empty() || singers.empty() || !std::ranges::all_of(tags, isThere))
        return;
    Trigger();
    DebugLog::Log("Triggered AllTags {} gameobject: {}", fmt::join(tags, ", "), Name());
}

/// Returns the place of the first singer with this tag, or -1 if there is none.
static int PlaceOf(const std::string& tag)
{
    const auto& singers = Manager::instance->loopCharacters;
    auto carries = [&](const Ref<LoopCharacter>& singer) { return std::ranges::count(singer->tags, tag) > 0; };
    auto found = std::ranges::find_if(singers, carries);
    return found == singers.end() ? -1 : Manager::instance->loopCharacterIndexes[size_t(found - singers.begin())];
}

void CharacterLoopTrigger::CheckPair()
{
    if (tag1.empty() || tag2.empty())
        return;
    const int first = PlaceOf(tag1), second = PlaceOf(tag2);
    if (first == -1 || second == -1)
        return;
    // With the first at place 2 and the second at 5, the offset is -3 and the distance 3. An
    // indexRange of 3 fits in either order, an indexOffset of -3 only in this one.
    const int offset = first - second, distance = std::abs(offset);
    DebugLog::Log("index1: {}, index2: {} - {} - {} - {}", first, second, distance, indexRange, indexOffset);
    auto fire = [this](const char* what) {
        Trigger();
        DebugLog::Log("{} {} {} {} {} gameobject: {}", what, tag1, tag2, indexRange, indexOffset, Name());
    };
    if (distance == indexRange)
        fire("Triggered IndexRange");
    if (offset == indexOffset)
        fire("Trigger indexOffset");
}

void CharacterLoopTrigger::Count(int& counter, int wanted, const char* what)
{
    // With 3 wanted, the first two changes only count, and the third triggers and starts again
    // from 0.
    if (++counter < wanted || wanted < 1)
        return;
    Trigger();
    counter = 0;
    DebugLog::Log("Trigger {} {} gameobject: {}", what, wanted, Name());
}

} // namespace rvx
