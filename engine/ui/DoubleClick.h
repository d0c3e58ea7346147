/// Recognizes the second click of a double click, so that it doesn't press something new that the first click has
/// brought to the same place. An example is the next row of a list after one was removed.
#pragma once

#include "engine/object/Object.h"

namespace engine {

class DoubleClick {
public:
    /// The longest time between the two clicks.
    static constexpr double Seconds = 0.3;

    static DoubleClick& Get();

    /// Stores a click. Called before the click takes effect.
    void First(const Ref<Object>& newTaker, Vec2 at);
    /// Returns true if a press at this position would be the second click, but hit another object than the first one.
    bool IsMisplacedSecondClick(const Object& nextTaker, Vec2 at) const;
    /// Called when the elements below `content` may show something else than before. A second click there then counts
    /// as one on another object.
    void Changed(const Object& content);

private:
    Ref<Object> taker; ///< the object of the last click; null if it shows something else since
    Vec2 place;
    double time = -1;
};

} // namespace engine
