/*
 * Joins neighbouring points with rectangles from a pool, and instantiates one only if the pool has
 * none to give. The points and rectangles stay until DeleteAllLines, which therefore comes before
 * a new path.
 */
#include "game/menus/weeks/LinePathUI.h"

#include "engine/object/Describe.h"
#include "engine/object/World.h"

#include <cmath>

namespace rvx {

using namespace engine;

DESCRIBE(LinePathUI) { FIELDS(linePrefab, container, lineWidth) }

void LinePathUI::DrawLines()
{
    for (size_t i = 1; i < pathPoints.size(); ++i)
        DrawSegment(pathPoints[i - 1], pathPoints[i]);
}

void LinePathUI::DeleteAllLines()
{
    pathPoints.clear();
    segmentPool.ReleaseAll();
}

void LinePathUI::SetColor(const Color& color)
{
    for (const Ref<Object>& segment : segmentPool.InUseList())
        if (segment)
            segment->Get<Image>()->SetColor(color);
}

void LinePathUI::DrawSegment(Vec3 a, Vec3 b)
{
    Ref<Object> segment = segmentPool.Spawn(true);
    if (!segment) {
        segment = Instantiate(Ref<Object>(&linePrefab->GetObject()), container);
        segmentPool.MarkInUse(segment);
    }
    // Neither side is shorter than lineWidth: from (0, 0) to (200, 0) with a width of 5, the
    // rectangle measures 200 by 5 and is placed at (100, 0).
    segment->transform.SetSize({std::max(std::abs(b.x - a.x), lineWidth), std::max(std::abs(b.y - a.y), lineWidth)});
    segment->transform.SetLocalPosition((a + b) * 0.5f);
}

} // namespace rvx
