/*
 * Gives each activity a new id when it is created and, on request, wraps its record or event in a
 * new filter input; finished and lost songs share one input type, while running challenges use the
 * live one.
 */
#include "game/levels/GameActivity.h"

#include "engine/base/Hash.h"
#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(ActionEvent) { FIELDS(eventId) }

using Input = std::shared_ptr<IFilterInput>;

IdentifiedCommand::IdentifiedCommand() : id(engine::NewUuid()) {}

Input FinishedSongActivity::FilterInput() const { return std::make_shared<FinishedGameFilterInput>(record); }
Input LostGameActivity::FilterInput() const { return std::make_shared<FinishedGameFilterInput>(record); }
Input ChallengeGameActivity::FilterInput() const { return std::make_shared<LiveGameFilterInput>(record); }
Input ActionEventActivity::FilterInput() const { return std::make_shared<ActionEventFilterInput>(event); }

} // namespace rvx
