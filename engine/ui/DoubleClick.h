/// Who clicks twice means one thing. The second click isn't for what the first one has brought to the same place, as
/// the next row of a list that lost one.
#pragma once

#include "engine/object/Object.h"

namespace engine {

class DoubleClick {
public:
    /// Both clicks come within so many seconds.
    static constexpr double Seconds = 0.3;

    static DoubleClick& Get();

    /// A click, told before it has consequences.
    void First(const Ref<Object>& newTaker, Vec2 at);
    /// Whether a press at a place would be the second one, and for somebody else.
    bool IsStray(const Object& nextTaker, Vec2 at) const;
    /// What lies below an element is the same as before, but shows something else.
    void Changed(const Object& content);

private:
    Ref<Object> taker; ///< of the last click; none: it shows something else since
    Vec2 place;
    double time = -1;
};

} // namespace engine
