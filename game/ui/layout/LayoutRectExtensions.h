/// Changes one measure of an interface element and leaves the others: `LayoutRectExtensions::SetBottom(*panel, 120)`.
#pragma once

#include "engine/object/Object.h"

namespace rvx::LayoutRectExtensions {

// Set the size delta, which is the size itself if the anchors have the same position
void SetWidth(engine::Object& element, float value);
void SetHeight(engine::Object& element, float value);

// Set the position relative to the parent
void SetPositionX(engine::Object& element, float value);
void SetPositionY(engine::Object& element, float value);

// Set the distance of an edge from its anchor, inwards
void SetLeft(engine::Object& element, float value);
void SetBottom(engine::Object& element, float value);
void SetRight(engine::Object& element, float value);
void SetTop(engine::Object& element, float value);

} // namespace rvx::LayoutRectExtensions
