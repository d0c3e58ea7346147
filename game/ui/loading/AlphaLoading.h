/// Covers the screen with a fade during a short wait, such as for an advertisement or a conversion. EndLoading destroys
/// it, and the next use creates a new one.
///
///     AlphaLoading::Instance()->StartLoading(0.5f);
///     ...
///     AlphaLoading::Instance()->EndLoading(0.5f);
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Routine.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace rvx {

class AlphaLoading : public engine::Component {
public:
    void Describe(engine::Describer&);

    static engine::Ref<AlphaLoading> Instance();

    void StartLoading(float seconds);
    /// Fades out, then destroys the overlay. While the game is paused, destroys it at once.
    void EndLoading(float seconds);
    /// Shows this text instead of the percentage.
    void ShowCustomLoadingText(std::string_view text);

    int maxTimeDestroy = 999999; ///< seconds of game time after which it ends by itself
    engine::Ref<engine::Label> loadingText;
    engine::Ref<engine::Image> bg;

    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnLateFrame() override; ///< fades all parts together with the background

private:
    void Reset();
    void ShowProgress();
    engine::Routine DestroyAfter(float seconds);

    engine::RoutineRef ending; ///< while it fades out

    static inline engine::Ref<AlphaLoading> instance;
    int progress = 0; ///< percent
    std::string percentSuffix = "%";
    float elapsedTime = 0;
    bool isCustomText = false, hasStarted = false;
};

} // namespace rvx
