#include "engine/ui/KeyStops.h"

#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Interface.h"
#include "engine/ui/List.h"
#include "engine/ui/ReturnKey.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/StepBack.h"
#include "engine/ui/TouchArea.h"
#include "engine/view/Screen.h"

#include <algorithm>
#include <tuple>

namespace engine {

DESCRIBE(NoKeyStop) {}
DESCRIBE(KeySteps) { FIELDS(less, more) }
DESCRIBE(RowStop) {}

Ref<Control> RowStop::In(const Object& row)
{
    const Ref<RowStop> main = row.GetInChildren<RowStop>();
    return main ? main->Get<Control>() : Ref<Control>();
}

const Arrow* Arrow::Struck()
{
    static constexpr Arrow Arrows[] = {{Key::Left, 0, -1}, {Key::Right, 0, 1}, {Key::Down, 1, -1}, {Key::Up, 1, 1}};
    const auto found = std::ranges::find_if(Arrows, [](const Arrow& each) { return Input::Get().WasStruck(each.key); });
    return found == std::end(Arrows) ? nullptr : found;
}

// Finding the elements

Object& KeyStop::Surface(const Control& control)
{
    const Ref<TouchArea> area =
        control.Get<Graphic>() ? Ref<TouchArea>() : control.GetObject().GetInChildren<TouchArea>();
    return area ? area->GetObject() : control.GetObject();
}

Ref<CellView> KeyStop::RowOf(const Control& control)
{
    Ref<CellView> row;
    for (Ref<Object> object = &control.GetObject(); object; object = object->Parent())
        if (const Ref<CellView> cell = object->Get<CellView>())
            row = cell;
    return row;
}

static Rect PlaceOnScreen(const Object& element)
{
    const Rect rect = element.transform.LocalRect();
    const Vec2 one = Canvas::ScreenPoint(element, {rect.x, rect.y});
    const Vec2 other = Canvas::ScreenPoint(element, {rect.Right(), rect.Top()});
    const Vec2 low{std::min(one.x, other.x), std::min(one.y, other.y)}; // the corners of mirrored elements are swapped
    return {low.x, low.y, std::abs(one.x - other.x), std::abs(one.y - other.y)};
}

bool KeyStop::IsInView() const { return !list || PlaceOnScreen(list->GetObject()).Contains(place.Center()); }

bool KeyStops::FillsScreen(const Control& control)
{
    constexpr float Nearly = 0.9f;
    const Vec2 screen = Screen::Size();
    const Vec2 seen = Intersection(PlaceOnScreen(KeyStop::Surface(control)), {0, 0, screen.x, screen.y}).Size();
    return seen.x >= Nearly * screen.x && seen.y >= Nearly * screen.y;
}

/// Returns the largest part of `place` that doesn't overlap `other`.
static Rect Beside(const Rect& place, const Rect& other)
{
    const Rect shared = Intersection(place, other);
    if (shared.width <= 0 || shared.height <= 0)
        return place;
    const Rect parts[] = {{place.x, place.y, shared.x - place.x, place.height},
                          {shared.Right(), place.y, place.Right() - shared.Right(), place.height},
                          {place.x, place.y, place.width, shared.y - place.y},
                          {place.x, shared.Top(), place.width, place.Top() - shared.Top()}};
    return *std::ranges::max_element(parts, {}, [](const Rect& part) { return part.width * part.height; });
}

/// Returns the part of the element that its list shows.
static Rect SeenPlace(const KeyStop& stop)
{
    return stop.list ? Intersection(stop.place, PlaceOnScreen(stop.list->GetObject())) : stop.place;
}

static std::vector<KeyStop> FindPressable()
{
    std::vector<KeyStop> found;
    for (const Ref<Control>& control : FindAll<Control>()) {
        const bool isMeant = dynamic_cast<IPointerClick*>(control.Get()) || dynamic_cast<Slider*>(control.Get());
        if (!isMeant || !control->IsRunning() || !Canvas::Of(control->GetObject()))
            continue;
        if (!KeyStops::FillsScreen(*control))
            found.push_back(
                {control, control->GetObject().GetInParents<ScrollView>(), PlaceOnScreen(KeyStop::Surface(*control))});
    }
    return found;
}

static bool MayBeMarked(const Control& control)
{
    const Ref<Object> outer = control.GetObject().Parent();
    return control.IsInteractable() && !control.GetObject().GetInParents<NoKeyStop>() &&
           !(outer && outer->GetInParents<KeySteps>());
}

/// Returns true if a finger could press the element, if necessary after scrolling its list.
static bool CanBeReached(const KeyStop& stop)
{
    if (stop.place.width < 1 || stop.place.height < 1)
        return false;
    if (!stop.IsInView())
        return !Interface::Get().IsCovered(*stop.list);
    const std::vector<Ref<Graphic>> hits = UiHits(stop.place.Center());
    return !hits.empty() && hits.front()->GetObject().GetInParents<Control>() == stop.control;
}

KeyStops::KeyStops()
{
    const std::vector<KeyStop> all = FindPressable();
    for (KeyStop stop : all) {
        if (!MayBeMarked(*stop.control))
            continue;
        const bool isInView = stop.IsInView();
        if (isInView)
            stop.place = SeenPlace(stop);
        for (const KeyStop& other : all) {
            const bool isBeside = isInView || other.list == stop.list;
            const Rect place = other.list == stop.list ? other.place : SeenPlace(other);
            if (isBeside && Beside(stop.place, place) != stop.place && other.control != stop.control &&
                Interface::LiesBefore(*other.control, *stop.control))
                stop.place = Beside(stop.place, place);
        }
        if (CanBeReached(stop))
            stops.push_back(stop);
    }
}

const KeyStop* KeyStops::Find(const Ref<Control>& control) const
{
    const auto found = std::ranges::find(stops, control, &KeyStop::control);
    return control && found != stops.end() ? &*found : nullptr;
}

// Choosing an element

const KeyStop* KeyStops::MainOfRow(const KeyStop* stop) const
{
    const Ref<CellView> row = stop ? KeyStop::RowOf(*stop->control) : Ref<CellView>();
    const KeyStop* main = row ? Find(RowStop::In(row->GetObject())) : nullptr;
    return main ? main : stop;
}

/// Returns true if `place` comes before `other` when they are read row by row. Elements of the same row may differ in
/// height.
static bool IsReadBefore(const Rect& place, const Rect& other)
{
    const bool isBeside = std::abs(place.Center().y - other.Center().y) < (place.height + other.height) / 4;
    return isBeside ? place.x < other.x : place.Top() > other.Top();
}

const KeyStop* KeyStops::First() const
{
    const Ref<ReturnKey> way = FindFirst<ReturnKey>();
    const Ref<Button> bright = way ? way->BrightButton() : Ref<Button>();
    const KeyStop* found = nullptr;
    std::tuple<bool, bool, bool, bool, bool> best;
    for (const KeyStop& stop : stops) {
        const bool isListed = stop.list && stop.list->vertical, isRow(KeyStop::RowOf(*stop.control));
        const bool isBright = bright && &stop.control->GetObject() == &bright->GetObject();
        // A button with a price is only chosen if there is no other.
        const bool isFree = isBright || isRow || !(way && way->HasPrice(*stop.control));
        // A button that goes back is only chosen if there is no other.
        const bool leadsOn = isBright || isRow || !stop.control->Get<StepBack>();
        const std::tuple rank(leadsOn, isFree, isListed && isRow, isListed, isBright);
        const bool isBetter = !found || rank > best || (rank == best && IsReadBefore(stop.place, found->place));
        if (!stop.IsInView() || !isBetter)
            continue;
        found = &stop;
        best = rank;
    }
    return MainOfRow(found);
}

namespace {

/// The distance from one rectangle to another, along an arrow and across it, in pixels.
struct Way {
    float gap, end; ///< to the near and to the far edge of the other rectangle
    float along, aside;
    bool leadsOn, overlaps, isAskew; ///< `overlaps` means along the arrow

