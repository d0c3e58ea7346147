/// Covers the screen while a scene changes or during a long wait. The same overlay is used for the whole run, because
/// the screen that ends a wait is often not the one that began it. Calls aren't counted: the latest one decides.
///
///     SceneLoading::Instance()->StartLoading();
///     SceneLoading::Instance()->ShowCustomLoadingText(Translated("Loading Song Data"));
///     ...
///     SceneLoading::Instance()->EndLoading();
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Event.h"
#include "engine/object/Routine.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/ui/OwnedCall.h"

#include <vector>

namespace rvx {

class SceneLoading : public engine::Component {
public:
    void Describe(engine::Describer&);

    static engine::Ref<SceneLoading> Instance();

    void StartLoading();
    void EndLoading();
    /// Shows this text instead of the percentage, until the next StartLoading.
    void ShowCustomLoadingText(std::string_view text);
    /// Also shows the button with which the player cancels the wait. The button keeps calling `onSkip` in later waits,
    /// as long as its owner exists.
    void ShowCustomLoadingTextWithSkipButton(std::string_view text, OwnedCall onSkip, bool endLoadingOnSkip);
    void OnClickSkip();

    /// Runs `work` until it has finished, or until the player cancels the wait with the button.
    engine::Routine UntilCancelled(engine::Routine work);
    bool IsCancelled() const { return isCancelled; } ///< true if the player has cancelled the latest wait

    engine::Ref<engine::Label> loadingText;
    engine::Ref<engine::Object> bg, content;
    engine::Event<> onHide;
    float animTime = 0.2f; ///< seconds until it disappears after EndLoading
    engine::Ref<engine::Image> loadingImage;
    std::vector<engine::SpriteRef> loadingSprites; ///< the last one of several is never shown
    engine::Ref<engine::Object> btnSkip;           ///< also shown if a wait takes too long

    OwnedCall OnSkip;
    bool endLoadingOnSkip = true;

    void OnCreated() override;
    void OnStarted() override { RefreshText(); }
    void OnFrame() override;

private:
    void RefreshText();
    void OfferSkipButton();
    engine::Routine Close();

    static inline engine::Ref<SceneLoading> instance;

    int progress = 0;     ///< percent
    double startTime = 0; ///< game time
    float skipButtonDelay = 10;
    bool skipButtonShown = false, isCustomText = false, isCancelled = false;
    std::string percentSuffix = "%";
};

} // namespace rvx
