/*
 * Turns the items or files of a stage into a list of moments and triggers each moment when the
 * song reaches it. Enter prepares this list and hands the items to EventHandler; after that,
 * OnFrame passes the music's time to TriggerEvent on each frame while music plays. An entry in the
 * list says when something happens, and the item with the same id, tag and section says what
 * happens, so both must keep matching. The mark on each entry that it is done is shared by
 * triggering, jumping and skipping, which keeps them from repeating each other's events.
 */
#include "game/play/events/DataEventHandler.h"

#include "engine/base/Log.h"
#include "engine/base/Unicode.h"
#include "engine/motion/Animator.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "game/chart/events/EventImport.h"
#include "game/chart/events/LuaEventScriptConverter.h"
#include "game/core/FrameOrder.h"
#include "game/data/SettingController.h"
#include "game/play/GameController.h"
#include "game/play/events/EventEffects.h"
#include "game/play/events/EventHandler.h"
#include "game/play/music/MusicController.h"
#include "game/stage/MapData.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <span>
#include <tuple>

namespace rvx {

using namespace engine;

DESCRIBE(DataEventHandler)
{
    OPEN_CLASS()
    FIELDS(listNoteEvents, asset, isConvertEventV1ToV2, eventJsonV2, eventLua, listBPMChanged, isShakePostion)
    FIELDS(isShakeRotation, isShakeScale, testGameConfig)
    RUNTIME(listNoteEventsDataRuntime)
    CALLABLE(TriggerEvent, SkipEventToTime)
    ORDER(FrameOrder::Beats)
}

// Loading the events

void DataEventHandler::Enter(Object& stage)
{
    Ref<DataEventHandler> events = stage.GetInChildren<DataEventHandler>(true);
    if (!events)
        events = ins;
    if (!events || !EventHandler::ins)
        return;
    ins = events;
    events->PrepareEvents();
    // Must come after PrepareEvents, which may add items for events from files.
    EventHandler::ins->AppendNoteEventListener(events->listNoteEvents);
}

void DataEventHandler::TakeFiles(Object& stage, const Object& from)
{
    const Ref<DataEventHandler> source = from.GetInChildren<DataEventHandler>(true);
    Ref<DataEventHandler> events = stage.GetInChildren<DataEventHandler>(true);
    // A handler on a child object belongs to the song of that stage, not to the stage itself.
    if (events && &events->GetObject() != &stage) {
        DestroyNow(&events->GetObject());
        events = nullptr;
    }
    if (source && &source->GetObject() != &from) {
        // The child is copied as a whole, together with its own items, so no files need to be
        // taken over.
        Instantiate(Ref<Object>(&source->GetObject()), &stage);
        return;
    }
    if (!events && source)
        events = stage.Add<DataEventHandler>();
    if (!events)
        return;
    // Without a source the files are cleared, so that the stage doesn't go on with those of
    // another song. The items in listNoteEvents stay.
    events->asset = source ? source->asset : nullptr;
    events->isConvertEventV1ToV2 = source && source->isConvertEventV1ToV2;
    events->eventJsonV2 = source ? source->eventJsonV2 : nullptr;
    events->eventLua = source ? source->eventLua : nullptr;
    events->listBPMChanged = source ? source->listBPMChanged : std::vector<BPMInfo>();
}

void DataEventHandler::PrepareEvents()
{
    ExportNoteEventData();
    if (listNoteEventsDataRuntime.empty())
        ReadFiles();
}

void DataEventHandler::ExportNoteEventData()
{
    std::vector<NoteEventData>& events = listNoteEventsDataRuntime;
    // Starts afresh, so that preparing the same handler again doesn't double its events.
    events.clear();
    for (const NoteEventItemRef& item : listNoteEvents) {
        if (!item)
            continue;
        if (item->noteTag.empty() && item->eventType == NoteEventType::DATA_MUSIC_TRIGGER)
            item->UpdateNoteTag(); // events with the same tag would all trigger the first item that has it
        const SongEvent event{item->noteID,     item->noteTag,    item->eventName,     item->eventData1,
                              item->eventData2, item->eventData3, item->mustHitSection};
        // Each time, step and beat becomes an entry of its own, with -1 for the kinds that aren't
        // set. An item with the startTimes 10 and 20 and the beat 8 gives three entries.
        for (float time : item->startTimes)
            events.emplace_back(event, time);
        for (int step : item->curSteps)
            events.emplace_back(event, -1.0f, step);
        for (int beat : item->curBeats)
            events.emplace_back(event, -1.0f, -1, beat);
    }
    // Entries with a step or a beat have the time -1 and so come first here. Code that needs the
    // real order sorts by MomentOf.
    std::ranges::stable_sort(events, {}, &NoteEventData::startTime);
}

void DataEventHandler::ReadFiles()
{
    // Notes the file's name in each event, so that the log can say where an unknown event comes
    // from.
    auto add = [this](const TextAsset& file, std::vector<NoteEventData> events) {
        for (NoteEventData& event : events)
            event.file = file.name;
        std::ranges::move(events, std::back_inserter(listNoteEventsDataRuntime));
    };
    // The three files don't exclude each other: the events of all that are set are joined in this
    // order.
    if (asset)
        add(*asset, EventsOfChart(*asset, isConvertEventV1ToV2));
    if (eventJsonV2)
        add(*eventJsonV2, EventsOfFile(*eventJsonV2));
    if (eventLua)
        add(*eventLua, LuaEventScriptConverter(listBPMChanged, eventLua->name).Convert(eventLua->text));
    if (listNoteEventsDataRuntime.size() > MostSongEvents) {
        LogWarning("The song has {} events, but only the first {} are used", listNoteEventsDataRuntime.size(),
                   MostSongEvents);
        // Cuts from the end of the joined list, so the script's events are dropped first.
        listNoteEventsDataRuntime.resize(MostSongEvents);
    }
    // Comes after the cut, so that no items are made for dropped events.
    ListenToAll();
}

/// Adds an item for each event that no item of the stage matches. Such an item does what the name of the event says. If
/// the game doesn't know the name either, logs it.
void DataEventHandler::ListenToAll()
{
    // The loop below appends to the same list. Only the first `own` items count as the stage's,
    // not those added for earlier events.
    const size_t own = listNoteEvents.size();
    const auto isKnown = [&](const NoteEventData& event) {
        return std::ranges::any_of(std::span(listNoteEvents).first(own), [&](const NoteEventItemRef& item) {
            return item && item->Matches(NoteEventType::DATA_MUSIC_TRIGGER, event.id, event.tag, event.mustHitSection);
        });
    };
    std::set<std::string> unknown;
    // The views point into the tags in listNoteEventsDataRuntime, so that list must not grow and a
    // tag must not change once it is entered here.
    std::set<std::tuple<int, std::string_view, bool>> heard;
    for (NoteEventData& event : listNoteEventsDataRuntime) {
        if (isKnown(event))
            continue;
        auto item = std::make_shared<NoteEventItem>(event);
        if (item->triggerType == NoteTriggerType::None) {
            const bool isNote = event.id >= 0; // charts may also have notes, which need no event
            if (!isNote && unknown.insert(item->eventName).second)
                LogWarning("Events of {}: nothing happens at \"{}\" ({}): neither the stage nor the game knows it",
                           event.file, item->eventName, event.Moment());
            continue;
        }
        // tags in files don't contain all values, and events with the same tag would all trigger the first item
        item->UpdateNoteTag();
        // The event takes over the item's new tag, because the item is later looked up by it.
        event.tag = item->noteTag;
        // Equal events share one item: three with the same id, tag and section add one item, which
        // is triggered three times.
        if (heard.emplace(event.id, event.tag, event.mustHitSection).second)
            listNoteEvents.push_back(std::move(item));
    }
}

// During the song

void DataEventHandler::OnFrame()
{
    const Ref<GameController> play = GameController::THIS;
    // before the music starts, only the notes move
    const bool hasMusic = play && play->isPlaying() && play->timeUntilMusicStart <= 0;
    if (hasMusic && !listNoteEvents.empty())
        TriggerEvent(play->musicController->GetCurrentTimePlay());
}

static Ref<MusicController> Clock()
{
    return GameController::THIS ? GameController::THIS->musicController : Ref<MusicController>();
}

float DataEventHandler::MomentOf(const NoteEventData& event)
{
    const Ref<MusicController> clock = Clock();
    // Without a clock, an event set to a step or a beat keeps its negative time.
    if (event.startTime >= 0 || !clock)
        return event.startTime;
    // A step takes precedence over a beat, and a beat has four steps, so beat 8 is step 32. At a
    // constant 0.125 seconds per step, that is 4 seconds.
    const float step = float(event.curStep >= 0 ? event.curStep : event.curBeat * 4);
    const Ref<LevelData>& chart = clock->levelData;
    const bool changes = chart && !chart->listBPMChanged.empty();
    const float time =
        changes ? TimeOfStep(chart->listBPMChanged, step, chart->TempoField()) : step * clock->stepCrochet();
    // A value such as NaN would break the sorting by moment, so it counts as the start of the
    // song.
    return std::isfinite(time) ? time : 0;
}

static void SortByMoment(std::vector<NoteEventData*>& events)
{
    if (events.size() > 1)
        std::ranges::stable_sort(events, {},
                                 [](const NoteEventData* event) { return DataEventHandler::MomentOf(*event); });
}

std::vector<NoteEventData*> DataEventHandler::DueAt(float time)
{
    // The pointers lead into listNoteEventsDataRuntime and hold only until that list is changed.
    std::vector<NoteEventData*> due;
    const Ref<MusicController> clock = Clock();
    if (!clock)
        return due;
    // `time` is compared only with start times. Steps and beats are compared with the clock's
    // current ones: at step 100, an event at step 100 is due whatever `time` says.
    for (NoteEventData& event : listNoteEventsDataRuntime)
        if (!event.isTrigger && ((event.startTime >= 0 && event.startTime <= time) ||
                                 (event.curStep >= 0 && event.curStep <= clock->currentStep) ||
                                 (event.curBeat >= 0 && event.curBeat <= clock->currentBeat)))
            due.push_back(&event);
    SortByMoment(due);
    return due;
}

void DataEventHandler::TriggerEvent(float time)
{
    // Nothing is marked as done here, so the events remain due until there is a handler.
    if (!EventHandler::ins)
        return;
    for (NoteEventData* event : DueAt(time))
        // an earlier event may have jumped ahead in the song, and so have marked this one as done
        if (!event->isTrigger) {
            // Marked before it is handled, so that an effect that jumps in the song can't run its
            // own event again.
            event->MarkDone();
            // At 12.5 seconds, an event of 12.45 is 0.05 late. The limit of 0 is for steps and
            // beats, which the clock may reach slightly before their calculated time.
            overdue = std::max(0.0f, time - MomentOf(*event));
            if (IsWanted(*event))
                EventHandler::ins->HandleEvent(NoteEventType::DATA_MUSIC_TRIGGER, event->id, event->tag,
                                               event->mustHitSection);
            // Effects that are applied outside this loop must not appear late.
            overdue = 0;
        }
}

/// Returns false for flashes if the player has disabled them.
bool DataEventHandler::IsWanted(const NoteEventData& event)
{
    // Finds the word anywhere in the name, in upper or lower case.
    return SettingController::isFlashLightEnable || ToLower(event.eventName).find("flash") == std::string::npos;
}

void DataEventHandler::JumpTo(float time)
{
    const Ref<GameController> play = GameController::THIS;
    if (!IsRunning() || !EventHandler::ins || !play) // the events of a hidden stage, as in the kitchen, aren't used
        return;
    std::vector<NoteEventData*> passed;
    for (NoteEventData& event : listNoteEventsDataRuntime)
        if (!event.isTrigger && MomentOf(event) <= time)
            passed.push_back(&event);
    SortByMoment(passed);
    std::vector<Ref<ClipPlayer>> clips = play->mapData->GetObject().AllInChildren<ClipPlayer>(true);
    // Keeps the clips that aren't playing yet. Any of them that plays after the loop was started
    // by it, while clips that were already running are left alone.
    std::erase_if(clips, [](const Ref<ClipPlayer>& clip) { return clip->IsPlaying(); });
    for (NoteEventData* event : passed) {
        // Unwanted flashes and events without an item are marked too, or they would be triggered
        // after the jump.
        event->MarkDone();
        const NoteEventItemRef item = EventHandler::ins->GetEvent(NoteEventType::DATA_MUSIC_TRIGGER, event->id,
                                                                  event->tag, event->mustHitSection);
        if (item && IsWanted(*event))
            ApplyLastingEffects(*play, *item);
    }
    // shows clips that the events have started at their end, because the song is already further
    for (const Ref<ClipPlayer>& clip : clips)
        if (clip && clip->IsPlaying() && !clip->clip->loop)
            clip->Finish();
}

void DataEventHandler::SkipEventToTime(float time)
{
    // Steps and beats follow the clock here as well, not `time`.
    for (NoteEventData* event : DueAt(time))
        event->MarkDone();
}

const NoteEventData* DataEventHandler::GetNextEvent() const
{
    // `passedOver` refers to one of the two lists without copying it, so `none` must live as long
    // as it does.
    const std::vector<std::string> none, &passedOver = testGameConfig ? testGameConfig->skipEventList : none;
    const NoteEventData* next = nullptr;
    // Searches the whole list, since it isn't sorted by the moments of steps and beats. Of several
    // events at the same moment, the first in the list is returned.
    for (const NoteEventData& event : listNoteEventsDataRuntime)
        if (!event.isTrigger && std::ranges::find(passedOver, event.eventName) == passedOver.end() &&
            (!next || MomentOf(event) < MomentOf(*next)))
            next = &event;
    return next;
}

} // namespace rvx
