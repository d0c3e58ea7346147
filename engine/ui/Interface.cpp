#include "engine/ui/Interface.h"

#include "engine/object/Describe.h"
#include "engine/object/Running.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Control.h"
#include "engine/ui/DoubleClick.h"
#include "engine/ui/Layout.h"
#include "engine/ui/SizeWatch.h"
#include "engine/view/Screen.h"

namespace engine {

namespace {

/// The distance that a finger may move during a tap, as a fraction of the screen's shorter side.
constexpr float DragThreshold = 0.015f;

template<class Handler> Handler* FindIn(const Object& object)
{
    for (Component* component : object.Components())
        if (auto* handler = dynamic_cast<Handler*>(component); handler && component->IsAlive())
            return handler;
    return nullptr;
}

/// Returns the first object with such a component, from the given one upwards. The component may be disabled: a
/// disabled control still keeps its touches from the elements that contain it.
template<class Handler> Ref<Object> FindHandler(Ref<Object> object)
{
    for (; object; object = object->Parent())
        if (FindIn<Handler>(*object))
            return object;
    return {};
}

/// Calls a method of all components of the element that implement the interface and are enabled. Any of them may remove
/// itself or the element.
template<class Handler>
void Tell(const Ref<Object>& object, void (Handler::*method)(const PointerEvent&), const PointerEvent& event)
{
    for (size_t i = 0; object && i < object->Components().size(); ++i) {
        Component* component = object->Components()[i];
        if (auto* handler = dynamic_cast<Handler*>(component);
            handler && component->IsAlive() && component->IsEnabled())
            Guard(*component, "pointer event", [&] { (handler->*method)(event); });
    }
}

} // namespace

void Interface::ContentChanged(Object& object, Transform::Change change)
{
    if (!object.IsInScene())
        return; // objects that are still being built are arranged when they enter the scene
    Layout::Mark(object);
    if (change == Transform::Change::Tree)
        Canvas::ForgetElements(object);
}

Interface& Interface::Get()
{
    static Interface interface;
    return interface;
}

Interface::Interface()
{
    Transform::resolveLayout = &Layout::Resolve;
    Transform::contentChanged = &ContentChanged;
    World::Get().On(Phase::Interface, [this] { HandleInput(); });
    World::Get().On(Phase::Layout, [this] { PrepareDrawing(); });
    // A screen that ends with its scene doesn't count as a dialog that closes.
    World::Get().On(Phase::SceneEnd, [this] { cover.Reset(); });
}

void Interface::PrepareDrawing()
{
    Canvas::LayoutNow();
    SizeWatch::TellAll();
    ForEachRunning<Control>([](Control& control) { control.ShowState(); });
    WatchCover(); // before MarkShown, so that elements still know whether the last frame showed them
    ForEachRunning<Canvas>([](Canvas& canvas) { canvas.MarkShown(); });
}

void Interface::FindHits(Vec2 point, std::vector<Graphic*>& found)
{
    static std::vector<Canvas*> canvases;
    canvases.clear();
    ForEachRunning<Canvas>([](Canvas& canvas) { canvases.push_back(&canvas); });
    std::sort(canvases.begin(), canvases.end(), [](const Canvas* a, const Canvas* b) { return a->LiesBefore(*b); });
    found.clear();
    for (Canvas* canvas : canvases)
        canvas->FindHits(point, found);
}

Graphic* Interface::Topmost(Vec2 point)
{
    FindHits(point, hits);
    return hits.empty() ? nullptr : hits.front();
}

bool Interface::HasPointer(int finger)
{
    const Touch* touch = Input::Get().Find(finger);
    if (!touch)
        return false;
    const bool isLate = touch->phase == TouchPhase::Began ? HasDialogJustClosed() : fingers[size_t(finger)].isLate;
    return isLate || fingers[size_t(finger)].overFrame == Time::FrameCount() || Topmost(touch->position);
}

// Dialogs

bool Interface::LiesBefore(const Component& element, const Component& other)
{
    const Ref<Canvas> mine = Canvas::Of(element.GetObject()), its = Canvas::Of(other.GetObject());
    if (mine && its && mine != its)
        return mine->LiesBefore(*its);
    return element.TreeOrder() > other.TreeOrder();
}

/// Returns the foremost element that takes presses in the middle of the screen and near all four corners. A long list
/// isn't a cover, because it leaves room for a title.
Graphic* Interface::FindCover()
{
    const Vec2 screen = Screen::Size();
    const auto coversAll = [screen](const Graphic* graphic) {
        return std::ranges::all_of(
            std::array{Vec2{0.02f, 0.02f}, Vec2{0.98f, 0.02f}, Vec2{0.02f, 0.98f}, Vec2{0.98f, 0.98f}}, [&](Vec2 part) {
                const Vec2 point{part.x * screen.x, part.y * screen.y};
                return graphic->Contains(Canvas::ToLocal(graphic->GetObject(), point));
            });
    };
    FindHits(screen / 2, hits);
    const auto found = std::ranges::find_if(hits, coversAll);
    return found == hits.end() ? nullptr : *found;
}

void Interface::WatchCover()
{
    const bool isThere = cover && cover->IsRunning() && cover->touchable;
    // A cover that was more than half transparent doesn't count, because the player already saw what is behind it.
    if (cover.Readable() && !isThere && cover->Alpha() > 0.5f)
        uncovered = Time::RealNow();
    Graphic* found = FindCover();
    if (found && !found->WasShown())
        covered = Time::RealNow();
    cover = found;
}

bool Interface::HasDialogJustClosed() const { return Time::RealNow() < uncovered + DoubleClick::Seconds; }

bool Interface::IsCovered(const Component& element)
{
    const Graphic* covering = FindCover();
    return covering && !covering->GetObject().IsBelow(element.GetObject()) && LiesBefore(*covering, element);
}

bool Interface::HasNewCover()
{
    const Graphic* covering = FindCover();
    return covering && (!covering->WasShown() || Time::RealNow() < covered + DoubleClick::Seconds);
}

bool Interface::TakesClick(Vec2 point)
{
    const Graphic* touched = Topmost(point);
    const Ref<Object> taker = touched ? FindHandler<IPointerClick>(&touched->GetObject()) : Ref<Object>();
    return !HasDialogJustClosed() && !(taker && IsTooNew(*taker, point));
}

/// Returns true if the player can't have meant this element: a dialog has just opened, or this is a second click that
/// would hit something new.
bool Interface::IsTooNew(const Object& taker, Vec2 point) const
{
    return Time::RealNow() < covered + DoubleClick::Seconds || DoubleClick::Get().IsMisplacedSecondClick(taker, point);
}

void Interface::Click(const Ref<Object>& element) { Tell(element, &IPointerClick::OnPointerClick, {}); }

// Fingers

void Interface::HandleInput()
{
    Canvas::LayoutNow();
    const std::vector<Touch>& touches = Input::Get().Touches();
    // Check first what lies under each finger, then handle the touches: a tap that closes a dialog must not reach what
    // lies behind it.
    for (const Touch& touch : touches) {
        Finger& finger = fingers[size_t(touch.finger)];
        if (touch.phase == TouchPhase::Began)
            finger = {.isLate = HasDialogJustClosed()};
        if (Topmost(touch.position))
            finger.overFrame = Time::FrameCount();
    }
    for (size_t i = 0; i < touches.size(); ++i)
        Handle(touches[i], fingers[size_t(touches[i].finger)]);
    Scroll();
}

void Interface::Handle(const Touch& touch, Finger& finger)
{
    PointerEvent event{touch.finger, touch.position};
    if (touch.phase == TouchPhase::Began)
        finger.pressed = finger.last = touch.position;
    event.pressed = finger.pressed;
    event.moved = touch.position - finger.last;
    event.target = finger.target;
    finger.last = touch.position;

    switch (touch.phase) {
    case TouchPhase::Began:
        return Press(finger, event);
    case TouchPhase::Moved:
    case TouchPhase::Stationary:
        return Drag(finger, event);
    case TouchPhase::Ended:
        Drag(finger, event);
        return Release(finger, event, false);
    case TouchPhase::Cancelled:
        return Release(finger, event, true);
    }
}

void Interface::Press(Finger& finger, const PointerEvent& event)
{
    Graphic* touched = Topmost(event.position);
    // The player can't have meant an element that wasn't visible yet, or that a dialog covered until now.
    if (!touched || !touched->WasShown() || finger.isLate)
        return;
    PointerEvent press = event;
    press.target = finger.target = &touched->GetObject();
    finger.click = FindHandler<IPointerClick>(finger.target);
    if (finger.click && IsTooNew(*finger.click, event.position)) {
        finger.click.Reset();
        return; // the element may still be dragged
    }
    finger.press = FindHandler<IPointerDown>(finger.target);
    if (!finger.press)
        finger.press = finger.click;
    Tell(finger.press, &IPointerDown::OnPointerDown, press);
}

void Interface::Drag(Finger& finger, const PointerEvent& event)
{
    if (finger.drag) {
        if (event.moved != Vec2{})
            Tell(finger.drag, &IPointerDrag::OnDragged, event);
        return;
    }
    const Vec2 way = event.position - event.pressed, screen = Screen::Size();
    const bool isFar = way.Length() > DragThreshold * std::min(screen.x, screen.y);
    for (Ref<Object> object = FindHandler<IPointerDrag>(finger.target); object;
         object = FindHandler<IPointerDrag>(object->Parent())) {
        const IPointerDrag* taker = FindIn<IPointerDrag>(*object);
        if (!(isFar || taker->DragsAtOnce()) || !taker->TakesDrag(way))
            continue;
        finger.drag = object;
        if (finger.press != object) {
            Tell(finger.press, &IPointerUp::OnPointerUp, event);
            finger.press.Reset();
            finger.click.Reset();
        }
        Tell(object, &IPointerDrag::OnDragStarted, event);
        Tell(finger.drag, &IPointerDrag::OnDragged, event);
        return;
    }
}

void Interface::Release(Finger& finger, const PointerEvent& event, bool cancelled)
{
    Ref<Object> click = std::exchange(finger.click, {});
    Graphic* touched = cancelled || !click ? nullptr : Topmost(event.position);
    bool isTap = touched && FindHandler<IPointerClick>(&touched->GetObject()) == click;
    Tell(std::exchange(finger.drag, {}), &IPointerDrag::OnDragEnded, event);
    Tell(std::exchange(finger.press, {}), &IPointerUp::OnPointerUp, event);
    if (!isTap || !click || !click->IsActiveInTree())
        return;
    DoubleClick::Get().First(click, event.position);
    Tell(click, &IPointerClick::OnPointerClick, event);
}

void Interface::Scroll()
{
    Input& input = Input::Get();
    if (input.WheelSteps() == 0)
        return;
    PointerEvent event{.position = input.MousePosition(), .wheel = input.WheelSteps()};
    if (Graphic* touched = Topmost(event.position)) {
        event.target = &touched->GetObject();
        Tell(FindHandler<IPointerScroll>(event.target), &IPointerScroll::OnScrolled, event);
    }
}

bool PointerOverUi(int finger) { return Interface::Get().HasPointer(finger); }

std::vector<Ref<Graphic>> UiHits(Vec2 point)
{
    std::vector<Graphic*> found;
    Interface::Get().FindHits(point, found);
    return {found.begin(), found.end()};
}

} // namespace engine
