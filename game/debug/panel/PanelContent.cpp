// Creates the elements of the testers' panel, from top to bottom.
#include "engine/object/World.h"
#include "engine/view/Screen.h"
#include "game/debug/panel/DebugPanel.h"
#include "game/debug/panel/PanelColors.h"

namespace rvx {

using namespace engine;

// The panel is 520 wide, which leaves a margin of 20 on both sides. Two halves with a gap of 8
// fill the width: 20 + 236 + 8 = 264, and 264 + 236 = 500 = 20 + 480.
constexpr float Left = 20, Width = 480, HalfWidth = 236, RightHalf = 264;

void DebugPanel::BuildInterface()
{
    ObjectRef overlay = CreateObject("Canvas", &GetObject());
    canvas = overlay->Add<Canvas>();
    canvas->sortingOrder = 9999;
    Ref<CanvasScaler> scaler = overlay->Add<CanvasScaler>();
    scaler->referenceResolution = {1080, 1920};
    scaler->match = 0.5f;
    BuildTab();

    // Must be set before the Build methods below, since AddLine, CreateButton, CreateDivider and
    // CreateInputField use it as the parent.
    panel = CreateObject("Panel", overlay);
    panel->transform.MakeRect();
    // The anchors span the left edge from bottom to top. The height of 0 therefore adds nothing to
    // the parent's height, while 520 is the whole width.
    panel->transform.SetShape({{0, 0}, {0, 1}, {0, 0.5f}, {}, {520, 0}});
    panel->Add<Image>()->color = PanelColors::panel;
    BuildAddresses();
    BuildSwitches();
    BuildTools();
}

void DebugPanel::BuildTab()
{
    // A child of the canvas and not of the panel, so the tab stays visible when SetOpen
    // deactivates the panel.
    toggleRect = CreateObject("Toggle", &canvas->GetObject());
    // The position is provisional. PlaceTab moves the tab once OnFrame sees a new screen size; the
    // size of 90 by 40 remains.
    PlaceTopLeft(*toggleRect, {0, 0, 90, 40});
    toggleRect->Add<Image>()->color = PanelColors::tab;
    toggleButton = toggleRect->Add<Button>();
    toggleButton->click.Add(this, [this] { Toggle(); });
    toggleLabel = CreateLabel(toggleRect, "DBG", 18, HorizontalAlign::Center, PanelColors::text);
    StretchToParent(toggleLabel->GetObject());
}

/// Places the tab in the corner, 8 units inside the safe area.
void DebugPanel::PlaceTab()
{
    constexpr float Gap = 8;
    // Recorded here so that OnFrame does not place the tab again until the size changes.
    lastScreen = Screen::Size();
    // The layout runs before the scale factor is read, so that the factor can follow the new
    // screen size.
    Canvas::LayoutNow();
    // Falls back to 1, because the position below is divided by the scale.
    const float scale = canvas->ScaleFactor() > 0 ? canvas->ScaleFactor() : 1;
    const Rect safe = Screen::SafeArea();
    // Works on a copy of the current shape, which keeps the anchors, pivot and size from
    // PlaceTopLeft. Just the position is replaced.
    RectShape shape = *toggleRect->transform.Shape();
    // Converts screen pixels to canvas units. With a screen height of 2000, a safe top of 1900 and
    // a scale of 2, the tab lies (2000 - 1900) / 2 + 8 = 58 units below the top, so y is -58.
    shape.anchoredPosition = {safe.x / scale + Gap, -((lastScreen.y - safe.Top()) / scale + Gap)};
    toggleRect->transform.SetShape(shape);
}

void DebugPanel::BuildAddresses()
{
    // The y values are offsets from the panel's top, so they fall from line to line. This line
    // covers -20 to -60, and the divider follows at -70. A new line in the middle means shifting
    // all that is below it.
    AddLine({Left, -20, Width, 40}, "DEBUG PANEL", 28, PanelColors::title);
    CreateDivider(-70);

    AddLine({Left, -90, Width, 32}, "Game Port URL", 22, PanelColors::text);
    AddLine({Left, -128, Width, 26}, "Custom URL (overrides default when set):", 17, PanelColors::hint);
    // The field ends at 20 + 372 = 392. After a gap of 8 the Clear button runs from 400 to 500,
    // the right edge of the content.
    gamePortUrlField = CreateInputField({Left, -160, 372, 52}, "http://192.168.1.20:8080/");
    gamePortUrlField->ended.Add(this, [this](const std::string& url) { OnGamePortUrlEdited(url); });
    CreateButton("Clear", {400, -160, 100, 52}, [this] { ClearGamePortUrl(); }, PanelColors::destructive);
    AddLine({Left, -222, Width, 24}, "Active URL:", 17, PanelColors::hint);
    // Stays empty until SetOpen(true) fills it through RefreshActiveGamePortUrl, which also
    // replaces the colour.
    activeGamePortUrlText = AddLine({Left, -250, Width, 44}, "", 16, PanelColors::defaultUrl);
    CreateDivider(-302);

    AddLine({Left, -322, Width, 32}, "Catalog URL", 22, PanelColors::text);
    AddLine({Left, -360, Width, 48}, "Custom catalog URL (reloads Home on close when changed):", 17, PanelColors::hint);
    catalogUrlField = CreateInputField({Left, -414, 372, 52}, "http://192.168.1.20:8080/catalog.json");
    catalogUrlField->ended.Add(this, [this](const std::string& url) { OnCatalogUrlEdited(url); });
    CreateButton("Clear", {400, -414, 100, 52}, [this] { ClearCatalogUrl(); }, PanelColors::destructive);
    AddLine({Left, -476, Width, 24}, "Active Catalog URL:", 17, PanelColors::hint);
    activeCatalogUrlText = AddLine({Left, -504, Width, 68}, "", 16, PanelColors::defaultUrl);
    // These boxes are 44 and 68 high for text of size 16. Top alignment keeps a short address
    // directly below its heading.
    for (const LabelRef& address : {activeGamePortUrlText, activeCatalogUrlText})
        address->vertical = VerticalAlign::Top;
    CreateDivider(-580);
}

void DebugPanel::BuildSwitches()
{
    AddLine({Left, -600, Width, 32}, "Auto Play", 22, PanelColors::text);
    // The order matters: RefreshAutoPlayButtons takes index 0 as OFF and index 1 as ON.
    autoPlayButtons = {CreateButton("OFF", {Left, -640, HalfWidth, 52}, [this] { SetAutoPlay(false); }),
                       CreateButton("ON", {RightHalf, -640, HalfWidth, 52}, [this] { SetAutoPlay(true); })};
    RefreshAutoPlayButtons();
    CreateDivider(-702);

    AddLine({Left, -722, Width, 32}, "Web Cache", 22, PanelColors::text);
    AddLine({Left, -762, Width, 26}, "Use cache:", 17, PanelColors::hint);
    // OFF passes true, because the setting stores whether the cache is ignored, not whether it is
    // used.
    webCacheButtons = {CreateButton("OFF", {Left, -794, HalfWidth, 52}, [this] { SetIgnoreWebCache(true); }),
                       CreateButton("ON", {RightHalf, -794, HalfWidth, 52}, [this] { SetIgnoreWebCache(false); })};
    // Sets the first highlight; SetIgnoreWebCache updates it after a click.
    RefreshWebCacheButtons();
    CreateButton("Clear Web Cache", {Left, -856, Width, 52}, [] { ClearWebCache(); }, PanelColors::destructive);
    CreateDivider(-918);
    // Takes the same way as the tab, including the check for a changed catalogue address.
    CreateButton("Close", {Left, -938, Width, 52}, [this] { SetOpen(false); }, PanelColors::close);
}

/// The button of the console is at the top, so that it can also be reached in a wide window.
void DebugPanel::BuildTools()
{
    // Covers -14 to -60, beside the title. The title's box spans the full width, but its text is
    // aligned left, so the right half is free.
    CreateButton("Console", {RightHalf, -14, HalfWidth, 46}, [this] { OpenConsole(); });
    CreateDivider(-1010);
    // The lowest element: it ends at -1030 - 52 = -1082.
    CreateButton("Character Builder", {Left, -1030, Width, 52}, [this] { OpenCharacterBuilder(); });
}

// Single elements

DebugPanel::LabelRef DebugPanel::CreateLabel(ObjectRef parent, const std::string& text, float size,
                                             HorizontalAlign alignment, Color color)
{
    // The label gets no position here. Callers follow with PlaceTopLeft or StretchToParent.
    LabelRef label = CreateObject("Label", parent)->Add<Label>();
    label->size = size;
    label->horizontal = alignment;
    label->color = color;
    label->SetText(text);
    return label;
}

DebugPanel::LabelRef DebugPanel::AddLine(const Place& place, const std::string& text, float size, Color color)
{
    LabelRef line = CreateLabel(panel, text, size, HorizontalAlign::Left, color);
    PlaceTopLeft(line->GetObject(), place);
    return line;
}

DebugPanel::ButtonRef DebugPanel::CreateButton(const std::string& label, const Place& place, Action action)
{
    // The default is the colour of an inactive switch, so a new pair looks switched off until it
    // is refreshed.
    return CreateButton(label, place, std::move(action), PanelColors::button);
}

DebugPanel::ButtonRef DebugPanel::CreateButton(const std::string& label, const Place& place, Action action, Color color)
{
    // Names are not unique: both Clear buttons are called "Btn_Clear". Keep the returned reference
    // instead of searching by name.
    ObjectRef object = CreateObject("Btn_" + label, panel);
    PlaceTopLeft(*object, place);
    // The image must be on the same object as the button, since SetButtonActive finds it with
    // Get<Image>() on the button.
    object->Add<Image>()->color = color;
    ButtonRef button = object->Add<Button>();
    button->click.Add(this, std::move(action));
    StretchToParent(CreateLabel(object, label, 20, HorizontalAlign::Center, PanelColors::text)->GetObject());
    return button;
}

void DebugPanel::CreateDivider(float y)
{
    ObjectRef divider = CreateObject("Divider", panel);
    PlaceTopLeft(*divider, {Left, y, Width, 1});
    divider->Add<Image>()->color = PanelColors::divider;
}

DebugPanel::FieldRef DebugPanel::CreateInputField(const Place& place, const std::string& placeholder)
{
    constexpr float Margin = 8;
    ObjectRef object = CreateObject("Field", panel);
    PlaceTopLeft(*object, place);
    object->Add<Image>()->color = PanelColors::input;
    LabelRef hint = CreateLabel(object, placeholder, 17, HorizontalAlign::Left, PanelColors::hint);
    LabelRef text = CreateLabel(object, "", 17, HorizontalAlign::Left, PanelColors::text);
    hint->GetObject().name = "Placeholder";
    StretchToParent(hint->GetObject(), Margin);
    StretchToParent(text->GetObject(), Margin);
    FieldRef field = object->Add<InputField>();
    field->label = text;
    // The field takes the hint's object here, but for `label` the label itself.
    field->placeholder = &hint->GetObject();
    return field;
}

void DebugPanel::PlaceTopLeft(Object& object, const Place& place)
{
    object.transform.MakeRect();
    // Anchors and pivot are all the parent's top left corner, so a negative y leads down. {20,
    // -90, 480, 32} covers x from 20 to 500 and y from -90 to -122.
    object.transform.SetShape({{0, 1}, {0, 1}, {0, 1}, {place.x, place.y}, {place.width, place.height}});
}

void DebugPanel::StretchToParent(Object& object, float margin)
{
    object.transform.MakeRect();
    // Anchors in opposite corners make the object follow its parent's size.
    RectShape shape{{0, 0}, {1, 1}};
    // Moves each edge inwards by the margin. In a field of 372 by 52, a margin of 8 leaves 356 by
    // 36 for the text.
    shape.SetOffsets({margin, margin}, {-margin, -margin});
    object.transform.SetShape(shape);
}

} // namespace rvx
