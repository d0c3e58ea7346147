/// Finds the elements that the arrow keys can mark: everything that a finger could press or slide in the foremost
/// dialog or screen. Scenes need no entries for it, but can use these components:
///
///     Pause  from=ui/IconButton
///         +NoKeyStop                             # stays visible while the arrow keys play notes
///     Difficulty
///         +Button  click=[SelectMode.NextMode]
///         +KeySteps  less=Previous  more=Next    # Left and Right press these
#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"

#include <vector>

namespace engine {

class Button;
class CellView;
class Control;
class ScrollView;

/// Keeps the arrow keys from marking this element and everything in it.
class NoKeyStop : public Component {
public:
    void Describe(Describer&);
};

/// A choice between two buttons, which the keys mark as one element.
class KeySteps : public Component {
public:
    void Describe(Describer&);

    Ref<Button> less, more;
};

/// Marks the main button of a list's row. Up and Down go to it from other rows.
class RowStop : public Component {
public:
    void Describe(Describer&);

    static Ref<Control> In(const Object& row);
};

struct Arrow {
    int key, axis;
    float sign;

    /// Returns the arrow key that was struck in this frame, or null.
    static const Arrow* Struck();
};

struct KeyStop {
    Ref<Control> control;
    Ref<ScrollView> list; ///< the list that contains the control, and can scroll it into view
    Rect place;           ///< in pixels: the largest part that no other control covers

    bool IsInView() const;
    /// Returns the object that takes the control's touches.
    static Object& Surface(const Control& control);
    /// Returns the row of a list that contains the control, or null. If the row consists of several cells, returns the
    /// whole row.
    static Ref<CellView> RowOf(const Control& control);
};

/// The elements that the arrow keys can mark at this moment.
class KeyStops {
public:
    KeyStops();

    const std::vector<KeyStop>& All() const { return stops; }
    const KeyStop* Find(const Ref<Control>& control) const;
    /// Returns the element for the first arrow key: the uppermost one of a list, else the bright button. Outside of
    /// rows, a button that goes back or has a price is only used if there is no other.
    const KeyStop* First() const;
    /// Returns the nearest element in the direction of the arrow, or null.
    const KeyStop* Next(const KeyStop& from, const Arrow& arrow) const;

    /// Returns true if the control covers nearly the whole screen, such as the area around a dialog that closes it. The
    /// arrow keys don't mark such controls, because Escape presses them.
    static bool FillsScreen(const Control& control);

private:
    const KeyStop* MainOfRow(const KeyStop* stop) const;

    std::vector<KeyStop> stops;
};

} // namespace engine
