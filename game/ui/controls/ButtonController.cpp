/*
 * Handles a click in a fixed order: sound, url, vibration, then the action, either at once or
 * after a blinking routine. Click goes through the Button if there is one, so a call from code and
 * a press both end in HandleClick. A flag in GameRecords, shared by all buttons, lets only one
 * blinking routine run at a time.
 */
#include "game/ui/controls/ButtonController.h"

#include "engine/input/Haptics.h"
#include "engine/input/Links.h"
#include "engine/object/Describe.h"
#include "engine/ui/Button.h"
#include "game/core/RoutineHosts.h"
#include "game/data/GameRecords.h"
#include "game/data/RemoteConfig.h"
#include "game/data/SettingController.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/enable/ConfigField.h"

namespace rvx {

using namespace engine;

DESCRIBE(ButtonController)
{
    FIELDS(url, gameConfigNameUrl, remoteConfigNameUrl, isBlinking, timeBlink, totalTimeBlink, delayTimeBlink)
    FIELDS(blinkTransform, isVibrate, soundName, sound, onClickEvent)
    CALLABLE(Click)
}

void ButtonController::OnStarted()
{
    button = Get<Button>();
    if (button)
        button->click.Add(this, [this] { HandleClick(); });
}

void ButtonController::Click()
{
    if (button)
        button->Click(); // calls HandleClick
    else
        HandleClick();
}

void ButtonController::HandleClick()
{
    PlaySound();
    // The sound has already played here, but without a valid url field neither the vibration nor
    // the action follows.
    if (!FindUrl())
        return;
    if (isVibrate && SettingController::isVibration)
        Haptics::LightImpact();
    if (!isBlinking)
        return Act();
    if (!GameRecords::IsButtonBlinking)
        Start(&RoutineFunctions::Instance(), BlinkRoutine(this));
}

void ButtonController::PlaySound()
{
    if (sound)
        AudioManager2::Instance().PlaySFX(sound, "");
    else if (!soundName.empty())
        AudioManager2::Instance().PlaySFX(soundName);
}

bool ButtonController::FindUrl()
{
    if (!gameConfigNameUrl.empty() && !ConfigField::ReadText(gameConfigNameUrl, url))
        return false;
    // The remote lookup comes last and receives the url found so far, including one just read from
    // the game's config.
    if (!remoteConfigNameUrl.empty())
        url = RemoteConfig::GetRemoteString(remoteConfigNameUrl, url);
    return true;
}

void ButtonController::Act()
{
    const std::string address = url; // the event may destroy this object
    onClickEvent();
    OpenLink(address);
}

/// Runs on RoutineFunctions instead of the button, because the screen may be hidden or destroyed meanwhile.
Routine ButtonController::BlinkRoutine(Ref<ButtonController> controller)
{
    struct Blinking {
        Blinking() { GameRecords::IsButtonBlinking = true; }
        ~Blinking() { GameRecords::IsButtonBlinking = false; }
    };
    // The destructor clears the shared flag even if the routine is destroyed while it waits.
    // Otherwise no blinking button would act again.
    auto blinking = std::make_unique<Blinking>();

    if (!controller->blinkTransform)
        controller->blinkTransform = &controller->GetObject();
    std::vector<Ref<Object>> children;
    for (size_t i = 0; i < controller->blinkTransform->ChildCount(); ++i)
        if (Ref<Object> child = controller->blinkTransform->Child(i); child && child->IsActive())
            children.push_back(child);
    auto show = [&children](bool isShown) {
        for (const Ref<Object>& child : children)
            if (child)
                child->SetActive(isShown);
    };

    const float step = controller->timeBlink, rest = controller->delayTimeBlink;
    const float total = step > 0 ? controller->totalTimeBlink : 0; // with a step of 0 the loop would never end
    bool isShown = false;
    // The first round hides the children. With a step of 0.25 and a total of 1 there are four
    // rounds: hidden, shown, hidden, shown.
    for (float clock = 0; clock < total; clock += step) {
        show(isShown);
        isShown = !isShown;
        co_await Seconds(step);
    }
    co_await Seconds(rest);
    show(true);
    // Cleared before the action, so that onClickEvent can itself click another blinking button.
    blinking.reset();
    if (controller)
        controller->Act();
}

} // namespace rvx
