// For drive scripts: `reach` fails if a button that a finger can press can't be reached with the arrow keys, if their
// frame wouldn't fit a button, or if nothing reacts to Escape.
#include "engine/app/Drive.h"
#include "engine/object/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Control.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Interface.h"
#include "engine/ui/KeyStops.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/StepBack.h"

#include <algorithm>
#include <map>
#include <set>

namespace rvx {

using namespace engine;

namespace {

/// Returns true if a finger can press the control. Looks for it on the screen like a player, and doesn't use KeyStops,
/// because this is what the command checks.
bool CanBePressed(const Control& control)
{
    constexpr int Points = 5; // in each direction
    if (!control.IsInteractable() || !dynamic_cast<const IPointerClick*>(&control))
        return false;
    const Rect rect = control.GetTransform().LocalRect();
    for (int i = 0; i < Points * Points; ++i) {
        const Vec2 part{(float(i % Points) + 0.5f) / Points, (float(i / Points) + 0.5f) / Points};
        const Vec2 point =
            Canvas::ScreenPoint(control.GetObject(), {rect.x + part.x * rect.width, rect.y + part.y * rect.height});
        const std::vector<Ref<Graphic>> hits = UiHits(point);
        if (!hits.empty() && hits.front()->GetObject().GetInParents<Control>().Get() == &control)
            return true;
    }
    return false;
}

/// Returns the controls to which the arrow keys lead from their first stop, and from which they lead back to it.
std::set<const Control*> Reached()
{
    static constexpr Arrow Ways[] = {{0, 0, -1}, {0, 0, 1}, {0, 1, -1}, {0, 1, 1}};
    const KeyStops stops;
    std::map<const KeyStop*, std::vector<const KeyStop*>> ways, waysBack;
    for (const KeyStop& stop : stops.All())
        for (const Arrow& arrow : Ways)
            if (const KeyStop* next = stops.Next(stop, arrow)) {
                ways[&stop].push_back(next);
                waysBack[next].push_back(&stop);
            }
    const auto follow = [&](auto& all) {
        std::vector<const KeyStop*> found{stops.First()};
        for (size_t i = 0; i < found.size(); ++i)
            for (const KeyStop* next : all[found[i]])
                if (std::ranges::find(found, next) == found.end())
                    found.push_back(next);
        return found;
    };
    const std::vector<const KeyStop*> there = follow(ways), back = follow(waysBack);
    std::set<const Control*> reached;
    for (const KeyStop* stop : there)
        if (stop && std::ranges::find(back, stop) != back.end())
            reached.insert(stop->control.Get());
    return reached;
}

/// Also adds what the keys reach when the lists are scrolled to their ends. The keys scroll a list, so that what lies
/// behind its last row is reached from there.
void AddReachedFromEnds(std::set<const Control*>& reached)
{
    for (const Ref<ScrollView>& list : FindAll<ScrollView>()) {
        const Vec2 place = list->Position();
        list->SetVerticalPosition(0);
        reached.merge(Reached());
        list->SetPosition(place);
    }
}

/// Returns true if the arrow keys needn't reach the control, because other keys press it.
bool IsLeftToOthers(const Control& control)
{
    const Ref<Object> outer = control.GetObject().Parent();
    return KeyStops::FillsScreen(control) || control.Get<StepBack>() || control.GetObject().GetInParents<NoKeyStop>() ||
           (outer && outer->GetInParents<KeySteps>());
}

/// Returns an error if a group lies on a control itself. It would also arrange the frame of the arrow keys, which is
/// put into the control.
Outcome CheckFrames()
{
    for (const Ref<Control>& control : FindAll<Control>(true))
        if (KeyStop::Surface(*control).Get<LayoutController>())
            return Error{"move the group into a child, because it would arrange the frame of the arrow keys: " +
                         control->GetObject().Path()};
    return Done{};
}

Outcome CheckReach(const Drive::Words&)
{
    if (const Outcome frames = CheckFrames(); !frames)
        return frames;
    std::set<const Control*> reached = Reached();
    AddReachedFromEnds(reached);
    std::string missing;
    for (const Ref<Control>& control : FindAll<Control>())
        if (!reached.contains(control.Get()) && CanBePressed(*control) && !IsLeftToOthers(*control))
            missing += "\n    " + control->GetObject().Path();
    if (!missing.empty())
        return Error{"arrow keys don't reach" + missing};
    const bool leadsBack = std::ranges::any_of(FindAll<StepBack>(), [](const Ref<StepBack>& way) {
        return way->IsEnabled() && !Interface::Get().IsCovered(*way);
    });
    return leadsBack ? Outcome(Done{}) : Error{"Escape leads nowhere"};
}

const bool hasCommand = Drive::AddCommand("reach", CheckReach);

} // namespace

} // namespace rvx
