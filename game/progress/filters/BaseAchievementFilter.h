/// Conditions of achievements and challenges. Each answers one question about a play or about what happened around it;
/// files of content put them together:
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

    std::string achievementId; ///< of the achievement that asks: it writes it before each question

    /// Called once for each thing that happens, since it may count.
    virtual bool IsPassed(const IFilterInput& condition) = 0;
    virtual FilterCheckResult Progress() const { return {}; }
    /// For players. Throws where there is none.
    virtual std::string Description() const = 0;
    /// The songs that it asks for are there: a server's list may have dropped them, and then nobody can meet it.
    virtual bool HasSongs() const { return true; }
    /// It, or what it asks, has a picture for the achievement.
    virtual bool IsAvatarAchievementFilter() const;
};

/// Those that look at the numbers of a play.
class IPlayResultFilter {
public:
    virtual ~IPlayResultFilter() = default;
    /// The condition and what the play has of it, green when it is met.
    virtual std::string GetResultLine(const FinishedGameActivity& matchRecorder) const = 0;
    virtual std::string GetInputResultLine(const FinishedGameFilterInput& context) = 0;
    /// Whatever happens in the rest of the play, it can't be met any more.
    virtual bool IsBroken(const FinishedGameActivity& matchRecorder) const = 0;
};

/// Those that know what ~song~, ~week~ and the like stand for in the texts of achievements.
class IKeywordFilter {
public:
    virtual ~IKeywordFilter() = default;
    virtual std::string ReplaceKeywords(std::string text) const = 0;
};

class IAvatarAchievementFilter {
public:
    virtual ~IAvatarAchievementFilter() = default;
    virtual engine::SpriteRef Icon() const = 0; ///< or none
};

/// The record of the play that has ended; none when the input tells of something else.
const FinishedGameActivity* PlayIn(const IFilterInput& condition);
/// Only of one in which notes could be missed.
const FinishedGameActivity* SkilledPlayIn(const IFilterInput& condition);
/// ... and in which the song had its own notes: others may be much easier.
const FinishedGameActivity* SkilledPlayOfSongIn(const IFilterInput& condition);

/// In the colour of what is met, or of what is not.
std::string Marked(bool isMet, std::string_view text);

void ReplaceAll(std::string& text, std::string_view keyword, std::string_view value);

} // namespace rvx
