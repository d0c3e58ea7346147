/// Methods for buttons that lead to the program's page in the store.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class UiUtil : public engine::Component {
public:
    void Describe(engine::Describer&);

    static void OpenStore();
    /// First asks the player to rate the program with five stars, and to name there the mod that is missing.
    static void NoticeAndOpenStore();
};

} // namespace rvx
