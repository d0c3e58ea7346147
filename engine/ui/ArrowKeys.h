/// The arrow keys lead from one thing that can be pressed to the next one in their direction (`KeyStops`), and the list
/// follows. They begin in a list, else at the bright button. A frame shows where they are; Return presses what it marks
/// (`ReturnKey`), and a finger takes it away. Who comes back to a list, or from a window, finds it where it was. One
/// for the whole program:
///
///     Keys
///         +ArrowKeys  frame=ui/KeyFrame
#pragma once

#include "engine/object/Component.h"

#include <string>
#include <vector>

namespace engine {

class Control;
class ScrollView;
struct Arrow;

class ArrowKeys : public Component {
public:
    void Describe(Describer&);

    Ref<Object> frame; ///< a template, put into the marked element

    static Ref<Control> Marked() { return marked.control; }
    /// For lists that know better than their rows' numbers where the keys were.
    static void GoTo(const Ref<Control>& control);
    /// For others that an arrow key leads on: it was struck, for no button beside the marked one, nobody types, and no
    /// window lies over them. Then it is used up.
    static bool TakeOver(int key, const Component& forWhom);

    void OnFrame() override;

private:
    struct Place {
        Ref<Control> control;
        int row; ///< of a list, whose elements may come back with another record; none: -1

        bool IsThere() const;
    };
    /// How to find an element of a list that is built anew.
    struct Trace {
        std::string list;
        int row;
        std::vector<size_t> way; ///< down from the list or its row, by numbers among siblings
    };

    void Mark(const Ref<Control>& control);
    static void Unmark();
    void Follow(const Arrow& arrow);
    void GoBack();
    static Trace TraceOf(const Control& control, const ScrollView& list);
    static Ref<Control> FindAgain(const Trace& trace);

    static inline Place marked;
    static inline Ref<Object> shownFrame;
    std::vector<Place> behind;  ///< windows that have opened since
    std::vector<Trace> inLists; ///< one for each, the latest at the end
    bool isInUse = false;       ///< no finger since
};

} // namespace engine
