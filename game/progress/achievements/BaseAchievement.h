/// Achievements: what the player may reach, and when it is reached.
///
///     # content/achievements/clean-strut.asset
///     GeneralAchievement  id=clean-strut  title="Not a Foot Wrong"  icon=ui/achievement/clean
///         rewards=[rewards/coins-50]
///         filters=[{SongFilter targetSpecificSong=yes songId=lamplight-strut} {MissFilter compareModes=EQUALS}]
///         contents=["..." "Play ~songName~ without a miss" ...]    # de en es fr it ja ko pt ru vi zh-CN
#pragma once

#include "game/content/RewardData.h"
#include "game/levels/GameActivity.h"
#include "game/progress/filters/FilterList.h"

#include <string>
#include <vector>

namespace rvx {

class BaseAchievement : public engine::Asset {
public:
    void Describe(engine::Describer&);

    std::string id; ///< key of its progress: never rename one
    engine::SpriteRef icon;
    std::vector<engine::AssetRef<RewardData>> rewards;
    bool usedSongOrWeekSprite = false; ///< shows whom one sings against beside the icon
    std::string title;                 ///< key of its row in the table of texts
    std::string content;               ///< for languages that `contents` doesn't have
    std::vector<std::string> contents;
    FilterList filters; ///< all must hold

    std::string Title() const;
    std::string Content() const;
    FilterCheckResult Progress() const; ///< of what it counts
    bool Collected() const;
    bool UseAvatarAchievementFilter() const;
    /// Throws without such a picture: ask before.
    engine::SpriteRef SecondaryIcon() const;

    /// Whether the list of achievements shows it.
    virtual bool Show() const = 0;
    /// Tells it what has happened, once. True when that has completed it; then it is collected.
    virtual bool Check(const IGameActivity& activity);

protected:
    virtual bool Accepts(const IGameActivity& activity) const = 0;
    /// Asks all of them, also behind one that fails: some count.
    bool PassesFilters(const IGameActivity& activity) const;
    /// With the values of ~songName~ and the like.
    virtual std::string Filled(std::string text) const;

private:
    void TellFiltersWhoAsks() const;
};

using AchievementRef = engine::AssetRef<BaseAchievement>;

/// For songs that were finished, and for events of animations.
class GeneralAchievement final : public BaseAchievement {
public:
    void Describe(engine::Describer&);
    bool show = true;

    bool Show() const override { return show; }
    /// One for each mode that a week of the story opens. Made anew each time; they are never listed.
    static std::vector<AchievementRef> ModeUnlocks();

private:
    bool Accepts(const IGameActivity& activity) const override;
};

/// For finished songs. Nobody hears of it until it is reached.
class HiddenAchievement final : public BaseAchievement {
public:
    void Describe(engine::Describer&);
    bool Show() const override { return Collected(); }

private:
    bool Accepts(const IGameActivity& activity) const override;
};

/// For lost plays.
class LostGameAchievement final : public BaseAchievement {
public:
    void Describe(engine::Describer&);
    bool show = true;

    bool Show() const override { return show; }

private:
    bool Accepts(const IGameActivity& activity) const override;
};

} // namespace rvx
