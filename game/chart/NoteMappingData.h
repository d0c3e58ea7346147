/// Changes the notes of any chart that is played on a stage: gives them other lanes, tags, sides or templates, or
/// removes them.
#pragma once

#include "engine/object/Asset.h"
#include "engine/object/Object.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace rvx {

struct BoxBaseData;

/// A rule for the notes with one lane and tag. `noteType` is the side whose notes it changes: 0 both, 1 the opponent's,
/// 2 the player's.
struct NoteMappingItem : std::enable_shared_from_this<NoteMappingItem> {
    void Describe(engine::Describer&);

    int id = 0;        ///< lane, or ID_FOR_ALL_NOTE
    int mappingId = 0; ///< the new lane, or ID_FOR_ALL_NOTE to keep it
    std::string tag;
    std::string mappingTag; ///< the new tag; "" removes the old one
    int noteType = 0;
    int mappingNoteType = 0; ///< 1: gives the note to the opponent, 2: to the player, -1: removes it

    BoxBaseData& ApplyTo(BoxBaseData& note);
};

/// The templates for the notes with one lane and tag.
struct NoteMappingTemplate {
    void Describe(engine::Describer&);

    int id = 0;
    std::string tag;
    engine::Ref<engine::Object> noteTemplate;
    engine::Ref<engine::Object> noteTemplateLong;
    bool isShortNoteOnly = false; ///< long notes are shown as short ones
    int noteType = 0;

    engine::Ref<engine::Object> GetTemplate(bool isLong) const;
};

class NoteMappingData : public engine::Asset {
public:
    void Describe(engine::Describer&);

    static constexpr int ID_FOR_ALL_NOTE = -2;

    std::vector<std::shared_ptr<NoteMappingItem>> list;
    bool isConvertBfToOpId4_7 = true; ///< the player's notes in lanes 4 to 7 belong to the opponent
    bool isConvertOpToBfId4_7 = true; ///< the opponent's notes in lanes 4 to 7 belong to the player
    float dataOffsetTime = 0;         ///< delay of the notes in milliseconds
    /// Rules that were added during a song. They are used before those of `list`.
    std::vector<std::shared_ptr<NoteMappingItem>> listRuntime;
    std::vector<std::shared_ptr<NoteMappingTemplate>> listNoteTemplate;

    /// Returns the first rule that matches, even if a later one matches more exactly. Returns null if there is none.
    std::shared_ptr<NoteMappingItem> FindMappingItem(int noteId, std::string_view noteTag, bool isPlayerSide) const;
    std::shared_ptr<NoteMappingTemplate> FindNoteTemplate(int noteId, std::string_view noteTag,
                                                          bool isPlayerSide) const;
    engine::Ref<engine::Object> GetNoteTemplate(int noteId, std::string_view noteTag, bool isPlayerSide,
                                                bool isLong) const;

    /// Gives a note in lanes 4 to 7 to the other side, if isConvertBfToOpId4_7 or isConvertOpToBfId4_7 says so. Must be
    /// called only once for each note, because a second call could change the side back.
    void ConvertSide(BoxBaseData& note) const;
    /// Appends the rules of another asset to listRuntime. They replace rules for the same lane, tag and side.
    void MergeRuntime(const NoteMappingData& other);
};

} // namespace rvx
