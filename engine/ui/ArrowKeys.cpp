#include "engine/ui/ArrowKeys.h"

#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Interface.h"
#include "engine/ui/KeyStops.h"
#include "engine/ui/List.h"
#include "engine/ui/ReturnKey.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"

#include <algorithm>

namespace engine {

DESCRIBE(ArrowKeys)
{
    FIELDS(frame)
    ORDER(10) // after components that call TakeOver
}

// Marking an element

static int RowOf(const Control& control)
{
    const Ref<CellView> row = KeyStop::RowOf(control);
    return row ? row->dataIndex : -1;
}

bool ArrowKeys::Place::IsThere() const { return control && control->IsRunning() && RowOf(*control) == row; }

/// Scrolls the list until the rows around the element are visible too, because only visible rows exist.
static void BringIntoView(const Control& control)
{
    constexpr float Around = 300;
    const Ref<ScrollView> view = control.GetObject().GetInParents<ScrollView>();
    if (!view)
        return;
    const Rect window = view->GetTransform().LocalRect(), rect = control.GetTransform().LocalRect();
    const auto inView = [&](Vec2 point) {
        const Vec3 local =
            view->GetTransform().PointToLocal(control.GetTransform().PointToWorld({point.x, point.y, 0}));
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

void ArrowKeys::Unmark()
{
    marked = {};
    if (shownFrame)
        Destroy(shownFrame);
}

void ArrowKeys::Mark(const Ref<Control>& control)
{
    Unmark();
    isInUse = true;
    marked = {control, RowOf(*control)};
    shownFrame = Instantiate(frame, Ref<Object>(&KeyStop::Surface(*control)));
    BringIntoView(*control);
    if (const Ref<ScrollView> list = control->GetObject().GetInParents<ScrollView>()) {
        Trace trace = TraceOf(*control, *list);
        std::erase_if(inLists, [&trace](const Trace& each) { return each.list == trace.list; });
        inLists.push_back(std::move(trace));
    }
}

void ArrowKeys::GoTo(const Ref<Control>& control)
{
    if (const Ref<ArrowKeys> keys = FindFirst<ArrowKeys>(); keys && control)
        keys->Mark(control);
}

// Marking the same element again

ArrowKeys::Trace ArrowKeys::TraceOf(const Control& control, const ScrollView& list)
{
    const Ref<CellView> row = KeyStop::RowOf(control);
    const Ref<Object> top = &(row ? row->GetObject() : list.GetObject());
    Trace trace{list.GetObject().Path(), RowOf(control), {}};
    for (Ref<Object> object = &control.GetObject(); object != top; object = object->Parent())
        trace.way.insert(trace.way.begin(), object->SiblingIndex());
    return trace;
}

Ref<Control> ArrowKeys::FindAgain(const Trace& trace)
{
    for (const Ref<ScrollView>& view : FindAll<ScrollView>()) {
        if (view->GetObject().Path() != trace.list || Interface::Get().IsCovered(*view))
            continue;
        Ref<Object> object = &view->GetObject();
        if (const Ref<List> list = view->Get<List>(); list && trace.row >= 0) {
            if (trace.row < list->Count() && !list->ViewOf(trace.row))
                list->JumpTo(trace.row, 0.5f, 0.5f);
            const Ref<CellView> row = list->ViewOf(trace.row);
            if (!row)
                return {};
            object = &row->GetObject();
        }
        const Object& row = *object;
        for (const size_t index : trace.way)
            object = object && index < object->ChildCount() ? object->Child(index) : Ref<Object>();
        const Ref<Control> control = object ? object->Get<Control>() : Ref<Control>();
        // The control may be disabled by now, for example because its price was paid.
        return control && control->IsInteractable() ? control : RowStop::In(row);
    }
    return {};
}

void ArrowKeys::GoBack()
{
    std::erase_if(behind, [](const Place& place) { return !place.IsThere(); });
    if (!behind.empty()) {
        const Ref<Control> last = behind.back().control;
        if (Interface::Get().IsCovered(*last))
            return;
        behind.pop_back();
        return Mark(last);
    }
    for (size_t i = inLists.size(); i-- > 0;)
        if (const Ref<Control> control = FindAgain(inLists[i]))
            return Mark(control);
}

// Keys

static bool IsTypedInto(const Arrow& arrow)
{
    const Ref<InputField> field = InputField::InUse();
    const bool leadsOut = field && !field->multiLine && arrow.axis == 1 && Input::Get().Composing().empty();
    return ReturnKey::isTypedElsewhere || (!leadsOut && InputField::TakesKeys());
}

/// Returns true if the marked element has a value that this arrow changes.
static bool HasValueAlong(const Control& control, const Arrow& arrow)
{
    const Slider* slider = dynamic_cast<const Slider*>(&control);
    return slider ? arrow.axis == (slider->vertical ? 1 : 0) : arrow.axis == 0 && control.Get<KeySteps>();
}

static void ChangeValue(Control& control, const Arrow& arrow)
{
    if (Slider* slider = dynamic_cast<Slider*>(&control))
        slider->SetValue(slider->Value() + arrow.sign * slider->KeyStep());
    else if (const Ref<KeySteps> steps = control.Get<KeySteps>())
        if (const Ref<Button> button = arrow.sign < 0 ? steps->less : steps->more)
            Interface::Click(&button->GetObject());
}

bool ArrowKeys::TakeOver(int key, const Component& forWhom)
{
    const Arrow* arrow = Arrow::Struck();
    if (!arrow || arrow->key != key || IsTypedInto(*arrow) || Interface::Get().IsCovered(forWhom))
        return false;
    const KeyStops stops;
    const KeyStop* from = stops.Find(marked.control);
    if (from && (HasValueAlong(*from->control, *arrow) || stops.Next(*from, *arrow)))
        return false;
    Input::Get().HideKeyPress(key);
    return true;
}

void ArrowKeys::Follow(const Arrow& arrow)
{
    const Ref<InputField> field = InputField::InUse();
    const KeyStops stops;
    const KeyStop* from = stops.Find(field ? Ref<Control>(field) : marked.control);
    if (field)
        field->EndTyping();
    if (from && HasValueAlong(*from->control, arrow))
        return ChangeValue(*from->control, arrow);
    const KeyStop* next = from && from->IsInView() ? stops.Next(*from, arrow) : stops.First();
    if (next)
        MarkInFront(stops, *next);
}

/// Marks an element. If the marked element is behind a dialog, it is marked again after the dialog has closed.
void ArrowKeys::MarkInFront(const KeyStops& stops, const KeyStop& next)
{
    if (!stops.Find(marked.control) && marked.IsThere())
        behind.push_back(marked);
    Mark(next.control);
}

/// Marks the bright button, unless an element in front is already marked or the first arrow key marks another one.
/// Returns false if there is no bright button yet.
bool ArrowKeys::MarkBrightButton()
{
    const Ref<ReturnKey> way = FindFirst<ReturnKey>();
    const Ref<Control> bright = way ? way->BrightButton() : Ref<Button>();
    if (!bright)
        return false;
    const KeyStops stops;
    const KeyStop* first = stops.Find(marked.control) ? nullptr : stops.First();
    if (first && first->control == bright)
        MarkInFront(stops, *first);
    return true;
}

/// Marks the bright button of a dialog that was opened with a key. If the first arrow key only showed the frame there,
/// players who count their key presses would reach the wrong button. Some dialogs only enable the button after a while.
void ArrowKeys::EnterDialog()
{
    const Ref<Graphic> cover = Interface::Get().Cover();
    const bool isClosing = cover && !cover->IsRunning();
    if (cover != entered && !isClosing && (!cover || !isByKey || InputField::InUse() || MarkBrightButton()))
        entered = cover;
}

void ArrowKeys::OnFrame()
{
    const Input& input = Input::Get();
    const auto isFinger = [](const Touch& touch) { return touch.phase == TouchPhase::Began && !touch.key; };
    if (std::ranges::any_of(input.Touches(), isFinger) || input.WheelSteps() != 0) {
        isInUse = isByKey = false;
        behind.clear();
        Unmark();
    } else if (input.SomethingWentDown()) {
        isByKey = true;
    }
    if (!marked.IsThere()) {
        if (marked.control)
            entered.Reset(); // the dialog shows something else now, perhaps with another bright button
        Unmark();
    }
    if (!marked.control && isInUse)
        GoBack();
    EnterDialog();
    const Arrow* arrow = Arrow::Struck();
    if (!arrow || IsTypedInto(*arrow) || input.IsFinger(arrow->key))
        return;
    Follow(*arrow);
}

} // namespace engine
