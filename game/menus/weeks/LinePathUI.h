/// A line with corners on a canvas, for example between the weeks on a map. It consists of rectangles that aren't
/// rotated and are reused.
///
///     path->DeleteAllLines();
///     path->AddPoint({0, 0, 0});
///     path->AddPoint({200, 0, 0});
///     path->DrawLines();
///     path->SetColor(color);    // of the lines that exist now
#pragma once

#include "engine/ui/Image.h"
#include "game/core/GameObjectPool.h"

namespace rvx {

class LinePathUI : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Image> linePrefab;
    engine::Ref<engine::Object> container; ///< the parent of the lines, to which the points are relative
    float lineWidth = 5;
    std::vector<engine::Vec3> pathPoints;
    GameObjectPool segmentPool;

    void AddPoint(engine::Vec3 point) { pathPoints.push_back(point); }
    void DrawLines();
    void DeleteAllLines();
    void SetColor(const engine::Color& color);

private:
    void DrawSegment(engine::Vec3 a, engine::Vec3 b);
};

} // namespace rvx
