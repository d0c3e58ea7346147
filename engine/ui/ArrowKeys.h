/// Lets players select elements with the arrow keys. Each key marks the next element in its direction (`KeyStops`), and
/// lists scroll along. The first key marks an element of a list, or the bright button if there is no list. In a dialog
/// that was opened with a key, the bright button is marked from the start. A frame shows which element is marked.
/// Return presses it (`ReturnKey`), and a touch removes the frame. When the player comes back to a list or from a
/// dialog, the same element is marked again. There is one component for the whole program:
///
///     Keys
///         +ArrowKeys  frame=ui/KeyFrame
#pragma once

#include "engine/object/Component.h"

#include <string>
#include <vector>

namespace engine {

class Control;
class Graphic;
class KeyStops;
class ScrollView;
struct Arrow;
struct KeyStop;

class ArrowKeys : public Component {
public:
    void Describe(Describer&);

    Ref<Object> frame; ///< template of the frame, which is put into the marked element

    static Ref<Control> Marked() { return marked.control; }
    /// Returns the frame around the marked element, or null.
    static Ref<Object> ShownFrame() { return shownFrame; }
    /// Marks an element. For lists that find their marked element by its record, because its row number may have
    /// changed.
    static void GoTo(const Ref<Control>& control);
    /// Lets another component use an arrow key. Returns true, and uses up the key, if it was struck in this frame and
    /// has no other use: nobody is typing, the key neither changes the value of the marked element nor leads to another
    /// one, and no dialog covers `forWhom`.
    static bool TakeOver(int key, const Component& forWhom);

    void OnFrame() override;

private:
    struct Place {
        Ref<Control> control;
        int row; ///< row of the list, because the same control may show another record later; -1 outside of lists

        bool IsThere() const;
    };
    /// The position of an element in a list, by which it is found again after the list was built anew.
    struct Trace {
        std::string list;
        int row;
        std::vector<size_t> way; ///< path down from the list or its row, as sibling indices
    };

    void Mark(const Ref<Control>& control);
    void MarkInFront(const KeyStops& stops, const KeyStop& next);
    bool MarkBrightButton();
    void EnterDialog();
    static void Unmark();
    void Follow(const Arrow& arrow);
    void GoBack();
    static Trace TraceOf(const Control& control, const ScrollView& list);
    static Ref<Control> FindAgain(const Trace& trace);

    static inline Place marked;
    static inline Ref<Object> shownFrame;
    std::vector<Place> behind;  ///< marked elements of screens that are now behind a dialog
    std::vector<Trace> inLists; ///< the last marked element of each list, the newest at the end
    bool isInUse = false;       ///< false from a touch until an element is marked
    bool isByKey = false;       ///< the last press came from a key
    Ref<Graphic> entered;       ///< cover of the foremost dialog or screen, once EnterDialog has handled it
};

} // namespace engine
