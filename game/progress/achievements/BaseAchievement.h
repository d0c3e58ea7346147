/// Achievements: what players can reach, and under which conditions.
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
    bool usedSongOrWeekSprite = false; ///< shows the opponent beside the icon
    std::string title;                 ///< key of its row in the table of texts
    std::string content;               ///< for languages that are missing in `contents`
    std::vector<std::string> contents;
    FilterList filters; ///< all must be met

    std::string Title() const;
    std::string Content() const;
    FilterCheckResult Progress() const; ///< the sum of all conditions that count
    bool Collected() const;
    bool UseAvatarAchievementFilter() const;
    /// Returns the picture beside the icon. Throws if UseAvatarAchievementFilter returns false.
    engine::SpriteRef SecondaryIcon() const;

    /// Whether the list of achievements shows it.
    virtual bool Show() const = 0;
    /// Checks an activity, which must happen only once for each. Returns true if it completes the achievement, and
    /// marks the achievement as collected.
    virtual bool Check(const IGameActivity& activity);

protected:
    virtual bool Accepts(const IGameActivity& activity) const = 0;
    /// Checks all conditions, even if one fails, because some of them count.
    bool PassesFilters(const IGameActivity& activity) const;
    /// Replaces ~songName~ and other keywords by their values.
    virtual std::string Filled(std::string text) const;

private:
    void SetFilterAchievementIds() const;
};

using AchievementRef = engine::AssetRef<BaseAchievement>;

/// For finished songs, and for events that animations raise.
class GeneralAchievement final : public BaseAchievement {
public:
    void Describe(engine::Describer&);
    bool show = true;

    bool Show() const override { return show; }
    /// Returns an achievement for each mode that a week of the story unlocks. Each call creates new ones. The list of
    /// achievements never shows them.
    static std::vector<AchievementRef> ModeUnlocks();

private:
    bool Accepts(const IGameActivity& activity) const override;
};

/// For finished songs. The list of achievements only shows it once it is collected.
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
