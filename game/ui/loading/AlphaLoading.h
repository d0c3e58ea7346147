/// Fades over the screen while something short is under way: an advertisement, a conversion. Each end destroys it, the
/// next use makes a fresh one.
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
    /// Goes at once while the game is paused.
    void EndLoading(float seconds);
    /// In place of the percentage.
    void ShowCustomLoadingText(std::string_view text);

    int maxTimeDestroy = 999999; ///< seconds of game time after which it ends by itself
    engine::Ref<engine::Label> loadingText;
    engine::Ref<engine::Image> bg;

    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnLateFrame() override; ///< all of it fades along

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
