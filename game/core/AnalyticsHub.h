/// The analytics events of the game, grouped by subject. Each call sends one event. The arguments are inserted into the
/// event's id unchanged.
///
///     AnalyticsHub::Instance().NavigationMenuEvents->OnClick("FreePlay");
#pragma once

#include <memory>
#include <string_view>

namespace rvx {

// The common base of the event interfaces. The hub owns its trackers through pointers to these
// interfaces, so the destructor has to be virtual for the derived object to be destroyed
// correctly.
class IAnalyticsTracker {
public:
    virtual ~IAnalyticsTracker() = default;
};

/// Songs, downloads, prize draws and achievements.
class ICustomGameEvent : public IAnalyticsTracker {
public:
    virtual void ProgressionComplete(std::string_view progressionId, int score) = 0;
    // The caller supplies the whole event id here. No prefix is added, unlike in the two methods
    // whose names start with On.
    virtual void DesignEventWithValue(std::string_view eventId, int value) = 0;
    virtual void ProgressionStart(std::string_view progressionId) = 0;
    virtual void OnDownloadFromBackup(std::string_view fileName) = 0;
    virtual void OnCollectedAchievement(std::string_view achievementId) = 0;
    virtual void ProgressionFail(std::string_view progressionId, int score) = 0;
};

// Each method takes the challenge first and the achievement second. Both are plain texts, so the
// compiler doesn't notice if they are swapped, and the event's id would then name them in the
// wrong order.
class IChallengeEvent : public IAnalyticsTracker {
public:
    virtual void OnWatchAdsToGetOver(std::string_view challengeId, std::string_view achievementId) = 0;
    virtual void OnStartedChallenge(std::string_view challengeId, std::string_view achievementId) = 0;
    virtual void OnWatchAdsToPlay(std::string_view challengeId, std::string_view achievementId) = 0;
    virtual void OnChallengeCollected(std::string_view challengeId, std::string_view achievementId) = 0;
    virtual void OnBrokeChallengeAtEnd(std::string_view challengeId, std::string_view achievementId) = 0;
    virtual void OnBrokeChallengeWhilePlaying(std::string_view challengeId, std::string_view achievementId) = 0;
};

class IBannerAdsEvent : public IAnalyticsTracker {
public:
    virtual void OnBannerClick(std::string_view bannerAdId) = 0;
};

class INavigationMenu : public IAnalyticsTracker {
public:
    virtual void OnClick(std::string_view menuEntry) = 0;
};

// The single access point to the trackers. The constructor is private, so Instance is the only way
// to get a hub.
class AnalyticsHub {
public:
    static AnalyticsHub& Instance();

    // The pointers are const and set in the constructor, so a tracker can't be replaced or
    // released while the hub exists. They also make the hub impossible to copy.
    const std::unique_ptr<ICustomGameEvent> CustomGameEvents;
    const std::unique_ptr<IBannerAdsEvent> BannerAdsEvents;
    const std::unique_ptr<IChallengeEvent> ChallengeEvents;
    const std::unique_ptr<INavigationMenu> NavigationMenuEvents;

private:
    AnalyticsHub();
};

} // namespace rvx
