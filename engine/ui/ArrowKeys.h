/// The arrow keys lead from one `KeyStop` to the next one in their direction, and the list follows. They begin in a
/// list, else at the bright button. A frame shows where they are; Return presses what it marks (`ReturnKey`), and a
/// finger takes it away. One for the whole program:
///
///     Keys
///         +ArrowKeys  frame=ui/KeyFrame
#pragma once

#include "engine/object/Component.h"

namespace engine {

/// Lies on a button that keys can reach. Of a list's row: the row itself, or what the row is for.
class KeyStop : public Component {
public:
    void Describe(Describer&);
    void OnDisabled() override; ///< the row may come back with another record
};

class ArrowKeys : public Component {
public:
    void Describe(Describer&);

    Ref<Object> frame; ///< a template, put into the marked element

    static Ref<KeyStop> Marked() { return marked; }
    /// For lists that come back: the keys go on from there.
    static void GoTo(const Ref<KeyStop>& stop);
    /// For others that an arrow key leads on: it was struck, for no button beside the marked one, nobody types, and no
    /// window lies over them. Then it is used up.
    static bool TakeOver(int key, const Component& forWhom);

    void OnFrame() override;

private:
    friend class KeyStop;

    void Mark(const Ref<KeyStop>& stop);
    static void Unmark();

    static inline Ref<KeyStop> marked;
    static inline Ref<Object> shownFrame;
};

} // namespace engine
