/*
 * Shows the name and description of the regular event and opens its screen. The text is filled at
 * the start and again when a remote configuration is loaded, since the running event may have
 * changed by then. `OpenEvent` is static and looks the event up itself, so it can be called
 * without an instance of the button.
 */
#include "game/menus/events/RegularEventButtonController.h"

#include "engine/object/Describe.h"
#include "game/core/language/ShowTranslated.h"
#include "game/data/GameConfig.h"
#include "game/data/RemoteConfig.h"
#include "game/levels/ModeChoice.h"
#include "game/menus/events/OwedEventRewards.h"
#include "game/menus/home/ModeSelectController.h"

namespace rvx {

DESCRIBE(RegularEventButtonController)
{
    FIELDS(eventNameText, eventDescriptionText)
    CALLABLE(OnClick)
}

void RegularEventButtonController::OnStarted()
{
    GiveOwedEventRewards();
    UpdateInfo();
    if (RemoteConfig::ins)
        RemoteConfig::ins->onRemoteConfigLoad.Add(this, [this] { UpdateInfo(); });
}

void RegularEventButtonController::UpdateInfo()
{
    const auto event = ModeChoice::ins->eventService.FindByType(EventType::REGULAR);
    const bool isShown = event && GameConfig::LOCAL_ADS_BANNER_ENABLE != 1;
    GetObject().SetActive(isShown);
    if (isShown && eventNameText)
        ShowTranslated(eventNameText, event->eventName);
    if (isShown && eventDescriptionText)
        ShowTranslated(eventDescriptionText, event->eventDescription);
}

bool RegularEventButtonController::OpenEvent()
{
    ActiveEventFinder& events = ModeChoice::ins->eventService;
    const auto event = events.FindByType(EventType::REGULAR);
    if (!event)
        return false;
    // Selected before the scene is loaded, because `EventController` reads the current event as it
    // starts.
    events.SelectEvent(event->eventId);
    ModeSelectController::ins->LoadScene(std::string(SceneNames::SCENE_EVENT_REGULAR));
    return true;
}

} // namespace rvx
