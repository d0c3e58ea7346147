/// What knows how much room it would like: texts, pictures, groups.
#pragma once

namespace engine {

class ILayoutContent {
public:
    virtual ~ILayoutContent() = default;
    /// In units of the canvas; 0 is the width, 1 the height. Heights are asked for when the width is settled.
    virtual float ContentSize(int axis) const = 0;
};

} // namespace engine
