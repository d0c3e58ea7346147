/// Advertisements that are shown when the player comes back to the program. Their service enters itself.
#pragma once

#include "engine/object/Managed.h"

#include <functional>

namespace rvx {

class IAppOpenAds {
public:
    virtual ~IAppOpenAds() = default;
    virtual void Load(std::function<void()> loaded) = 0;
    virtual void Show() = 0;
    virtual void HoldBack() = 0; ///< as if one had just been seen

    static inline engine::Ref<IAppOpenAds> current;
};

} // namespace rvx
