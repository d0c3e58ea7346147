/*
 * Turns calls about songs, challenges, banners and the menu into calls of engine::Analytics. A
 * caller gets the one hub from Instance, picks one of its four interfaces and calls a method. The
 * hidden class behind it either hands the arguments straight to Analytics or has Send fill them
 * into an id. These classes hold no data of their own, so no call here depends on an earlier one.
 */
#include "game/core/AnalyticsHub.h"

#include "engine/app/Analytics.h"

#include <fmt/core.h>

namespace rvx {

using engine::Analytics;

namespace {

// Other programs evaluate the ids, so don't correct their spelling.

template<class... A> void Send(std::string_view id, const A&... parts)
{
    // The id is only known at run time, so vformat is used and the compiler doesn't check the
    // placeholders. An id with more {} than there are parts throws fmt::format_error when the
    // event is sent.
    Analytics::Design(fmt::vformat(id, fmt::make_format_args(parts...)));
}

// Both ends of a progression carry a score, its start doesn't.
class GameplayAnalyticsTracker final : public ICustomGameEvent {
public:
    void ProgressionComplete(std::string_view progressionId, int score) override
    {
        Analytics::Progression(Analytics::Status::Complete, progressionId, score);
    }
    void DesignEventWithValue(std::string_view eventId, int value) override
    {
        // A float holds whole numbers exactly only up to 16,777,216. Larger values may be rounded.
        Analytics::Design(eventId, float(value));
    }
    void ProgressionStart(std::string_view progressionId) override
    {
        Analytics::Progression(Analytics::Status::Start, progressionId);
    }
    void OnDownloadFromBackup(std::string_view fileName) override { Send("Download:SongData:FromBackup:{}", fileName); }
    void OnCollectedAchievement(std::string_view achievementId) override
    {
        Send("ICustomGameEvent:OnCollectedAchievement:{}", achievementId);
    }
    void ProgressionFail(std::string_view progressionId, int score) override
    {
        Analytics::Progression(Analytics::Status::Fail, progressionId, score);
    }
};

class AnalyticsDesignEventLogger final : public IChallengeEvent {
public:
    void OnWatchAdsToGetOver(std::string_view challengeId, std::string_view achievementId) override
    {
        Send("IChallengeEvent:OnWatchAdsToGetOver:{}:{}", challengeId, achievementId);
    }
    void OnStartedChallenge(std::string_view challengeId, std::string_view achievementId) override
    {
        Send("IChallengeEvent:OnStartedChallenge:{}:{}", challengeId, achievementId);
    }
    void OnWatchAdsToPlay(std::string_view challengeId, std::string_view achievementId) override
    {
        Send("IChallengeEvent:OnWatchAdsToPlay:{}:{}", challengeId, achievementId);
    }
    void OnChallengeCollected(std::string_view challengeId, std::string_view achievementId) override
    {
        Send("IChallengeEvent:OnChallengeCollected:{}:{}", challengeId, achievementId);
    }
    // Shares its prefix with OnBrokeChallengeWhilePlaying, and only the last part tells them
    // apart: "c1" and "a2" give IChallengeEvent:OnBrokeChallenge:c1:a2:endGame here, and the same
    // with :playing there.
    void OnBrokeChallengeAtEnd(std::string_view challengeId, std::string_view achievementId) override
    {
        Send("IChallengeEvent:OnBrokeChallenge:{}:{}:endGame", challengeId, achievementId);
    }
    void OnBrokeChallengeWhilePlaying(std::string_view challengeId, std::string_view achievementId) override
    {
        Send("IChallengeEvent:OnBrokeChallenge:{}:{}:playing", challengeId, achievementId);
    }
};

// Here a hyphen, not a colon, separates the id from the text before it.
class AnalyticsPrefixEventLogger final : public IBannerAdsEvent {
public:
    void OnBannerClick(std::string_view bannerAdId) override { Send("BannerAds:Click-{}", bannerAdId); }
};

class AnalyticsDesignEventLoggerB final : public INavigationMenu {
public:
    void OnClick(std::string_view menuEntry) override { Send("INavigationMenu:click:{}", menuEntry); }
};

} // namespace

AnalyticsHub& AnalyticsHub::Instance()
{
    // Created by the first call and then kept until the program ends. C++ guarantees that this
    // happens once, even if several threads call at the same time.
    static AnalyticsHub hub;
    return hub;
}

AnalyticsHub::AnalyticsHub()
    : CustomGameEvents(std::make_unique<GameplayAnalyticsTracker>()),
      BannerAdsEvents(std::make_unique<AnalyticsPrefixEventLogger>()),
      ChallengeEvents(std::make_unique<AnalyticsDesignEventLogger>()),
      NavigationMenuEvents(std::make_unique<AnalyticsDesignEventLoggerB>())
{}

} // namespace rvx
