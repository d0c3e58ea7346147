/*
 * Takes one overlay through waits that follow each other. StartLoading resets the state and shows
 * it, OnFrame raises the percentage and may offer the skip button, and EndLoading sets 100 and
 * starts Close, which hides it after a delay. `progress` is also the signal between them: 100
 * means that the wait has ended, and a lower value tells a running Close that a new one has begun.
 */
#include "game/ui/loading/SceneLoading.h"

#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "game/data/DebugLog.h"
#include "game/ui/KeptTemplate.h"
#include "game/ui/loading/LoadingProgress.h"
#include "game/ui/loading/RandomPick.h"
#include "game/ui/loading/ShortWait.h"

namespace rvx {

using namespace engine;

DESCRIBE(SceneLoading)
{
    FIELDS(loadingText, bg, content, onHide, animTime, loadingImage, loadingSprites, btnSkip, skipButtonDelay,
           endLoadingOnSkip)
    RUNTIME(progress, isCustomText, skipButtonShown)
    CALLABLE(StartLoading, EndLoading, OnClickSkip)
}

Ref<SceneLoading> SceneLoading::Instance() { return KeptTemplate(instance, "SceneLoadingCanvas"); }

void SceneLoading::OnCreated()
{
    if (!instance)
        instance = this;
}

void SceneLoading::StartLoading()
{
    if (progress == 100)
        content->SetActive(false); // restarts its opening animation, even if the last wait is still closing
    progress = 0;
    isCustomText = false;
    RefreshText();
    bg->SetActive(true);
    content->SetActive(true);
    if (loadingImage && !loadingSprites.empty())
        loadingImage->SetSprite(*RandomPick(loadingSprites));
    startTime = Time::Now();
    skipButtonShown = isCancelled = false;
    if (btnSkip)
        btnSkip->SetActive(false);
}

void SceneLoading::EndLoading()
{
    progress = 100;
    Start(this, Close());
}

Routine SceneLoading::Close()
{
    if (!onHide.IsEmpty()) {
        onHide();
        LogInfo("On hide sceneloading");
    }
    co_await ShortWait(animTime);
    if (progress < 100)
        co_return; // another wait has begun
    bg->SetActive(false);
    content->SetActive(false);
    if (btnSkip)
        btnSkip->SetActive(false);
}

void SceneLoading::ShowCustomLoadingText(std::string_view text)
{
    isCustomText = true;
    loadingText->SetText(text);
}

void SceneLoading::ShowCustomLoadingTextWithSkipButton(std::string_view text, OwnedCall onSkip, bool endsLoading)
{
    ShowCustomLoadingText(text);
    if (btnSkip)
        btnSkip->SetActive(true);
    OnSkip = std::move(onSkip);
    endLoadingOnSkip = endsLoading;
}

void SceneLoading::OnClickSkip()
{
    // If the screen with the callback was destroyed, the callback can't end the wait, and nothing else would.
    const bool ends = endLoadingOnSkip || !OnSkip;
    // Set before the callback, so that code run by it already sees the wait as cancelled.
    isCancelled = true;
    // `ends` is read before this call, because the callback may set another OnSkip or
    // endLoadingOnSkip.
    OnSkip();
    if (ends)
        EndLoading();
}

Routine SceneLoading::UntilCancelled(Routine work)
{
    // Forgets an earlier cancellation, which would otherwise end the loop before the first step.
    isCancelled = false;
    // The flag is checked before each step, so cancelled work isn't resumed again.
    while (!isCancelled && work.Step())
        co_yield work.Current();
}

void SceneLoading::OnFrame()
{
    // After EndLoading this stays at 100, since Rise leaves values above 98 alone. Close relies on
    // that.
    progress = LoadingProgress::Rise(progress);
    RefreshText();
    if (!skipButtonShown && Time::Now() - startTime >= skipButtonDelay)
        OfferSkipButton();
}

void SceneLoading::RefreshText()
{
    if (!isCustomText)
        loadingText->SetText(std::to_string(progress) + percentSuffix);
}

void SceneLoading::OfferSkipButton()
{
    // A button that is already shown keeps its callback, and `skipButtonShown` stays false.
    if (!btnSkip || btnSkip->IsActive())
        return;
    DebugLog::Log("Showing skip button after {} seconds of stalled loading", skipButtonDelay);
    btnSkip->SetActive(true);
    skipButtonShown = true;
    // A callback from an earlier wait is kept; this default only fills an empty one.
    if (!OnSkip)
        OnSkip = [] {
            DebugLog::Log("Skip button clicked, ending loading");
            Instance()->EndLoading();
        };
}

} // namespace rvx
