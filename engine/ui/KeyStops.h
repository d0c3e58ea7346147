/// What the arrow keys can lead to: whatever a finger could press or slide in the foremost window or screen, by where
/// it lies there. Scenes need to say nothing for it; a few say more:
///
///     Pause  from=ui/IconButton
///         +NoKeyStop                             # stays in view while arrow keys play
///     Difficulty
///         +Button  click=[SelectMode.NextMode]
///         +KeySteps  less=Previous  more=Next    # Left and Right press these
#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"

#include <vector>

namespace engine {

class Button;
class Control;
class ScrollView;

/// The arrow keys lead neither to this element nor to what lies in it.
class NoKeyStop : public Component {
public:
    void Describe(Describer&);
};

/// A choice between two buttons: the keys reach it as one element.
class KeySteps : public Component {
public:
    void Describe(Describer&);

    Ref<Button> less, more;
};

/// In a list's row: what the row is for. The keys come there from other rows.
class RowStop : public Component {
public:
    void Describe(Describer&);

    static Ref<Control> In(const Object& row);
};

struct Arrow {
    int key, axis;
    float sign;

    /// That went down in this frame; none: null.
    static const Arrow* Struck();
};

struct KeyStop {
    Ref<Control> control;
    Ref<ScrollView> list; ///< that can bring it into view
    Rect place;           ///< pixels: where nothing else that can be pressed lies over it

    bool IsInView() const;
    /// What a finger touches of it.
    static Object& Surface(const Control& control);
};

/// All of them, as the screen is at this moment.
class KeyStops {
public:
    KeyStops();

    const std::vector<KeyStop>& All() const { return stops; }
    const KeyStop* Find(const Ref<Control>& control) const;
    /// The uppermost of a list, else the bright button. Outside of rows nobody begins at a way back or a price.
    const KeyStop* First() const;
    /// The nearest one beside it, or in the next row.
    const KeyStop* Next(const KeyStop& from, const Arrow& arrow) const;

    /// What lies all around a window isn't meant: Escape presses it.
    static bool FillsScreen(const Control& control);

private:
    const KeyStop* MainOfRow(const KeyStop* stop) const;

    std::vector<KeyStop> stops;
};

} // namespace engine
