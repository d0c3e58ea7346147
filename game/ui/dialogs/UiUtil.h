/// For buttons that lead to the program's page in the store.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class UiUtil : public engine::Component {
public:
    void Describe(engine::Describer&);

    static void OpenStore();
    /// Asks first for five stars, and for the mod that the player misses.
    static void NoticeAndOpenStore();
};

} // namespace rvx
