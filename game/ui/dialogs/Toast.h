/// A short message that drifts upwards and disappears by itself. Shown through ToastManager.
#pragma once

#include "engine/object/Component.h"
#include "engine/ui/Label.h"
#include "game/ui/OwnedCall.h"

namespace rvx {

/// Takes back finished toasts, so that they can be used again.
class IToastCache {
public:
    virtual ~IToastCache() = default;
    virtual void backToCache(engine::Ref<engine::Object> toast) = 0;
};

class Toast : public engine::Component {
public:
    void Describe(engine::Describer&);

    float startPosition = -400; ///< where a single toast starts, in units above its anchors

    void showToast(engine::Ref<IToastCache> cache, std::string_view text, OwnedCall onDone = {});
    void OnComplete();
    const std::string& Text() const { return infoText; }

private:
    void FitToText();
    float FindPlace() const;

    engine::Ref<engine::Label> label;
    std::string infoText;
    float place = 0; ///< the height at which it started
    engine::Ref<IToastCache> cache;
    OwnedCall onDone;
};

} // namespace rvx
