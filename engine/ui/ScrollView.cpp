#include "engine/ui/ScrollView.h"

#include "engine/motion/Tween.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/Scrollbar.h"
#include "engine/ui/TouchArea.h"

namespace engine {

DESCRIBE(ScrollView)
{
    NEEDS_RECT()
    BASES(IPointerDrag, IPointerScroll)
    FIELDS(content, horizontal, vertical, elastic, inertia, wheelStep, horizontalBar, verticalBar, changed)
    CALLABLE(SetHorizontalPosition, SetVerticalPosition, Stop)
}

namespace {

constexpr float Rounding = 0.01f;     // in units: smaller differences don't count as a movement
constexpr float SlowestSpeed = 10;    // in units per second: slower movements stop
constexpr float ReturnSeconds = 0.1f; // after this time, content beyond its end is two thirds of the way back

/// Returns how far the content moves beyond its end if a finger pulls it by `pull`. The further it is pulled, the less
/// it follows.
float Stretch(float pull, float room)
{
    if (room <= 0)
        return 0;
    return pull * room / (room + std::abs(pull) / 0.55f);
}

} // namespace

void ScrollView::OnCreated()
{
    // Players can also drag the gaps between the rows.
    if (!Get<Graphic>())
        GetObject().Add<TouchArea>();
    GetObject().GetOrAdd<RectMask>();
    if (horizontalBar)
        horizontalBar->moved.Add(this, [this](float value) { SetHorizontalPosition(value); });
    if (verticalBar)
        verticalBar->moved.Add(this, [this](float value) { SetVerticalPosition(value); });
}

Rect ScrollView::ContentRect() const
{
    if (!content)
        return {};
    return Bounds(GetTransform().ToWorld().Inverse() * content->transform.ToWorld(), content->transform.LocalRect());
}

Vec2 ScrollView::Hidden() const
{
    Vec2 difference = ContentRect().Size() - GetTransform().Size();
    return {std::max(0.0f, difference.x), std::max(0.0f, difference.y)};
}

Vec2 ScrollView::Offset() const
{
    const Rect inner = ContentRect(), view = GetTransform().LocalRect();
    return {view.x - inner.x, inner.Top() - view.Top()};
}

void ScrollView::SetOffset(Vec2 offset)
{
    const Vec2 way = offset - Offset();
    if (!content || way.Length() < Rounding)
        return;
    Transform& transform = content->transform;
    transform.SetLocalPosition(transform.LocalPosition() + Vec3(-way.x, way.y));
    ReportMotion();
}

void ScrollView::SetPosition(Vec2 value)
{
    const Vec2 hidden = Hidden();
    Vec2 offset = Offset();
    if (hidden.x > 0)
        offset.x = value.x * hidden.x;
    if (hidden.y > 0)
        offset.y = (1 - value.y) * hidden.y;
    speed = {};
    SetOffset(offset);
}

/// Calls `changed` and updates the scrollbars, but only if the content has moved or has another size. A listener that
/// sets the same position again therefore causes no endless loop.
void ScrollView::ReportMotion()
{
    const Vec2 offset = Offset(), hidden = Hidden();
    if ((offset - reportedOffset).Length() < Rounding && (hidden - reportedHidden).Length() < Rounding)
        return;
    reportedOffset = offset;
    reportedHidden = hidden;
    position = {hidden.x > 0 ? offset.x / hidden.x : 0, hidden.y > 0 ? 1 - offset.y / hidden.y : 1};
    const Vec2 all = ContentRect().Size(), view = GetTransform().Size();
    if (horizontalBar)
        horizontalBar->Show(position.x, all.x > 0 ? view.x / all.x : 1);
    if (verticalBar)
        verticalBar->Show(position.y, all.y > 0 ? view.y / all.y : 1);
    changed(position);
}

/// Returns how far an offset lies beyond the nearer end.
Vec2 ScrollView::Overshoot(Vec2 offset) const
{
    const Vec2 hidden = Hidden();
    return {offset.x - std::clamp(offset.x, 0.0f, hidden.x), offset.y - std::clamp(offset.y, 0.0f, hidden.y)};
}

bool ScrollView::TakesDrag(Vec2 way) const
{
    if (horizontal && vertical)
        return true;
    return horizontal ? std::abs(way.x) > std::abs(way.y) : vertical && std::abs(way.y) >= std::abs(way.x);
}

void ScrollView::OnDragStarted(const PointerEvent& event)
{
    if (isDragged)
        return;
    KillTweens(this); // the finger replaces any animated scrolling
    isDragged = true;
    finger = event.finger;
    grabbedOffset = lastOffset = Offset();
    grabbedPoint = Canvas::ToLocal(GetObject(), event.position);
    speed = {};
}

void ScrollView::OnDragged(const PointerEvent& event)
{
    if (!isDragged || event.finger != finger)
        return;
    const Vec2 way = Canvas::ToLocal(GetObject(), event.position) - grabbedPoint;
    Vec2 offset = grabbedOffset + Vec2{horizontal ? -way.x : 0, vertical ? way.y : 0};
    const Vec2 beyond = Overshoot(offset), room = GetTransform().Size();
    offset -= beyond;
    if (elastic)
        offset += {Stretch(beyond.x, room.x), Stretch(beyond.y, room.y)};
    SetOffset(offset);
}

void ScrollView::OnDragEnded(const PointerEvent& event)
{
    if (event.finger == finger)
        isDragged = false;
}

void ScrollView::OnScrolled(const PointerEvent& event)
{
    KillTweens(this);
    Vec2 offset = Offset();
    (vertical ? offset.y : offset.x) -= event.wheel * wheelStep;
    speed = {};
    SetOffset(offset - Overshoot(offset));
}

void ScrollView::OnDisabled()
{
    isDragged = false;
    speed = {};
}

void ScrollView::OnLateFrame()
{
    const float seconds = Time::UnscaledDelta();
    if (isDragged && seconds > 0) {
        const Vec2 now = Offset(), latest = (now - std::exchange(lastOffset, now)) / seconds;
        speed = Lerp(speed, latest, Clamp01(seconds * 20));
    } else if (!isDragged) {
        Glide(seconds);
    }
    ReportMotion(); // the size of the content may have changed
}

void ScrollView::Glide(float seconds)
{
    const Vec2 offset = Offset(), beyond = Overshoot(offset);
    if (speed == Vec2{} && beyond == Vec2{})
        return;
    const float kept = std::pow(inertia, seconds), back = 1 - std::exp(-seconds / ReturnSeconds);
    auto step = [&](float& along, float over) {
        if (over != 0) { // beyond an end: go back without swinging
            along = 0;
            return std::abs(over) < 0.5f ? -over : -over * back;
        }
        along *= kept;
        if (std::abs(along) < SlowestSpeed)
            along = 0;
        return along * seconds;
    };
    Vec2 next = offset + Vec2{step(speed.x, beyond.x), step(speed.y, beyond.y)};
    if (!elastic)
        next -= Overshoot(next);
    SetOffset(next);
}

} // namespace engine
