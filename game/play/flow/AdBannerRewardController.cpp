#include "game/play/flow/AdBannerRewardController.h"

#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "game/ads/MediationAdsManager.h"
#include "game/core/GameClock.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/play/GameController.h"
#include "game/play/GameStatic.h"
#include "game/play/flow/Pausing.h"
#include "game/ui/SceneNames.h"
#include "game/ui/dialogs/CommonPopup.h"

#include <fmt/format.h>

namespace rvx {

using namespace engine;

DESCRIBE(AdBannerRewardController) { RUNTIME(isGetReward) }

/// Clears a click from an earlier run of the program, because the player won't return from it.
void AdBannerRewardController::OnCreated()
{
    current = this;
    PlayerDataPrefs::SetLastTimeOutGame("");
}

/// Returns the current play, or null if its scene doesn't give this reward.
static Ref<GameController> Play()
{
    const bool takesPart = SceneNames::IsSceneCanGetRewardFromBannerAd(World::Get().ActiveScene());
    return takesPart && GameStatic::ins ? GameStatic::ins->gameController : Ref<GameController>();
}

/// Returns true if the play is running or about to start. The latter counts too, because the song would otherwise begin
/// without the player.
static bool IsUnderWay(const GameController& play) { return play.isPlaying() || play.isPreparing(); }

void AdBannerRewardController::SetTimeClickBanner()
{
    const Ref<GameController> play = Play();
    // the game may stay visible beside the browser, so the banner can be clicked again
    const bool counts = play && (isHeld || IsUnderWay(*play));
    PlayerDataPrefs::SetLastTimeOutGame(counts ? GameClock::Now().Write(DateForm::General) : "");
}

/// Returns when the player clicked a banner. Returns nothing without a click, or if the player hasn't played often
/// enough to get the reward.
static std::optional<DateTime> ClickedAt()
{
    const bool takesPart =
        Play() && PlayerDataPrefs::GetNumberTimePlayGame() >= GameConfig::NUMBER_TIME_PLAY_GAME_TO_SHOW_BANNER_REWARD;
    return takesPart ? DateTime::Parse(PlayerDataPrefs::GetLastTimeOutGame()) : std::nullopt;
}

void AdBannerRewardController::Hold(GameController& play)
{
    if (!IsUnderWay(play))
        return;
    play.pausing.PausePlayAndTime();
    isHeld = true;
}

/// With a mediation network the play isn't held, and pauses as usual when the player leaves.
bool AdBannerRewardController::HoldPlay()
{
    if (AdsManager::ins.As<MediationAdsManager>() || isGetReward || !ClickedAt())
        return false;
    Hold(*Play());
    return true;
}

void AdBannerRewardController::CheckAndShowPopupAfterClickBanner()
{
    const std::optional<DateTime> left = ClickedAt();
    // The click is only valid for the first return, even if another screen is open by then. Otherwise the next song
    // wouldn't pause when the player leaves it.
    PlayerDataPrefs::SetLastTimeOutGame("");
    if (!left || isGetReward)
        return;
    const bool isAsked = CommonPopup::ins()->IsShown(); // another dialog is open, and the play waits for its answer
    if (isHeld || !isAsked)
        ShowAwayTime(int((GameClock::Now() - *left).Seconds()));
}

void AdBannerRewardController::ShowAwayTime(int seconds)
{
    const int needed = GameConfig::TIME_OUT_GAME_AFTER_CLICK_BANNER;
    const Ref<GameController> play = Play();
    Hold(*play); // it may not be held yet, because it was still loading
    isGetReward = seconds >= needed;
    auto goOn = [play, wasHeld = std::exchange(isHeld, false), hasReward = isGetReward] {
        CommonPopup::ins()->Hide();
        if (!wasHeld || !play)
            return;
        Time::SetScale(play->gameSpeed);
        if (hasReward)
            play->ResumeGameAndGetReward();
        else
            play->ResumeGame();
    };
    const std::string& message = Translated(isGetReward ? "\nYou are out game {0}\nYou are received a lucky star item!"
                                                        : "\nYou are out game {0}\n");
    const std::string away = fmt::format("<color=#ff0000>{}/{}s</color>", seconds, needed);
    CommonPopup::ins()->Show(Translated("PAUSE TIME"), fmt::format(fmt::runtime(message), away), Translated("OK"),
                             {this, goOn}, false); // called even if the play is over by then
}

} // namespace rvx
