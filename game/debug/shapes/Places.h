/// Where everything that can be seen lies on the screen. Things move, so one looks several times; what two pictures of
/// a screen have in common then are the ways, not the points.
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
    /// What lies elsewhere than there, or only in one of them; the outermost elements only.
    std::vector<std::string> DifferencesTo(const Places& other) const;

private:
    /// Pixels from the least to the largest: middle and size, each across and up.
    struct Way {
        std::array<float, 4> least, most;
    };

    void LookAt(const engine::Object& object, const std::string& path);
    void Add(const std::string& path, const engine::Rect& place);
    static bool IsSame(const Way& one, const Way& other);

    std::map<std::string, Way, std::less<>> ways; ///< by the element's path
};

} // namespace rvx
