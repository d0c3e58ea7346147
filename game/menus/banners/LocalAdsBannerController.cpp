/*
 * Gathers banners for weeks, songs and running events, and shows them as cards with their
 * progress. The controller builds the list once in OnStarted and gives it to its place; it doesn't
 * follow later changes, which is why a click looks the event up again. The pair of screenType and
 * screenId carries the meaning of a card: it decides which song stands for it, whether it is
 * locked, and what a click opens.
 */
#include "game/menus/banners/LocalAdsBannerController.h"

#include "engine/object/Describe.h"
#include "game/core/language/ShowTranslated.h"
#include "game/data/GameConfig.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/PanelTarget.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/StoryWeeks.h"
#include "game/levels/Weeks.h"
#include "game/menus/home/ModeLocker.h"
#include "game/menus/home/ModeSelectController.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(LocalAdsBannerController) { FIELDS(adsBanner, localAdsBanners) }
DESCRIBE(LocalAdsBannerItemController)
{
    BASES(CloudAdsBannerItemController)
    FIELDS(contentTxt, descriptionTxt, lockIcon, look, lookOfNext)
    CALLABLE(OnClickLocal)
}

/// Returns true if the banner leads to a week or mod that has no songs, because a server's list no longer contains
/// them.
static bool LeadsNowhere(const CloudAdsBanner& banner)
{
    // Only panels that belong to a game mode are checked for songs. A banner without a target, or
    // for another panel, is kept.
    return !banner.screenId.empty() && FindModeOfPanel(banner.screenType) && !FirstSongOf(banner.screenId);
}

std::vector<CloudAdsBanner> LocalAdsBannerController::GatherBanners() const
{
    std::vector<CloudAdsBanner> banners;
    // The switch affects only these banners; events are added below in any case. A loaded catalog
    // wins even if its own list is empty.
    if (GameConfig::LOCAL_ADS_BANNER_ENABLE != 0)
        std::ranges::transform(SongCatalog::ins->songData ? SongCatalog::ins->songData->localAdsBanners
                                                          : localAdsBanners,
                               std::back_inserter(banners), ToBanner);
    std::erase_if(banners,
                  [](const CloudAdsBanner& banner) { return banner.kind == BannerKind::None || LeadsNowhere(banner); });
    // Counted after the filter and before the events are added, so it is also the index of the
    // first event.
    const size_t ofWeeks = banners.size();
    for (const ActiveEventFinder::Event& event : ModeChoice::ins->eventService.FindAllActive())
        banners.push_back({.kind = BannerKind::Local,
                           .Content = event->eventName,
                           .Description = event->eventDescription,
                           .screenType = ActiveEventFinder::BannerScreenType(event->eventType),
                           .screenId = event->eventId});
    // With 3 banners and 2 events, W1 W2 W3 E1 E2 becomes E1 E2 W1 W2 W3. Without events, the
    // rotation starts at the end and changes nothing.
    if (IsStoryFinished())
        std::ranges::rotate(banners, banners.begin() + ofWeeks); // the events come first
    return banners;
}

void LocalAdsBannerController::OnStarted()
{
    std::vector<CloudAdsBanner> banners = GatherBanners();
    if (banners.empty())
        GetObject().SetActive(false);
    else
        adsBanner->Show(std::move(banners));
}

/// Shows how to unlock the week if it is locked, and highlights what can be played and isn't a finished week.
void LocalAdsBannerItemController::ShowProgress(const CloudAdsBanner& banner)
{
    const GameModeRules* rules = FindModeOfPanel(banner.screenType);
    // Stays null for panels that aren't about weeks. Such a card is never locked or completed, so
    // it gets the highlighted look.
    const SongRef song = rules && rules->kind == ModeKind::Weeks ? FirstSongOf(banner.screenId) : nullptr;
    const bool isLocked = song && !Weeks::ins->IsWeekUnlocked(rules->mode, song->week);
    // A locked week gets the plain look, an open one that isn't completed the highlighted look,
    // and a completed one the plain look again.
    const bool isNext = !isLocked && !(song && Weeks::ins->IsWeekCompleted(rules->mode, song->week));
    if (const Ref<Image> back = Get<Image>())
        back->sprite = isNext ? lookOfNext : look;
    // Colour, lock and text are set for both cases, because the same card is reused when the
    // player turns to another banner and would otherwise keep the old state.
    if (const Ref<Button> card = Get<Button>())
        card->colors.normal = isLocked ? ModeLocker::Shade : Color();
    if (lockIcon)
        lockIcon->SetActive(isLocked);
    if (descriptionTxt)
        ShowTranslated(descriptionTxt, isLocked ? "Sing the week before to open this one" : banner.Description);
}

void LocalAdsBannerItemController::Show(const CloudAdsBanner& banner)
{
    CloudAdsBannerItemController::Show(banner);
    if (contentTxt)
        ShowTranslated(contentTxt, banner.Content);
    ShowProgress(banner);
    // Goes on only if the banner has no picture of its own but names a target from which an icon
    // can be found.
    if (!iconLoader || !banner.IconUrl.empty() || banner.screenType.empty() || banner.screenId.empty())
        return;
    const SongRef song = FirstSongOf(banner.screenId);
    // Hidden if no song is found, so that the icon of the banner shown before doesn't remain.
    iconLoader->GetObject().SetActive(song != nullptr);
    if (song) {
        iconLoader->image->SetSprite(song->opCharacterIcon);
        iconLoader->image->SetEnabled(true);
    }
}

void LocalAdsBannerItemController::OnClickLocal()
{
    // Without a target this is an ordinary banner: the click is counted and its link opened.
    if (currentBanner.screenId.empty())
        return OnClick();
    if (currentBanner.screenType == ActiveEventFinder::BannerScreenType(EventType::REGULAR)) {
        const bool isOn = ModeChoice::ins->eventService.FindById(currentBanner.screenId) != nullptr;
        ModeChoice::ins->eventService.SelectEvent(currentBanner.screenId);
        // If the event has just ended, reloads the mode selection, where its banner is gone. The event screen would
        // open the event that was selected before.
        return ModeSelectController::ins->LoadScene(isOn ? std::string(SceneNames::SCENE_EVENT_REGULAR)
                                                         : SceneNames::SCENE_MODE_SELECT());
    }
    // The target is chosen before the panel opens, so that the choice is already in place when the
    // panel appears.
    ChoosePanelTarget(currentBanner.screenType, currentBanner.screenId);
    ModeSelectController::ins->OpenSubScreen(currentBanner.screenType);
}

} // namespace rvx
