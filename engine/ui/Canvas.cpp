/*
 * Places canvases, gathers the graphics below them and uses the same list for drawing and for
 * touch tests. Place derives the scales from the screen, the camera and an optional scaler, and
 * Draw hands them to the graphics, so it needs to run first. Collect walks the tree once and keeps
 * the list, rearmost element first, until ForgetElements clears the flag. Draw goes through it
 * forwards, and FindHits backwards, so that the foremost hit comes first. A canvas inside another
 * one copies that one's scales and leaves its elements to it, unless it has `overrideSorting`.
 */
#include "engine/ui/Canvas.h"

#include "engine/object/Describe.h"
#include "engine/object/Running.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Interface.h"
#include "engine/ui/RectMask.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"

namespace engine {

DESCRIBE_ENUM(CanvasKind, Overlay, Camera, World)

DESCRIBE(Canvas)
{
    OPEN_CLASS()
    NEEDS_RECT()
    BASES(Renderable)
    FIELDS(kind, camera, distance, overrideSorting)
}

DESCRIBE(CanvasScaler) { FIELDS(referenceResolution, match) }

float CanvasScaler::Factor(Vec2 screen) const
{
    // With the default reference width of 1080, a screen 1440 pixels wide gives 1.33 pixels per
    // unit, so the canvas is 1080 units wide at any height.
    if (match <= 0)
        return screen.x / referenceResolution.x;
    if (match >= 1)
        return screen.y / referenceResolution.y;
    // Interpolates the logarithms, so that the middle between half and double size is 1.
    return std::exp2(
        Lerp(std::log2(screen.x / referenceResolution.x), std::log2(screen.y / referenceResolution.y), match));
}

void Canvas::OnCreated() { Interface::Get(); }

Ref<Camera> Canvas::UsedCamera() const
{
    if (kind == CanvasKind::Overlay)
        return {};
    return camera ? camera : Camera::Showing(GetObject().layer);
}

bool Canvas::IsRoot() const
{
    Ref<Object> parent = GetObject().Parent();
    return overrideSorting || !parent || !parent->GetInParents<Canvas>();
}

Ref<Canvas> Canvas::Of(const Object& element)
{
    Ref<Canvas> canvas = element.GetInParents<Canvas>();
    // A canvas that isn't a root has a parent with a canvas at or above it, so neither the parent
    // nor the next canvas can be null in this loop.
    while (canvas && !canvas->IsRoot())
        canvas = canvas->GetObject().Parent()->GetInParents<Canvas>();
    return canvas;
}

Vec2 Canvas::FromScreen(Vec2 point) const
{
    Ref<Camera> seenBy = UsedCamera();
    return seenBy ? seenBy->ScreenToWorld(point).XY() : point;
}

Vec2 Canvas::ToScreen(Vec2 point) const
{
    Ref<Camera> seenBy = UsedCamera();
    return seenBy ? seenBy->WorldToScreen(point).XY() : point;
}

Rect Canvas::PixelRect() const
{
    const Rect own = Bounds(GetTransform().ToWorld(), GetTransform().LocalRect());
    Vec2 low = ToScreen({own.x, own.y}), high = ToScreen({own.Right(), own.Top()});
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Vec2 Canvas::ScreenPoint(const Object& element, Vec2 local)
{
    Vec2 point = element.transform.PointToWorld(local).XY();
    Ref<Canvas> canvas = Of(element);
    return canvas ? canvas->ToScreen(point) : point;
}

Vec2 Canvas::ToLocal(const Object& element, Vec2 screenPoint)
{
    Ref<Canvas> canvas = Of(element);
    return element.transform.PointToLocal(canvas ? canvas->FromScreen(screenPoint) : screenPoint).XY();
}

void Canvas::LayoutNow()
{
    // The canvases come first, so that the layout is resolved with their new sizes.
    ForEachRunning<Canvas>([](Canvas& canvas) { canvas.Place(); });
    if (Transform::resolveLayout)
        Transform::resolveLayout();
}

/// Fits the canvas to the screen, or to the view of its camera. A canvas in the scene or inside another one keeps its
/// own rectangle.
void Canvas::Place()
{
    Transform& transform = GetTransform();
    Ref<Object> parent = GetObject().Parent();
    // The outer canvas is placed first, and so on up to the outermost one, so that the values
    // copied here are current.
    if (Ref<Canvas> outer = parent ? parent->GetInParents<Canvas>() : Ref<Canvas>()) {
        outer->Place();
        kind = outer->kind;
        camera = outer->camera;
        scaleFactor = outer->scaleFactor;
        unitSize = outer->unitSize;
        return;
    }
    Ref<Camera> seenBy = UsedCamera();
    Vec2 pixels = Screen::Size();
    float unitsPerPixel = 1;
    Vec3 middle = pixels / 2;
    if (seenBy) {
        Vec2 low = seenBy->ScreenToWorld({}).XY(), high = seenBy->ScreenToWorld(pixels).XY();
        // Measured along the diagonal: a screen of 600 by 800 pixels that shows 6 by 8 units gives
        // 10 / 1000 = 0.01 units per pixel.
        unitsPerPixel = (high - low).Length() / pixels.Length();
        middle = Vec3((low + high) / 2, seenBy->GetTransform().Depth() + distance);
    }
    if (kind == CanvasKind::World) {
        // The transform stays as it is here, and the scales follow from it: a world scale of 0.02
        // at 0.01 units per pixel makes 2 pixels per unit.
        unitSize = std::abs(transform.WorldScale().y);
        scaleFactor = unitSize / unitsPerPixel;
        return;
    }

    Ref<CanvasScaler> scaler = Get<CanvasScaler>();
    scaleFactor = scaler ? scaler->Factor(pixels) : 1;
    RectShape shape = transform.Shape() ? *transform.Shape() : RectShape{};
    // With both anchors at one point, `sizeDelta` is the whole size, and with the pivot in the
    // centre, the canvas can be positioned by its middle. A screen of 1440 by 2560 pixels at a
    // factor of 1.33 gives about 1080 by 1920 units.
    shape.anchorMin = shape.anchorMax = shape.pivot = {0.5f, 0.5f};
    shape.sizeDelta = pixels / scaleFactor;
    if (!transform.Shape() || shape.sizeDelta != transform.Shape()->sizeDelta)
        transform.SetShape(shape);
    unitSize = unitsPerPixel * scaleFactor;
    float scale = unitSize;
    // Cancels the scale of the parent: a `unitSize` of 0.02 below a parent that is scaled by 2
    // needs a local scale of 0.01.
    if (parent)
        scale /= parent->transform.WorldScale().x;
    if (transform.LocalScale() != Vec3(scale, scale, 1))
        transform.SetLocalScale({scale, scale, 1});
    if (transform.Position() != middle)
        transform.SetPosition(middle);
    if (seenBy && transform.Rotation() != seenBy->GetTransform().Rotation())
        transform.SetRotation(seenBy->GetTransform().Rotation());
}

void Canvas::Collect()
{
    if (!isCollected) {
        isCollected = true;
        elements.clear();
        masks.clear();
        if (IsRoot())
            CollectBelow(GetObject(), nullptr);
    }
    // Runs at each call, even if the list was kept, because masks can move without a new
    // collection. Outer masks are updated before the inner ones that point to them.
    for (RectMask* mask : masks)
        mask->Update();
}

void Canvas::CollectBelow(Object& object, RectMask* mask)
{
    if (Ref<Canvas> canvas = object.Get<Canvas>(); canvas && canvas.Get() != this && canvas->overrideSorting)
        return;
    // Handled before the object's own graphics, so the mask clips these too. `mask` is a copy for
    // this call, so siblings of the object keep the outer one.
    if (Ref<RectMask> inner = object.Get<RectMask>()) {
        inner->outer = mask;
        masks.push_back(mask = inner.Get());
    }
    for (Component* component : object.Components())
        if (auto* graphic = dynamic_cast<Graphic*>(component); graphic && graphic->IsAlive())
            elements.push_back({graphic, mask});
    for (size_t i = 0; i < object.ChildCount(); ++i)
        if (Object* child = object.Child(i).Get(); child && child->IsActive())
            CollectBelow(*child, mask);
}

void Canvas::ForgetElements(const Object& object)
{
    // Doesn't stop at the nearest canvas, because that one may leave its elements to a canvas
    // further up, whose list would then keep pointers to removed graphics.
    for (const Object* here = &object; here; here = here->Parent().Get())
        for (Component* component : here->Components())
            if (auto* canvas = dynamic_cast<Canvas*>(component))
                canvas->isCollected = false;
}

void Canvas::MarkShown()
{
    Collect();
    for (const Element& element : elements)
        element.graphic->shownFrame = Time::FrameCount();
}

bool Canvas::LiesBefore(const Canvas& other) const
{
    if (IsOverlay() != other.IsOverlay())
        return IsOverlay();
    Ref<Camera> mine = UsedCamera(), its = other.UsedCamera();
    if (mine && its && mine != its)
        return mine->depth > its->depth;
    // Compares the order first, then the distance, negated so that the nearer canvas wins: at
    // equal order, 5 lies before 10, because -5 > -10. The place in the tree decides last.
    DrawKey a = KeyFor(mine.Get()), b = other.KeyFor(its.Get());
    return std::tuple(a.order, -a.distance, a.tree) > std::tuple(b.order, -b.distance, b.tree);
}

Rect Canvas::WholeScreen() const
{
    return kind == CanvasKind::World ? Rect() : Bounds(GetTransform().ToWorld(), GetTransform().LocalRect());
}

void Canvas::FindHits(Vec2 screenPoint, std::vector<Graphic*>& hits)
{
    Collect();
    const Vec2 point = FromScreen(screenPoint);
    const Rect screen = WholeScreen();
    // WholeScreen is empty for a canvas in the scene, so without the first test each point would
    // count as outside of it.
    const bool isBeside = kind != CanvasKind::World && !screen.Contains(point);
    for (size_t i = elements.size(); i-- > 0;) {
        auto [graphic, mask] = elements[i];
        if (!graphic->touchable || !graphic->IsAlive() || !graphic->IsEnabled())
            continue;
        if (mask && !mask->visible.Contains(point))
            continue;
        const Affine& toWorld = graphic->GetTransform().ToWorld();
        // An element scaled to zero has no inverse matrix, and no area to touch.
        if (toWorld.Determinant() == 0)
            continue;
        const Vec2 local = toWorld.Inverse().Apply(point);
        const bool reachesBeside = isBeside && graphic->IsPlain();
        if (graphic->Contains(local) ||
            (reachesBeside && graphic->ToWindowEdges(graphic->GetTransform().LocalRect(), screen).Contains(local)))
            hits.push_back(graphic);
    }
}

void Canvas::Draw(DrawList& list, const Camera* seenBy)
{
    if (kind != CanvasKind::Overlay && seenBy != UsedCamera().Get())
        return;
    Collect();
    Painter painter{.list = list,
                    .style = {KeyFor(seenBy)},
                    .pixelsPerUnit = scaleFactor,
                    .unitSize = unitSize,
                    .onPixels = kind == CanvasKind::Overlay,
                    .screen = WholeScreen()};
    for (size_t i = 0; i < elements.size(); ++i) {
        auto [graphic, mask] = elements[i];
        if (!graphic->IsAlive() || !graphic->IsEnabled())
            continue;
        painter.style.color = graphic->isRecolored ? graphic->tint : graphic->color * graphic->tint;
        if (painter.style.color.a <= 0)
            continue;
        // The painter is shared by all elements, so the clip is set even if it is null. Otherwise
        // an element without a mask would be cut off by the mask of the one before.
        painter.style.material = graphic->material.get();
        painter.style.clip = mask ? &mask->visible : nullptr;
        graphic->Draw(painter);
    }
}

} // namespace engine
