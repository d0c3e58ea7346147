/*
 * Finds the play inside an input, colours lines and replaces keywords for the conditions. The play
 * lookups build on each other and pass null on, so a condition tests only the last result.
 */
#include "game/progress/filters/BaseAchievementFilter.h"

#include "engine/object/Describe.h"

#include <fmt/core.h>

namespace rvx {

DESCRIBE(BaseAchievementFilter) { RUNTIME(achievementId) }

bool BaseAchievementFilter::IsAvatarAchievementFilter() const
{
    return dynamic_cast<const IAvatarAchievementFilter*>(this);
}

const FinishedGameActivity* PlayIn(const IFilterInput& condition)
{
    auto* input = dynamic_cast<const FinishedGameFilterInput*>(&condition);
    // The pointer doesn't own the record, so it must not be kept longer than the input.
    return input ? input->record.get() : nullptr;
}

const FinishedGameActivity* SkilledPlayIn(const IFilterInput& condition)
{
    const FinishedGameActivity* play = PlayIn(condition);
    return play && play->TakesSkill() ? play : nullptr;
}

const FinishedGameActivity* SkilledPlayOfSongIn(const IFilterInput& condition)
{
    const FinishedGameActivity* play = SkilledPlayIn(condition);
    return play && play->HasOwnNotes() ? play : nullptr;
}

std::string Marked(bool isMet, std::string_view text)
{
    return fmt::format("<color={}>{}</color>", isMet ? FilterColors::Green : FilterColors::Red, text);
}

void ReplaceAll(std::string& text, std::string_view keyword, std::string_view value)
{
    // Goes on behind the inserted value, so a value that contains the keyword isn't replaced
    // again: a to aa turns ba into baa and ends. The keyword must not be empty.
    for (size_t at = text.find(keyword); at != std::string::npos; at = text.find(keyword, at + value.size()))
        text.replace(at, keyword.size(), value);
}

} // namespace rvx
