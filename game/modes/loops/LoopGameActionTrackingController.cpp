/*
 * Records what happens on the loop stage as a list of timed actions and plays it back through the
 * same icons and places. StartTracking resets the list and the time, icons and places report
 * through AddActionTrackingData, and StopTracking closes the list. StartReplaying clears the
 * stage, then Replay works through the list frame by frame. Recording and replay share currentTime
 * and recordedActions. HandOver passes them to another screen, where TakeOver continues a
 * recording and Init starts a replay again.
 */
#include "game/modes/loops/LoopGameActionTrackingController.h"

#include "engine/input/Clipboard.h"
#include "engine/object/Time.h"
#include "game/core/GameClock.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/BinaryObjectStore.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/SongCatalog.h"
#include "game/modes/loops/MusicLoopGameController.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/dialogs/ToastManager.h"

#include <algorithm>
#include <utility>

namespace rvx {

using namespace engine;
using Type = LoopGameActionType;

DESCRIBE(LoopGameActionTrackingController)
{
    RUNTIME(isTracking, isReplaying, isPreviewingRecorded, currentTime, maxTime, recordedActions)
}

static MusicLoopGameController& Game() { return *MusicLoopGameController::instance; }

LoopGameActionTrackingController& LoopGameActionTrackingController::Instance()
{
    // Needs a running game, because the controller is added to the game's object when it is first
    // asked for.
    if (!instance)
        instance = Game().GetObject().Add<LoopGameActionTrackingController>();
    return *instance;
}

bool LoopGameActionTrackingController::IsRecordActionTrackingEnable()
{
    return GameConfig::ENABLE_RECORDED_ACTION_TRACKING > 0;
}

void LoopGameActionTrackingController::OnFrame()
{
    if (isTracking)
        currentTime += Time::Delta();
    else if (isReplaying)
        Replay();
}

// Recording

/// Starts a recording. Restarts the loops, too, so that singers who join later start after the same time as in each
/// replay.
void LoopGameActionTrackingController::StartTracking()
{
    Game().loopMusicController->Restart();
    isTracking = isUnsaved = true;
    isSaved = false;
    recordedActions.clear();
    currentTime = 0;
    // isTracking and currentTime must be set by now: without the first, nothing would be added,
    // and with the second at 0, the singers already on the stage open the list.
    for (const auto& action : Game().GetLineUp())
        AddActionTrackingData(action->actionType, action->slotIndex, action->characterIndex);
}

bool LoopGameActionTrackingController::CanStopTracking() const
{
    return isTracking && currentTime >= float(GameConfig::MIN_TIME_RECORD);
}

void LoopGameActionTrackingController::StopTracking()
{
    // Must come before isTracking is cleared, or it would be ignored. The entry plays nothing, but
    // its time is the length of the recording, which StartReplaying reads as maxTime.
    AddActionTrackingData(Type::Finish, -1, -1);
    isTracking = false;
}

/// Returns by how many seconds an action has to be moved away from the start of a loop. Players who keep time often add
/// singers close to this start. In a replay, whose frames are at other times, the singer must still join on the same
/// side of it.
static float AwayFromLoopStart(const LoopMusicController& clock)
{
    constexpr float Frame = 0.02f;
    const float left = clock.GetLoopTimeRemaining();
    if (clock.loopIndex == 0 || left <= 0)
        return 0; // the singer starts together with the loop
    // A singer added 0.005 s after the start of a loop gets +0.015, one added 0.008 s before the
    // next start gets -0.012, and one with a second to spare on both sides gets 0.
    return clock.loopElapsed < Frame ? Frame - clock.loopElapsed : std::min(left - Frame, 0.0f);
}

void LoopGameActionTrackingController::AddActionTrackingData(Type type, int slotIndex, int characterIndex)
{
    if (!isTracking)
        return;
    const float away = type == Type::OnClick ? AwayFromLoopStart(*Game().loopMusicController) : 0;
    const float before = recordedActions.empty() ? 0 : recordedActions.back()->time;
    // Moving an action back must not put it before the previous one, because Replay takes the list
    // in order. After a mute at 7.99, a tap that would move to 7.98 is stored at 7.99.
    const float time = std::max(before, RoundActionTime(currentTime + away));
    DebugLog::Log("AddActionTrackingData: {} slot: {} icon: {} time: {}", NameOf(type), slotIndex, characterIndex,
                  time);
    recordedActions.push_back(std::make_shared<LoopGameActionTrackingData>(
        LoopGameActionTrackingData{type, time, slotIndex, characterIndex}));
}

// Leaving

void LoopGameActionTrackingController::HandOver(const std::string& songId)
{
    if (isPreviewingRecorded && !isUnsaved) { // the replay starts again on the other screen
        ComingPlay::ins->previewRecordedData = std::make_shared<LoopGameActionTrackingDataWrapper>(
            LoopGameActionTrackingDataWrapper{songId, recordedActions, isSaved});
        return;
    }
    // Here the position within the loop goes along, too, so that TakeOver can continue a running
    // recording at the same point.
    const LoopMusicController& clock = *Game().loopMusicController;
    handedOver = {songId,    recordedActions, currentTime,     isTracking,
                  isUnsaved, isSaved,         clock.loopIndex, clock.loopElapsed};
    isTracking = false; // ignores what still happens on the old screen
}

void LoopGameActionTrackingController::TakeOver(const std::string& songId)
{
    // Empties handedOver in the same step, so a recording is taken over at most once; one of
    // another song is dropped.
    HandedOverRecording recording = std::exchange(handedOver, {});
    if (recording.songId != songId)
        return;
    recordedActions = std::move(recording.actions);
    currentTime = recording.time;
    isTracking = recording.isTracking;
    isUnsaved = recording.isUnsaved;
    isSaved = recording.isSaved;
    if (isTracking) // the loops continue where they were, because the turn is no part of the recording
        Game().loopMusicController->GoOnFrom(recording.loopIndex, recording.loopElapsed);
}

void LoopGameActionTrackingController::ThrowAway()
{
    recordedActions.clear();
    // Otherwise BeforeLeaving would still ask about a recording that no longer exists.
    isUnsaved = false;
}

void LoopGameActionTrackingController::BeforeLeaving(std::function<void()> goOn)
{
    // The game is checked first, because Instance() needs it. With nothing to lose, goOn runs at
    // once; otherwise the dialog receives it.
    if (!MusicLoopGameController::instance || !Instance().isUnsaved)
        return goOn();
    CommonPopup::ins()->AskBeforeLoss(Translated("Your recording isn't saved. Leave without it?"), &Instance(),
                                      std::move(goOn));
}

// Replay

void LoopGameActionTrackingController::Init()
{
    std::shared_ptr<LoopGameActionTrackingDataWrapper>& recording = ComingPlay::ins->previewRecordedData;
    if (!IsRecordActionTrackingEnable() || !HasRecordedData(recording))
        return;
    recordedActions = recording->actionTrackingDatas;
    isSaved = recording->isSaved;
    // The variable is a reference into ComingPlay, so this uses up the replay there, and the next
    // screen doesn't start it again.
    recording = nullptr;
    StartReplaying();
}

void LoopGameActionTrackingController::StartReplaying()
{
    currentTime = 0;
    // isReplaying ends after the last action, while isPreviewingRecorded holds until StopReplaying
    // and keeps long presses on the icons switched off until then.
    isPreviewingRecorded = isReplaying = true;
    replayIndex = 0;
    maxTime = recordedActions.empty() ? 0 : recordedActions.back()->time;
    // The stage has to be empty, because a recorded tap only toggles: on an icon that is already
    // selected it would remove the singer.
    Game().UnSelectAllIcons();
    for (const Ref<LoopCharacterSlot>& slot : Game().loopCharacterSlots)
        slot->SetSolo(false); // an earlier replay may have been stopped during a solo
    Game().DisableAllIconClick();
    if (Game().isHorror)
        Game().OnNormal();
}

void LoopGameActionTrackingController::StopReplaying()
{
    isPreviewingRecorded = isReplaying = false;
    Game().EnableAllIconClick();
}

bool LoopGameActionTrackingController::IsActionDue(float ahead)
{
    // With ahead at 0.2 and currentTime at 3.9, an action at 4 is already due. Without a running
    // replay the answer is false.
    return instance && instance->isReplaying && instance->replayIndex < instance->recordedActions.size() &&
           instance->currentTime + ahead >= instance->recordedActions[instance->replayIndex]->time;
}

void LoopGameActionTrackingController::SubtractTime(float seconds)
{
    // The actions that haven't been played yet come later by this many seconds.
    if (instance)
        instance->currentTime -= seconds;
}

/// Plays at most one action in each frame. The time starts when the singers are on the stage that were there when the
/// recording began.
void LoopGameActionTrackingController::Replay()
{
    if (replayIndex >= recordedActions.size()) {
        isReplaying = false;
        return;
    }
    currentTime += Time::Delta();
    if (!IsActionDue())
        return;
    LoopGameActionTrackingData& action = *recordedActions[replayIndex++];
    PlayAction(action);
    // The line-up is complete when the next action has a time above 0. With the times 0, 0, 0 and
    // 2.5, three frames place the singers, the third restarts the loops and the time, and the last
    // action follows 2.5 s later.
    const bool isLast = replayIndex == recordedActions.size() || recordedActions[replayIndex]->time > 0;
    if (action.time > 0 || !isLast)
        return;
    Game().loopMusicController->Restart();
    currentTime = 0;
}

template<class T> static Ref<T> At(const std::vector<Ref<T>>& list, int index)
{
    // The cast turns -1, which Finish uses, into a huge number, so one comparison rejects both
    // ends of the range.
    return size_t(index) < list.size() ? list[size_t(index)] : Ref<T>();
}

void LoopGameActionTrackingController::PlayAction(LoopGameActionTrackingData& action)
{
    DebugLog::Log("PlayAction: {} slot: {} icon: {} time: {}", NameOf(action.actionType), action.slotIndex,
                  action.characterIndex, action.time);
    const Ref<LoopCharacterSlot> slot = At(Game().loopCharacterSlots, action.slotIndex);
    const Ref<LoopCharacterIcon> icon = At(Game().loopCharacterIcons, action.characterIndex);
    action.isPlay = true;
    switch (action.actionType) {
    case Type::OnClick:
        if (slot && icon) {
            icon->tempSlot = slot;
            icon->InvokeAllOnClickEvent();
            // If the tap removed the singer, the next tap would otherwise put it here instead of on the selected place.
            icon->tempSlot = nullptr;
        }
        break;
    case Type::ToggleMute:
        if (slot)
            slot->ToggleMute();
        break;
    case Type::ToggleSolo:
        if (slot) {
            // OnButtonSoloClick takes no place as an argument, so selectedSlot has to name it.
            Game().selectedSlot = slot;
            Game().OnButtonSoloClick();
        }
        break;
    case Type::Finish:
        break;
    case Type::OnHorror:
        Game().OnHorror();
        break;
    case Type::RestartAll:
        Game().OnRestartAll();
    }
}

// Saving and sharing

bool LoopGameActionTrackingController::SaveRecordedAction(const std::string& songId)
{
    const std::string id = std::to_string(GameClock::NowMilliseconds());
    // The id joins the list only after the data is stored, so a failed save leaves no entry
    // behind. isUnsaved then stays as it was, and BeforeLeaving still asks.
    if (Outcome saved = BinaryObjectStore::Instance().Save(recordedActions, id); !saved) {
        LogError("The recording was not saved: {}", saved.Message());
        return false;
    }
    std::vector<std::string> ids = PlayerDataPrefs::GetRecordedList(songId);
    ids.push_back(id);
    PlayerDataPrefs::SetRecordedList(songId, ids);
    isUnsaved = false;
    isSaved = true;
    DebugLog::Log("SaveRecordedAction: {}", id);
    return true;
}

bool LoopGameActionTrackingController::HasRecordedData(
    const std::shared_ptr<LoopGameActionTrackingDataWrapper>& recording)
{
    const SongRef song = SongCatalog::ins ? SongCatalog::ins->GetCurrentSong() : nullptr;
    // A recording counts only for the song that is open now, and only if it contains actions.
    return recording && song && recording->songId == song->id && !recording->actionTrackingDatas.empty();
}

void LoopGameActionTrackingController::ShareRecordedAction(const std::string& songId, const LoopActions& actions)
{
    const std::string text = WriteSharedLoops(songId, actions);
    DebugLog::Log("ShareRecordedAction: {}", text);
    Clipboard::SetText(text);
    ToastManager::Instance().showToast(Translated("Copied to clipboard, share to friends"));
}

} // namespace rvx
