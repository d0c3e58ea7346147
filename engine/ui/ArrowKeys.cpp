#include "engine/ui/ArrowKeys.h"

#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Interface.h"
#include "engine/ui/List.h"
#include "engine/ui/ReturnKey.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/StepBack.h"

#include <algorithm>
#include <tuple>

namespace engine {

DESCRIBE(KeyStop) {}
DESCRIBE(ArrowKeys)
{
    FIELDS(frame)
    ORDER(10) // after whoever takes a key over
}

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
        return !stop->IsRunning() || !button || !button->IsInteractable() || Interface::Get().IsCovered(*stop);
    });
    return stops;
}

Ref<ScrollView> ListOf(const KeyStop& stop) { return stop.GetObject().GetInParents<ScrollView>(); }

bool IsInView(const KeyStop& stop)
{
    const Ref<ScrollView> view = ListOf(stop);
    return !view || PlaceOnScreen(*view).Contains(PlaceOnScreen(stop).Center());
}

/// The uppermost of a list, else where Return is anyway. Outside of rows nobody begins at a way back or a price.
Ref<KeyStop> FirstOne(const std::vector<Ref<KeyStop>>& stops)
{
    const Ref<ReturnKey> way = FindFirst<ReturnKey>();
    const Ref<Button> bright = way ? way->BrightButton() : Ref<Button>();
    Ref<KeyStop> found;
    std::tuple<bool, bool, float, float> best;
    for (const Ref<KeyStop>& stop : stops) {
        const Rect place = PlaceOnScreen(*stop);
        const Ref<Button> button = stop->Get<Button>();
        const std::tuple rank(bool(ListOf(*stop)), button == bright, place.Top(), -place.x);
        const bool isMeant = button == bright || stop->GetObject().GetInParents<CellView>() ||
                             !(stop->Get<StepBack>() || (way && way->HasPrice(*button)));
        if (!isMeant || !IsInView(*stop) || (found && rank <= best))
            continue;
        found = stop;
        best = rank;
    }
    return found;
}

/// The nearest one beside it, or in the next row. One that lies askew only where there is no other.
Ref<KeyStop> NextOne(const std::vector<Ref<KeyStop>>& stops, const KeyStop& from, const Arrow& arrow)
{
    constexpr float AlongCounts = 8; // as often as what it lies to the side
    const int across = 1 - arrow.axis;
    const Rect start = PlaceOnScreen(from);
    Ref<KeyStop> found;
    std::pair<bool, float> least;
    for (const Ref<KeyStop>& stop : stops) {
        const Rect place = PlaceOnScreen(*stop);
        const Vec2 way = place.Center() - start.Center(), room = (place.Size() + start.Size()) / 2;
        const float along = On(arrow.axis, way) * arrow.sign, aside = std::abs(On(across, way));
        const bool isAskew = aside >= On(across, room);
        const std::pair far(isAskew, AlongCounts * (along - On(arrow.axis, room)) + aside);
        if (along <= 1 || (isAskew && aside > along) || (found && far >= least))
            continue;
        if (ListOf(*stop) != ListOf(from) && !IsInView(*stop))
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
    const Ref<ScrollView> view = ListOf(stop);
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

void ArrowKeys::GoTo(const Ref<KeyStop>& stop)
{
    if (const Ref<ArrowKeys> keys = FindFirst<ArrowKeys>(); keys && stop)
        keys->Mark(stop);
}

static bool IsTypedInto() { return ReturnKey::isTypedElsewhere || InputField::TakesKeys(); }

bool ArrowKeys::TakeOver(int key, const Component& forWhom)
{
    const auto arrow = std::ranges::find(Arrows, key, &Arrow::key);
    if (!Input::Get().WasStruck(key) || IsTypedInto() || Interface::Get().IsCovered(forWhom) ||
        (marked && arrow != std::end(Arrows) && NextOne(StopsInReach(), *marked, *arrow)))
        return false;
    Input::Get().UseUp(key);
    return true;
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
    if (const Ref<KeyStop> next = isThere && IsInView(*marked) ? NextOne(stops, *marked, *arrow) : FirstOne(stops))
        Mark(next);
}

} // namespace engine
