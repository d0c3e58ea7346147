/// A line with corners on a canvas, as the map of weeks draws between its nodes. It is made of upright rectangles,
/// which are used again.
///
///     path->DeleteAllLines();
///     path->AddPoint({0, 0, 0});
///     path->AddPoint({200, 0, 0});
///     path->DrawLines();
///     path->SetColor(color);    // of what is drawn now
#pragma once

#include "engine/ui/Image.h"
#include "game/core/GameObjectPool.h"

namespace rvx {

class LinePathUI : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Image> linePrefab;
    engine::Ref<engine::Object> container; ///< the points are places in it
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
