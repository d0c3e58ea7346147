/// Implemented by components that know how much room they need: texts, pictures, groups.
#pragma once

namespace engine {

class ILayoutContent {
public:
    virtual ~ILayoutContent() = default;
    /// Returns the needed width (axis 0) or height (axis 1), in units of the canvas. Heights are requested after the
    /// widths were set.
    virtual float ContentSize(int axis) const = 0;
};

} // namespace engine
