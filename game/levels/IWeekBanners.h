/// Pages after the last story week that advertise other programs. Optional: `current` may be null.
#pragma once

#include "engine/object/Managed.h"

#include <string>

namespace rvx {

class IWeekBanners {
public:
    virtual ~IWeekBanners() = default;
    virtual int Count() const = 0;
    /// Shows a page on the week screen and returns its title, or "" if there is nothing to show. An index of -1 hides
    /// the page.
    virtual std::string Show(int index) = 0;

    static inline engine::Ref<IWeekBanners> current;
};

} // namespace rvx
