/// Changes one measure of an interface element and leaves the others: `LayoutRectExtensions::SetBottom(*panel, 120)`.
#pragma once

#include "engine/object/Object.h"

namespace rvx::LayoutRectExtensions {

// Of the size delta: the size itself where the anchors coincide
void SetWidth(engine::Object& element, float value);
void SetHeight(engine::Object& element, float value);

// Within the parent
void SetPositionX(engine::Object& element, float value);
void SetPositionY(engine::Object& element, float value);

// The room between an edge and its anchor, inwards
void SetLeft(engine::Object& element, float value);
void SetBottom(engine::Object& element, float value);
void SetRight(engine::Object& element, float value);
void SetTop(engine::Object& element, float value);

} // namespace rvx::LayoutRectExtensions
