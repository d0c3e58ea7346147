/*
 * Finds the rule or template for a note by lane, tag and side, and applies rules to notes. All
 * lookups go through FirstFor, so the order of the lists decides between several entries that
 * match. A rule must be looked up before ApplyTo runs, because ApplyTo overwrites the values that
 * the lookup compares. MergeRuntime changes listRuntime and leaves `list` alone.
 */
#include "game/chart/NoteMappingData.h"

#include "engine/object/Describe.h"
#include "game/chart/BoxBaseData.h"

#include <algorithm>

namespace rvx {

DESCRIBE(NoteMappingItem)
{
    FIELDS(id, mappingId, tag, mappingTag, noteType, mappingNoteType)
    OPEN_CLASS()
}

DESCRIBE(NoteMappingTemplate)
{
    FIELDS(id, tag, noteTemplate, noteTemplateLong, isShortNoteOnly, noteType)
    OPEN_CLASS()
}

DESCRIBE(NoteMappingData)
{
    FIELDS(list, isConvertBfToOpId4_7, isConvertOpToBfId4_7, dataOffsetTime, listNoteTemplate)
    RUNTIME(listRuntime)
    OPEN_CLASS()
}

namespace {

constexpr int BothSides = 0, OpponentSide = 1, PlayerSide = 2, LeftOut = -1;

/// Returns the first entry for this note in a list of rules or of templates, or null.
template<class Entry>
std::shared_ptr<Entry> FirstFor(const std::vector<std::shared_ptr<Entry>>& list, int noteId, std::string_view noteTag,
                                bool isPlayerSide)
{
    // Tags must be equal, so an entry with an empty tag matches only notes without one.
    // ID_FOR_ALL_NOTE replaces the comparison of lanes, but not that of tags or sides.
    for (const std::shared_ptr<Entry>& entry : list) {
        if (!entry || entry->tag != noteTag)
            continue;
        bool lane = entry->id == NoteMappingData::ID_FOR_ALL_NOTE || entry->id == noteId;
        bool side = entry->noteType == BothSides || entry->noteType == (isPlayerSide ? PlayerSide : OpponentSide);
        if (lane && side)
            return entry;
    }
    return {};
}

} // namespace

BoxBaseData& NoteMappingItem::ApplyTo(BoxBaseData& note)
{
    if (mappingId != NoteMappingData::ID_FOR_ALL_NOTE)
        note.note_id = mappingId;
    note.note_tag = mappingTag;
    // A mappingNoteType of 0 leaves the side as it is. A removed note is only marked with isSkip
    // and stays wherever it is stored.
    if (mappingNoteType == LeftOut)
        note.isSkip = true;
    else if (mappingNoteType == OpponentSide || mappingNoteType == PlayerSide)
        note.mustHitSection = mappingNoteType == PlayerSide;
    note.isMapped = true;
    // Requires that a shared_ptr owns this rule, because otherwise shared_from_this() throws
    // std::bad_weak_ptr.
    note.mappingItem = shared_from_this();
    return note;
}

engine::Ref<engine::Object> NoteMappingTemplate::GetTemplate(bool isLong) const
{
    return isLong && !isShortNoteOnly ? noteTemplateLong : noteTemplate;
}

std::shared_ptr<NoteMappingItem> NoteMappingData::FindMappingItem(int noteId, std::string_view noteTag,
                                                                  bool isPlayerSide) const
{
    auto added = FirstFor(listRuntime, noteId, noteTag, isPlayerSide);
    return added ? added : FirstFor(list, noteId, noteTag, isPlayerSide);
}

std::shared_ptr<NoteMappingTemplate> NoteMappingData::FindNoteTemplate(int noteId, std::string_view noteTag,
                                                                       bool isPlayerSide) const
{
    return FirstFor(listNoteTemplate, noteId, noteTag, isPlayerSide);
}

engine::Ref<engine::Object> NoteMappingData::GetNoteTemplate(int noteId, std::string_view noteTag, bool isPlayerSide,
                                                             bool isLong) const
{
    auto entry = FindNoteTemplate(noteId, noteTag, isPlayerSide);
    return entry ? entry->GetTemplate(isLong) : engine::Ref<engine::Object>();
}

void NoteMappingData::ConvertSide(BoxBaseData& note) const
{
    // Only the side changes: with the switch on, a player's note in lane 5 becomes the opponent's
    // but keeps lane 5.
    bool isOn = note.mustHitSection ? isConvertBfToOpId4_7 : isConvertOpToBfId4_7;
    if (isOn && note.note_id >= 4 && note.note_id <= 7)
        note.mustHitSection = !note.mustHitSection;
}

void NoteMappingData::MergeRuntime(const NoteMappingData& other)
{
    auto isReplaced = [&other](const auto& old) {
        return std::ranges::any_of(other.list, [&old](const auto& rule) {
            return rule && rule->id == old->id && rule->tag == old->tag && rule->noteType == old->noteType;
        });
    };
    // Old rules are erased first, so merging the same asset twice doesn't double its rules.
    // isReplaced dereferences each old rule, which is why the copy below leaves out null entries.
    std::erase_if(listRuntime, isReplaced);
    std::ranges::copy_if(other.list, std::back_inserter(listRuntime), [](const auto& rule) { return rule != nullptr; });
}

} // namespace rvx
