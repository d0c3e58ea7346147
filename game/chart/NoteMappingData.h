/// How a stage changes the notes of any chart that is played on it: other lanes, tags and sides, notes that are left
/// out, and templates of its own.
#pragma once

#include "engine/object/Asset.h"
#include "engine/object/Object.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace rvx {

struct BoxBaseData;

/// One rule. `noteType` is the side it is for: 0 both, 1 the opponent's, 2 the player's.
struct NoteMappingItem : std::enable_shared_from_this<NoteMappingItem> {
    void Describe(engine::Describer&);

    int id = 0;        ///< lane, or ID_FOR_ALL_NOTE
    int mappingId = 0; ///< the new lane, or ID_FOR_ALL_NOTE to keep it
    std::string tag;
    std::string mappingTag; ///< the new tag, also when it is ""
    int noteType = 0;
    int mappingNoteType = 0; ///< 1 and 2 give the note to that side, -1 leaves it out

    BoxBaseData& ApplyTo(BoxBaseData& note);
};

/// What the notes of a lane and tag look like.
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
    bool isConvertOpToBfId4_7 = true; ///< and the other way round
    float dataOffsetTime = 0;         ///< milliseconds that all notes come later
    std::vector<std::shared_ptr<NoteMappingItem>> listRuntime; ///< added during a song; these win
    std::vector<std::shared_ptr<NoteMappingTemplate>> listNoteTemplate;

    /// The first rule that fits; there is no better or worse.
    std::shared_ptr<NoteMappingItem> FindMappingItem(int noteId, std::string_view noteTag, bool isPlayerSide) const;
    std::shared_ptr<NoteMappingTemplate> FindNoteTemplate(int noteId, std::string_view noteTag,
                                                          bool isPlayerSide) const;
    engine::Ref<engine::Object> GetNoteTemplate(int noteId, std::string_view noteTag, bool isPlayerSide,
                                                bool isLong) const;

    /// Lanes 4 to 7 as the two switches say. Once for each note of a chart.
    void ConvertSide(BoxBaseData& note) const;
    /// Puts the rules of another stage asset behind those added before; equal ones are replaced.
    void MergeRuntime(const NoteMappingData& other);
};

} // namespace rvx
