/// Pages behind the last week that lead to other programs. Nobody needs to provide them.
#pragma once

#include "engine/object/Managed.h"

#include <string>

namespace rvx {

class IWeekBanners {
public:
    virtual ~IWeekBanners() = default;
    virtual int Count() const = 0;
    /// Shows one on the screen of weeks and returns its title, or "" when there is nothing to show. -1 shows none.
    virtual std::string Show(int index) = 0;

    static inline engine::Ref<IWeekBanners> current;
};

} // namespace rvx
