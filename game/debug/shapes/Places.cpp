#include "game/debug/shapes/Places.h"

#include "engine/object/World.h"
#include "engine/ui/ArrowKeys.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/view/Screen.h"
#include "engine/view/SpriteRenderer.h"
#include "game/play/GameController.h"
#include "game/play/notes/BoxBase.h"
#include "game/stage/MapData.h"
#include "game/ui/animation/Decorations.h"

#include <algorithm>
#include <fmt/format.h>
#include <optional>

namespace rvx {

using namespace engine;

constexpr float Tolerance = 0.03f; ///< part of the screen's shorter side
/// While an element moves, two recordings may see different parts of its way. They still count as the same if the gap
/// between them is at most so many times the longer part.
constexpr float WholeWay = 4;

static Rect Between(Vec2 one, Vec2 other)
{
    return {std::min(one.x, other.x), std::min(one.y, other.y), std::abs(one.x - other.x), std::abs(one.y - other.y)};
}

/// Returns the place of the object on the screen in pixels, or nothing if the object shows nothing.
static std::optional<Rect> PlaceOf(const Object& object)
{
    if (const Ref<Graphic> graphic = object.Get<Graphic>(); graphic && graphic->IsRunning() && graphic->Alpha() > 0) {
        const Rect own = object.transform.LocalRect();
        return Between(Canvas::ScreenPoint(object, {own.x, own.y}),
                       Canvas::ScreenPoint(object, {own.Right(), own.Top()}));
    }
    const Ref<SpriteRenderer> picture = object.Get<SpriteRenderer>();
    const Ref<Camera> camera = picture ? Camera::Showing(object.layer) : nullptr;
    if (!camera || !picture->IsRunning() || !picture->visible || !picture->sprite)
        return {};
    const Rect own = picture->WorldBounds();
    return Between(camera->WorldToScreen({own.x, own.y, 0}).XY(),
                   camera->WorldToScreen({own.Right(), own.Top(), 0}).XY());
}

/// Returns true if a pause has stopped the object at a random place. This holds for the swaying stage. It also holds
/// for notes, because the earlier notes decide which note has which path.
static bool IsStillByChance(const Object& object)
{
    const Ref<GameController> play = GameController::THIS;
    return play && play->IsPaused() && (object.Get<MapData>() || object.Get<BoxBase>());
}

/// Looks at the objects of the scene only. Notices belong to the whole game and may come and go at any time.
void Places::Look()
{
    for (const Ref<Object>& root : World::Get().Roots())
        if (root->IsActive())
            LookAt(*root, root->name);
}

void Places::LookAt(const Object& object, const std::string& path)
{
    if (object.Get<MovingLoop>() || IsStillByChance(object))
        return; // a MovingLoop takes half a minute to cross the sky
    if (&object == ArrowKeys::ShownFrame().Get())
        return; // depends on the keys that opened the screen
    if (const std::optional<Rect> place = PlaceOf(object))
        Add(path, *place);
    std::map<std::string, int, std::less<>> namesakes; // rows of a list have the same name
    for (size_t i = 0; i < object.ChildCount(); ++i)
        if (const Ref<Object> child = object.Child(i); child && child->IsActive())
            LookAt(*child, fmt::format("{}/{}:{}", path, child->name, ++namesakes[child->name]));
}

void Places::Add(const std::string& path, const Rect& place)
{
    const Vec2 middle = place.Center();
    const std::array measures{middle.x, middle.y, place.width, place.height};
    Range& way = ways.try_emplace(path, Range{measures, measures}).first->second;
    for (size_t i = 0; i < measures.size(); ++i) {
        way.least[i] = std::min(way.least[i], measures[i]);
        way.most[i] = std::max(way.most[i], measures[i]);
    }
}

bool Places::IsSame(const Range& one, const Range& other)
{
    const float side = float(std::min(Screen::Width(), Screen::Height()));
    for (size_t i = 0; i < one.least.size(); ++i) {
        const float travel = std::max(one.most[i] - one.least[i], other.most[i] - other.least[i]);
        const float apart = std::max(one.least[i] - other.most[i], other.least[i] - one.most[i]);
        if (apart > Tolerance * side + travel * WholeWay)
            return false;
    }
    return true;
}

std::vector<std::string> Places::DifferencesTo(const Places& other) const
{
    std::map<std::string, std::string, std::less<>> found;
    for (const auto& [path, way] : ways)
        if (const auto its = other.ways.find(path); its == other.ways.end())
            found[path] = "exists only in the first";
        else if (!IsSame(way, its->second))
            found[path] = fmt::format("lies at {:.0f} {:.0f}, {:.0f} x {:.0f}, not at {:.0f} {:.0f}, {:.0f} x {:.0f}",
                                      way.least[0], way.least[1], way.least[2], way.least[3], its->second.least[0],
                                      its->second.least[1], its->second.least[2], its->second.least[3]);
    for (const auto& [path, way] : other.ways)
        if (!ways.contains(path))
            found[path] = "exists only in the second";
    std::vector<std::string> lines;
    std::string outer;
    for (const auto& [path, difference] : found)
        if (outer.empty() || !path.starts_with(outer)) {
            lines.push_back(path + " " + difference);
            outer = path + "/";
        }
    return lines;
}

} // namespace rvx
