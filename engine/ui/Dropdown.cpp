/*
 * Keeps an index into the options and builds the open list anew each time. Open puts a curtain on
 * the canvas and copies the template row for each option, and Close destroys the curtain and the
 * copies. The curtain's existence is the open state. A click on a row closes the list and then
 * goes through SetValue, which calls `changed` only if the limited index differs.
 */
#include "engine/ui/Dropdown.h"

#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/StepBack.h"
#include "engine/ui/TouchArea.h"

namespace engine {

DESCRIBE(DropdownOption) { FIELDS(text, picture) }

DESCRIBE(Dropdown)
{
    BASES(Control, IPointerClick)
    FIELDS(options, value, choice, list, item, changed)
    CALLABLE(SetValue, Open, Close)
}

namespace {

constexpr int CurtainOrder = 30000; // in front of all screens and dialogs

/// Shows the text of an option in the element's label, and its picture in the first image below the element.
void ShowOption(Object& element, const DropdownOption& option)
{
    if (Ref<TextElement> label = element.GetInChildren<TextElement>(true))
        label->SetText(option.text);
    // The element's own image is its background.
    for (Ref<Image> image : element.AllInChildren<Image>(true))
        if (&image->GetObject() != &element) {
            image->sprite = option.picture;
            // An enabled image without a sprite may draw a plain rectangle, so it is switched off.
            image->SetEnabled(option.picture != nullptr);
            break;
        }
}

void LiftTo(Object& object, int order)
{
    Ref<Canvas> canvas = object.GetOrAdd<Canvas>();
    canvas->overrideSorting = true;
    canvas->sortingOrder = order;
}

} // namespace

void Dropdown::OnCreated()
{
    if (item)
        item->GetObject().SetActive(false);
    if (list)
        list->SetActive(false);
    // Assigned directly, so that `changed` isn't called during creation.
    value = Allowed(value);
    ShowValue();
}

// The lower limit is applied last, so that an empty list gives 0: min(index, -1), then max with 0.
// With three options, 5 becomes 2.
int Dropdown::Allowed(int index) const { return std::max(0, std::min(index, int(options.size()) - 1)); }

void Dropdown::SetOptions(std::vector<DropdownOption> newOptions)
{
    Close();
    options = std::move(newOptions);
    SetValue(value);
    // SetValue returns early if the index stays the same, but the option at that index may be new.
    ShowValue();
}

void Dropdown::SetValue(int index)
{
    const int old = std::exchange(value, Allowed(index));
    if (value == old)
        return;
    ShowValue();
    changed(value);
}

void Dropdown::ShowValue()
{
    if (choice)
        ShowOption(*choice, options.empty() ? DropdownOption{} : options[size_t(value)]);
}

void Dropdown::OnPointerClick(const PointerEvent&)
{
    if (IsInteractable())
        IsOpen() ? Close() : Open();
}

void Dropdown::Open()
{
    Ref<Canvas> canvas = Canvas::Of(GetObject());
    if (IsOpen() || !list || !item || !canvas)
        return;
    curtain = CreateObject("Curtain", &canvas->GetObject());
    curtain->transform.SetShape({{0, 0}, {1, 1}, {0.5f, 0.5f}, {}, {}});
    curtain->Add<TouchArea>();
    LiftTo(*curtain, CurtainOrder);
    curtain->Add<Button>()->click.Add(this, [this] { Close(); });
    curtain->Add<StepBack>();

    for (int i = 0; i < int(options.size()); ++i) {
        Ref<Button> row = Instantiate(item, item->GetObject().Parent());
        ShowOption(row->GetObject(), options[size_t(i)]);
        row->GetObject().SetActive(true);
        // Closing first lets the handlers of `changed` find the dropdown closed.
        row->click.Add(this, [this, i] {
            Close();
            SetValue(i);
        });
        items.push_back(&row->GetObject());
    }
    // One above the curtain, so that the rows get their presses before it.
    LiftTo(*list, CurtainOrder + 1);
    list->SetActive(true);
}

void Dropdown::Close()
{
    if (!IsOpen())
        return;
    Destroy(curtain);
    curtain.Reset();
    for (const Ref<Object>& row : items)
        Destroy(row);
    items.clear();
    list->SetActive(false);
}

} // namespace engine
