/// Records where all visible elements are on the screen, so that two states of a screen can be compared. Elements may
/// move, so `Look` is called several times. The ranges in which elements move are compared, not their positions at one
/// moment.
#pragma once

#include "engine/base/Math.h"
#include "engine/object/Object.h"

#include <array>
#include <map>
#include <string>
#include <vector>

namespace rvx {

class Places {
public:
    void Look();
    /// Returns the elements that are at another place in `other`, or exist in only one of the two. If an outer element
    /// differs, those inside it are left out.
    std::vector<std::string> DifferencesTo(const Places& other) const;

private:
    /// The smallest and the largest values that were seen, in pixels: x and y of the middle, width and height.
    struct Range {
        std::array<float, 4> least, most;
    };

    void LookAt(const engine::Object& object, const std::string& path);
    void Add(const std::string& path, const engine::Rect& place);
    static bool IsSame(const Range& one, const Range& other);

    std::map<std::string, Range, std::less<>> ways; ///< by the element's path
};

} // namespace rvx
