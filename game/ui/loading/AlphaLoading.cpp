#include "game/ui/loading/AlphaLoading.h"

#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/ui/InterfaceTweens.h"
#include "game/ui/KeptTemplate.h"
#include "game/ui/loading/LoadingProgress.h"

namespace rvx {

using namespace engine;

DESCRIBE(AlphaLoading)
{
    FIELDS(maxTimeDestroy, loadingText, bg)
    RUNTIME(progress, elapsedTime, isCustomText)
    CALLABLE(StartLoading, EndLoading)
}

Ref<AlphaLoading> AlphaLoading::Instance() { return KeptTemplate(instance, "AlphaLoadingCanvas"); }

void AlphaLoading::OnCreated()
{
    if (instance)
        return Destroy(&GetObject());
    instance = this;
}

void AlphaLoading::OnStarted()
{
    if (!hasStarted) // otherwise a fade that is already running would start again
        Reset();
}

void AlphaLoading::Reset()
{
    ShowProgress();
    elapsedTime = 0;
    KillTweens(bg);
    bg->SetAlpha(0);
}

void AlphaLoading::StartLoading(float seconds)
{
    hasStarted = true;
    if (ending) { // the new wait must not end together with the last one
        Stop(std::exchange(ending, nullptr));
        progress = 0;
        isCustomText = false;
    }
    Reset();
    Fade(bg, 1, seconds).Unscaled();
}

void AlphaLoading::EndLoading(float seconds)
{
    if (ending)
        return;
    progress = 100;
    if (Time::Scale() == 0)
        return Destroy(&GetObject());
    Fade(bg, 0, seconds).Unscaled();
    ending = Start(this, DestroyAfter(seconds));
}

/// Waits in real time. Otherwise a pause that begins meanwhile would leave the overlay in front of the pause menu.
Routine AlphaLoading::DestroyAfter(float seconds)
{
    co_await SecondsReal(seconds);
    Destroy(&GetObject());
}

void AlphaLoading::ShowCustomLoadingText(std::string_view text)
{
    isCustomText = true;
    loadingText->SetText(text);
}

void AlphaLoading::ShowProgress() { loadingText->SetText(std::to_string(progress) + percentSuffix); }

void AlphaLoading::OnFrame()
{
    progress = LoadingProgress::Rise(progress);
    if (!isCustomText)
        ShowProgress();
    elapsedTime += Time::Delta();
    if (elapsedTime > float(maxTimeDestroy))
        EndLoading(0.5f);
}

void AlphaLoading::OnLateFrame()
{
    for (const Ref<Graphic>& part : GetObject().AllInChildren<Graphic>())
        part->SetAlpha(bg->Alpha());
}

} // namespace rvx