    Way(const Rect& from, const Rect& to, const Arrow& arrow)
    {
        const auto on = [](int axis, Vec2 point) { return axis == 0 ? point.x : point.y; };
        const Vec2 way = to.Center() - from.Center();
        const float step = on(arrow.axis, way) * arrow.sign;
        const float half = on(arrow.axis, from.Size()) / 2, itsHalf = on(arrow.axis, to.Size()) / 2;
        const int across = 1 - arrow.axis;
        along = step;
        aside = std::abs(on(across, way));
        gap = std::max(0.0f, step - half - itsHalf);
        end = step + itsHalf - half;
        overlaps = step < half + itsHalf;
        leadsOn = end > 1 && step - itsHalf + half > 1;
        isAskew = aside >= on(across, from.Size() + to.Size()) / 2;
    }
    float Length() const
    {
        constexpr float AlongCounts = 8; // a distance along the arrow counts so many times as much as one across it
        return AlongCounts * gap + aside;
    }
};

} // namespace

/// Returns the largest part of the screen that contains the control and lies entirely to the left or right of `place`.
/// Returns the control itself if there is no larger one.
static const Object& ColumnBeside(const Rect& place, const Control& control)
{
    const Object* column = &control.GetObject();
    while (const Object* larger = column->Parent().Get()) {
        const Rect its = PlaceOnScreen(*larger);
        if (its.x < place.Right() && place.x < its.Right())
            break;
        column = larger;
    }
    return *column;
}

/// Returns true if the elements belong to columns that lie side by side, such as the halves of a wide screen. Single
/// elements beside each other aren't columns.
static bool AreInDifferentColumns(const KeyStop& stop, const KeyStop& other)
{
    const Object& otherColumn = ColumnBeside(stop.place, *other.control);
    const Rect otherPlace = PlaceOnScreen(otherColumn);
    const Object& column = ColumnBeside(otherPlace, *stop.control);
    const Rect place = PlaceOnScreen(column);
    const bool areColumns = &column != &stop.control->GetObject() && &otherColumn != &other.control->GetObject();
    return areColumns && place.y < otherPlace.Top() && otherPlace.y < place.Top();
}

/// Prefers elements that lie straight ahead. Left and Right only choose one further to the side if there is none
/// straight ahead. Up and Down also choose it if it ends before the nearest one straight ahead begins, so that all rows
/// can be reached. They only leave their column if nothing follows in it.
const KeyStop* KeyStops::Next(const KeyStop& from, const Arrow& arrow) const
{
    const KeyStop *straight = nullptr, *askew = nullptr, *elsewhere = nullptr;
    const Ref<CellView> fromRow = KeyStop::RowOf(*from.control);
    const auto wayTo = [&](const KeyStop* stop) { return Way(from.place, stop->place, arrow); };
    const auto isNearer = [&](const KeyStop& stop, const KeyStop& other) {
        constexpr float SameLength = 1; // in pixels; without it, rounding errors would decide
        const float longer = wayTo(&stop).Length() - wayTo(&other).Length();
        return std::abs(longer) < SameLength ? IsReadBefore(stop.place, other.place) : longer < 0;
    };
    for (const KeyStop& stop : stops) {
        const Way way = wayTo(&stop);
        // The positions of elements in different lists can only be compared while both are visible.
        if (!way.leadsOn || (stop.list != from.list && !(stop.IsInView() && from.IsInView())))
            continue;
        if (way.isAskew && arrow.axis == 0 && (way.aside > way.along || way.overlaps))
            continue;
        if (way.isAskew && way.overlaps && fromRow && KeyStop::RowOf(*stop.control) == fromRow)
            continue; // the element lies beside `from` in the same row
        const bool isElsewhere = way.isAskew && arrow.axis == 1 && AreInDifferentColumns(from, stop);
        const KeyStop*& nearest = isElsewhere ? elsewhere : way.isAskew ? askew : straight;
        if (!nearest || isNearer(stop, *nearest))
            nearest = &stop;
    }
    const bool isAskewNearer = askew && (!straight || (arrow.axis == 1 && wayTo(askew).end <= wayTo(straight).gap));
    const KeyStop* found = isAskewNearer ? askew : straight ? straight : elsewhere;
    const bool isOtherRow =
        found && arrow.axis == 1 && KeyStop::RowOf(*found->control) != KeyStop::RowOf(*from.control);
    return isOtherRow ? MainOfRow(found) : found;
}

} // namespace engine
