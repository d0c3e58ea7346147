/// Shows a small loading sign over a screen, which players can still use. Calls aren't counted: the latest one decides.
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
