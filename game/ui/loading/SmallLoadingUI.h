/// A small sign over a screen while something loads. The screen stays in use. Nothing is counted.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class SmallLoadingUI : public engine::Component {
public:
    void Describe(engine::Describer&);

    static engine::Ref<SmallLoadingUI> Instance();

    void ShowLoading() { GetObject().SetActive(true); }
    void HideLoading() { GetObject().SetActive(false); }

private:
    static inline engine::Ref<SmallLoadingUI> instance;
};

} // namespace rvx
