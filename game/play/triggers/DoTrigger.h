/// What scenes do when something happens: a beat, a moment of the song, a touch. Whoever notices the moment holds a
/// list of these and calls Trigger on each, without knowing what it does.
#pragma once

#include "engine/object/Component.h"
#include "game/core/RandomListUtil.h"

#include <algorithm>
#include <vector>

namespace rvx {

class DoTrigger : public engine::Component {
public:
    void Describe(engine::Describer&);
    virtual void Trigger() {}
};

using TriggerList = std::vector<engine::Ref<DoTrigger>>;

/// Those that are there, in their order.
void TriggerAll(const TriggerList& list);

/// So many different ones in random order. A count beyond the list shrinks to its length, for good.
template<class T> std::vector<engine::Ref<T>> TakeRandom(const std::vector<engine::Ref<T>>& list, int& count)
{
    count = std::min(count, int(list.size()));
    return RandomListUtil::TakeRandom(list, count);
}

} // namespace rvx
