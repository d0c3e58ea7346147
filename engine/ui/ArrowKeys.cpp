#include "engine/ui/ArrowKeys.h"

#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Interface.h"
#include "engine/ui/ReturnKey.h"
#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <limits>

namespace engine {

DESCRIBE(KeyStop) {}
DESCRIBE(ArrowKeys) { FIELDS(frame) }

namespace {

struct Arrow {
    int key, axis;
    float sign;
};
constexpr Arrow Arrows[] = {{Key::Left, 0, -1}, {Key::Right, 0, 1}, {Key::Down, 1, -1}, {Key::Up, 1, 1}};

float On(int axis, Vec2 point) { return axis == 0 ? point.x : point.y; }

Rect PlaceOnScreen(const Component& element)
{
    const Rect rect = element.GetTransform().LocalRect();
    const Vec2 low = Canvas::ScreenPoint(element.GetObject(), {rect.x, rect.y});
    const Vec2 size = Canvas::ScreenPoint(element.GetObject(), {rect.Right(), rect.Top()}) - low;
    return {low.x, low.y, size.x, size.y};
}

/// Those of the foremost window or screen, also where their lists have to be moved for them.
std::vector<Ref<KeyStop>> StopsInReach()
{
    std::vector<Ref<KeyStop>> stops = FindAll<KeyStop>();
    std::erase_if(stops, [](const Ref<KeyStop>& stop) {
        const Ref<Button> button = stop->Get<Button>();
        return !button || !button->IsInteractable() || Interface::Get().IsCovered(*stop);
    });
    return stops;
}

bool IsInView(const KeyStop& stop)
{
    const Ref<ScrollView> view = stop.GetObject().GetInParents<ScrollView>();
    return !view || PlaceOnScreen(*view).Contains(PlaceOnScreen(stop).Center());
}

Ref<KeyStop> UppermostInView(const std::vector<Ref<KeyStop>>& stops)
{
    Ref<KeyStop> found;
    Vec2 best;
    for (const Ref<KeyStop>& stop : stops) {
        const Rect place = PlaceOnScreen(*stop);
        const Vec2 corner{place.x, place.Top()};
        if (!IsInView(*stop) || (found && (corner.y < best.y || (corner.y == best.y && corner.x > best.x))))
            continue;
        found = stop;
        best = corner;
    }
    return found;
}

/// The nearest one beside it, or in the next row: not one that lies askew.
Ref<KeyStop> NextOne(const std::vector<Ref<KeyStop>>& stops, const KeyStop& from, const Arrow& arrow)
{
    constexpr float AlongCounts = 8; // as often as what it lies to the side
    const int across = 1 - arrow.axis;
    const Rect start = PlaceOnScreen(from);
    Ref<KeyStop> found;
    float least = std::numeric_limits<float>::max();
    for (const Ref<KeyStop>& stop : stops) {
        const Rect place = PlaceOnScreen(*stop);
        const Vec2 way = place.Center() - start.Center(), room = (place.Size() + start.Size()) / 2;
        const float along = On(arrow.axis, way) * arrow.sign, aside = std::abs(On(across, way));
        const float far = AlongCounts * (along - On(arrow.axis, room)) + aside;
        if (along <= 1 || aside >= On(across, room) || far >= least)
            continue;
        found = stop;
        least = far;
    }
    return found;
}

/// Moves the list so far that the rows around it can be seen, too: only those exist.
void BringIntoView(const KeyStop& stop)
{
    constexpr float Around = 300;
    const Ref<ScrollView> view = stop.GetObject().GetInParents<ScrollView>();
    if (!view)
        return;
    const Rect window = view->GetTransform().LocalRect(), rect = stop.GetTransform().LocalRect();
    const auto inView = [&](Vec2 point) {
        const Vec3 local = view->GetTransform().PointToLocal(stop.GetTransform().PointToWorld({point.x, point.y, 0}));
        return Vec2{local.x, local.y};
    };
    const Vec2 low = inView({rect.x, rect.y}) - Vec2{window.x, window.y},
               high = Vec2{window.Right(), window.Top()} - inView({rect.Right(), rect.Top()});
    const Vec2 room = (window.Size() - rect.Size()) / 2;
    const auto missing = [&](float before, float behind, float most) {
        const float margin = std::clamp(most, 0.0f, Around);
        return before < margin ? before - margin : behind < margin ? margin - behind : 0;
    };
    const Vec2 hidden = view->Hidden(), offset = view->Offset();
    view->Stop();
    view->SetOffset({std::clamp(offset.x + missing(low.x, high.x, room.x), 0.0f, hidden.x),
                     std::clamp(offset.y + missing(high.y, low.y, room.y), 0.0f, hidden.y)});
}

} // namespace

void KeyStop::OnDisabled()
{
    if (ArrowKeys::marked == this)
        ArrowKeys::Unmark();
}

void ArrowKeys::Unmark()
{
    marked = {};
    if (shownFrame)
        Destroy(shownFrame);
}

void ArrowKeys::Mark(const Ref<KeyStop>& stop)
{
    Unmark();
    marked = stop;
    shownFrame = Instantiate(frame, Ref<Object>(&stop->GetObject()));
    BringIntoView(*stop);
}

static bool IsTypedInto() { return ReturnKey::isTypedElsewhere || InputField::TakesKeys(); }

bool ArrowKeys::IsStruck(int key, const Component& forWhom)
{
    return Input::Get().WasStruck(key) && !IsTypedInto() && !Interface::Get().IsCovered(forWhom);
}

void ArrowKeys::OnFrame()
{
    const Input& input = Input::Get();
    if (std::ranges::any_of(input.Touches(), [](const Touch& touch) { return touch.phase == TouchPhase::Began; }))
        Unmark();
    const auto arrow = std::ranges::find_if(Arrows, [&](const Arrow& each) { return input.WasStruck(each.key); });
    if (arrow == std::end(Arrows) || IsTypedInto())
        return;
    const std::vector<Ref<KeyStop>> stops = StopsInReach();
    const bool isThere = marked && std::ranges::find(stops, marked) != stops.end();
    if (const Ref<KeyStop> next =
            isThere && IsInView(*marked) ? NextOne(stops, *marked, *arrow) : UppermostInView(stops))
        Mark(next);
}

} // namespace engine
