/// A small sign over a screen while a list loads. Nothing is counted.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class SmallLoadingUI : public engine::Component {
public:
    void Describe(engine::Describer&);

    static engine::Ref<SmallLoadingUI> Instance();

    void ShowLoading(bool withBackground);
    void HideLoading() { GetObject().SetActive(false); }

    engine::Ref<engine::Object> bg; ///< dims the screen and takes its touches; may be missing

private:
    static inline engine::Ref<SmallLoadingUI> instance;
};

} // namespace rvx
