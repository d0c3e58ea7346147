/*
 * Loads the assets and templates of a bundle and examines the charts, events and conversations of
 * its stages. CheckBundle collects the templates that have MapData, and CheckStages then runs the
 * other checks on each of them. The checks return nothing: they log what they find, and a log
 * listener turns an error from any depth, also from the engine's loading, into the result false.
 * It must therefore be set before the first asset is loaded.
 */
#include "tools/bundle/Check.h"

#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/scene/Bundles.h"
#include "game/chart/ChartReader.h"
#include "game/chart/CutMusic.h"
#include "game/play/events/DataEventHandler.h"
#include "game/play/events/EventEffects.h"
#include "game/play/talk/Dialog.h"
#include "game/stage/MapData.h"

#include <algorithm>
#include <fmt/format.h>
#include <stdexcept>

using namespace engine;
using namespace rvx;

namespace {

// A template that was made into an object and has MapData. The path keeps the file's ending and is
// used in messages.
struct Stage {
    std::string path;
    Ref<Object> root;
    Ref<MapData> map;
};

/// The sides that have notes, after the stage has moved notes to the other side or left them out.
struct Sides {
    bool players = false, opponents = false;
};
// Takes the notes by value, because the mapping changes them and the caller still needs the chart
// as it was read.
Sides SidesOf(std::vector<BoxBaseData> notes, const NoteMappingData* mapping)
{
    Sides sides;
    for (BoxBaseData& note : notes) {
        if (mapping) {
            // Comes before the search for a rule, since that search depends on the side the note
            // is on now.
            mapping->ConvertSide(note);
            if (const auto rule = mapping->FindMappingItem(note.note_id, note.note_tag, note.mustHitSection))
                rule->ApplyTo(note);
        }
        // Notes with a negative id and skipped notes count for neither side.
        if (note.note_id >= 0 && !note.isSkip)
            (note.mustHitSection ? sides.players : sides.opponents) = true;
    }
    return sides;
}

// Works with what either chart reader returns, as long as it has notes. An unreadable chart ends
// the check, but the other two problems can both be reported for one chart.
template<class Chart> void CheckChart(const std::string& name, const Result<Chart>& chart, const MapData& map)
{
    if (!chart)
        return LogError("The chart {}: {}", name, chart.Message());
    const Sides sides = SidesOf(chart->notes, map.noteMappingData.get());
    // If only the opponent has notes, the message gets the addition that the song is always lost;
    // if nobody has any, it stays short.
    if (!sides.players)
        LogError("The chart {} has no notes{}", name,
                 sides.opponents ? " for the player, so the song is always lost" : "");
    if (map.musicInst && IsMusicCut(chart->notes, float(map.musicInst->Length())))
        LogError("The chart {} has many notes after the end of {}, which is {:.1f} s long", name, map.musicInst->Name(),
                 map.musicInst->Length());
}

void CheckNotes(const MapData& map)
{
    for (const std::shared_ptr<TextAsset>& file : map.noteDatas) {
        if (!file)
            continue; // loading the stage has logged an error
        // The format is recognised by the text itself, not by the file's name.
        if (IsSectionChart(file->text))
            CheckChart(file->name, ReadSectionChart(file->text), map);
        else
            CheckChart(file->name, ReadTrackChart(file->text), map);
    }
}

// Looks for triggers that change a character to a singer the stage doesn't have. This gives a
// warning, so the bundle still passes.
void CheckEvents(const Stage& stage)
{
    const Ref<DataEventHandler> events = stage.root->GetInChildren<DataEventHandler>(true);
    if (!events)
        return;
    events->PrepareEvents();
    for (const NoteEventItemRef& item : events->listNoteEvents) {
        if (!item || item->triggerType != NoteTriggerType::Change_Character || FindNextSinger(*stage.map, *item))
            continue;
        // A trigger that no event of the data matches is left unreported. Otherwise the first
        // match supplies the file and the moment for the message, so there is one warning for each
        // trigger however many events match.
        const auto first = std::ranges::find_if(events->listNoteEventsDataRuntime, [&](const NoteEventData& event) {
            return item->Matches(NoteEventType::DATA_MUSIC_TRIGGER, event.id, event.tag, event.mustHitSection);
        });
        if (first != events->listNoteEventsDataRuntime.end())
            LogWarning("Events of {}: \"{}\" ({}): the stage has no singer \"{}\" for the role \"{}\"",
                       first->file.empty() ? stage.path : first->file, item->eventName, first->Moment(),
                       item->mappingEventData2, item->mappingEventData1);
    }
}

/// Checks the texts of a dialog box in all languages that the bundle has.
void CheckTalk(Package& bundle, const Dialog& box)
{
    if (box.dialogTextId.empty())
        return;
    const std::string path = "maps/" + box.dialogTextId;
    for (const std::string& file : Bundles::Names(bundle)) {
        const std::string name = file.substr(0, file.rfind('.'));
        // For the id "intro" this accepts "maps/intro" and "maps/intro-de", but not "maps/intro2".
        if (name != path && !name.starts_with(path + "-"))
            continue;
        const std::shared_ptr<TextAsset> source = bundle.Load<TextAsset>(name);
        // A file that didn't load as text becomes an Error as well, so both failures are reported
        // by the same branch below.
        const Result<DialogText> text = source ? DialogText::Read(source->text) : Error{"it is no text"};
        if (text)
            box.Check(*text, name);
        else
            LogError("The conversation {} can't be read: {}", name, text.Message());
    }
}

/// A stage without notes may be the base of others, but not the only one in a bundle, and not one that has music.
void CheckStages(Package& bundle, const std::vector<Stage>& stages)
{
    // Must be known before the loop, because whether a stage may lack notes depends on the others.
    // A silent stage without notes is accepted beside one with notes, but reported if it is alone.
    const bool hasSong = std::ranges::any_of(stages, [](const Stage& stage) { return !stage.map->noteDatas.empty(); });
    for (const Stage& stage : stages) {
        if (stage.map->noteDatas.empty() && (stage.map->musicInst || !hasSong))
            LogError("{}: the song has no notes: name its charts in the noteDatas of MapData", stage.path);
        CheckNotes(*stage.map);
        CheckEvents(stage);
        for (const Ref<Dialog>& box : stage.root->AllInChildren<Dialog>(true))
            CheckTalk(bundle, *box);
    }
}

} // namespace

// Throws if the bundle can't be opened at all; problems inside it are logged and give false.
bool CheckBundle(const std::string& file)
{
    const Result<BundleRef> opened = Bundles::Open(file);
    if (!opened)
        throw std::runtime_error(opened.Message());
    // The shared pointer keeps the package alive during the checks.
    const std::shared_ptr<Package> bundle = opened->lock();
    bool isRight = true;
    // Warnings are below Error and leave the result alone. Because of &= a later harmless message
    // can't undo an earlier error.
    SetLogListener([&](LogLevel level, std::string_view) { isRight &= level < LogLevel::Error; });
    std::vector<Stage> stages;
    for (const std::string& name : Bundles::Names(*bundle)) {
        const std::string path = name.substr(0, name.rfind('.'));
        // The asset itself isn't needed: it is loaded for the errors that this may log.
        if (name.ends_with(".asset"))
            (void)bundle->Load<Asset>(path);
        else if (const Ref<Object> made = name.ends_with(".template") ? bundle->Template(path) : Ref<Object>())
            if (const Ref<MapData> map = made->Get<MapData>())
                stages.push_back({name, made, map});
    }
    CheckStages(*bundle, stages);
    SetLogListener({});
    return isRight;
}
