/// Conditions of achievements and challenges. Each one checks a single fact about a play or about an event in it.
/// Content files combine them:
///
///     filters=[{MissFilter totalMiss=0 compareModes=EQUALS} {ScoreFilter score=20000 compareModes=MORE_THAN}]
#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/object/Asset.h"
#include "game/core/CommonUtils.h"
#include "game/levels/FilterInput.h"

#include <string>
#include <string_view>
#include <vector>

namespace rvx {

class BaseAchievementFilter : public engine::Asset {
public:
    void Describe(engine::Describer&);

    std::string achievementId; ///< of the achievement that is being checked; it sets this id before each check

    /// Returns whether the condition is met. Called at most once for each activity, because some conditions count.
    virtual bool IsPassed(const IFilterInput& condition) = 0;
    virtual FilterCheckResult Progress() const { return {}; }
    /// Returns a text for players. Throws if the condition has none.
    virtual std::string Description() const = 0;
    /// Returns false if no song list contains a song that the condition needs. Nobody can meet it then.
    virtual bool HasSongs() const { return true; }
    /// Returns whether the condition or one of its targets has a picture for the achievement.
    virtual bool IsAvatarAchievementFilter() const;
};

/// Conditions that check the result of a play.
class IPlayResultFilter {
public:
    virtual ~IPlayResultFilter() = default;
    /// Returns a line with the condition and the current state of the play, green if the condition is met.
    /// GetInputResultLine does the same after a play that wasn't ended early.
    virtual std::string GetResultLine(const FinishedGameActivity& matchRecorder) const = 0;
    virtual std::string GetInputResultLine(const FinishedGameFilterInput& context) = 0;
    /// Returns true if the condition can't be met any more, whatever happens in the rest of the play.
    virtual bool IsBroken(const FinishedGameActivity& matchRecorder) const = 0;
};

/// Conditions that replace keywords like ~songName~ and ~week~ in the texts of achievements.
class IKeywordFilter {
public:
    virtual ~IKeywordFilter() = default;
    virtual std::string ReplaceKeywords(std::string text) const = 0;
};

class IAvatarAchievementFilter {
public:
    virtual ~IAvatarAchievementFilter() = default;
    virtual engine::SpriteRef Icon() const = 0; ///< may be null
};

/// Returns the record of the play that has ended, or null if the input tells of something else.
const FinishedGameActivity* PlayIn(const IFilterInput& condition);
/// Does the same, but returns null if no note could be missed in the play.
const FinishedGameActivity* SkilledPlayIn(const IFilterInput& condition);
/// Does the same, but also returns null if the song was played with the notes of another song, because those may be
/// much easier.
const FinishedGameActivity* SkilledPlayOfSongIn(const IFilterInput& condition);

/// Returns the text in the colour for conditions that are met, or for those that aren't.
std::string Marked(bool isMet, std::string_view text);

void ReplaceAll(std::string& text, std::string_view keyword, std::string_view value);

} // namespace rvx
