/// Covers the screen while a scene changes or something long is under way. One for the whole run: the screen that ends
/// the wait is often not the one that began it. Nothing is counted, the latest call wins.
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
    /// In place of the percentage, until the next start.
    void ShowCustomLoadingText(std::string_view text);
    /// What the button does stays for later waits too, for as long as the owner lives.
    void ShowCustomLoadingTextWithSkipButton(std::string_view text, OwnedCall onSkip, bool endLoadingOnSkip);
    void OnClickSkip();

    /// Does `work` under the overlay. When the player presses its button, nothing of that goes on.
    engine::Routine UntilGivenUp(engine::Routine work);
    bool IsGivenUp() const { return isGivenUp; } ///< the wait that began last

    engine::Ref<engine::Label> loadingText;
    engine::Ref<engine::Object> bg, content;
    engine::Event<> onHide;
    float animTime = 0.2f; ///< seconds that the overlay stays after the end
    engine::Ref<engine::Image> loadingImage;
    std::vector<engine::SpriteRef> loadingSprites; ///< of several the last one is never shown
    engine::Ref<engine::Object> btnSkip;           ///< offered when a wait lasts too long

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
    bool skipButtonShown = false, isCustomText = false, isGivenUp = false;
    std::string percentSuffix = "%";
};

} // namespace rvx
