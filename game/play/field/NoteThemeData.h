/// A look for notes and tap areas that players can collect. Belongs on the root of the theme's template.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class NoteThemeData : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> tapArea;
    engine::Ref<engine::Object> shortNote, longNote;
};

} // namespace rvx
