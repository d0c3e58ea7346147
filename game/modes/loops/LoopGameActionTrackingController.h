/// Writes down what the player does with the loop music, and does it again: at the same moments, by the same calls that
/// a tap makes.
#pragma once

#include "engine/object/Component.h"
#include "game/modes/loops/LoopActions.h"

#include <functional>

namespace rvx {

/// On the way from one screen to the next.
struct RecordingOnTheWay {
    std::string songId;
    LoopActions actions;
    float time = 0; ///< seconds until now
    bool isTracking = false, isUnsaved = false, isSaved = false;
    int loopIndex = 0; ///< and where the loops are
    float loopElapsed = 0;
};

class LoopGameActionTrackingController : public engine::Component {
public:
    void Describe(engine::Describer&);

    /// Of the present screen.
    static LoopGameActionTrackingController& Instance();
    static bool IsRecordActionTrackingEnable();

    bool isTracking = false, isReplaying = false;
    bool isPreviewingRecorded = false; ///< from the start of a replay until somebody ends it
    float currentTime = 0, maxTime = 0;
    LoopActions recordedActions; ///< the last one made or replayed
    bool isUnsaved = false;      ///< it is being made, or waits to be saved
    bool isSaved = false;        ///< it lies in the song's list. One from a friend is neither

    void Init(); ///< begins the replay with which the screen was opened
    /// The screen is turned: the one after it goes on with the recording, when it is the same song's.
    void HandOver(const std::string& songId);
    void TakeOver(const std::string& songId);
    void ThrowAway();
    /// Goes on at once, or when the player gives the recording up.
    static void BeforeLeaving(std::function<void()> goOn);
    void StartTracking();
    bool CanStopTracking() const;
    void StopTracking();
    void AddActionTrackingData(LoopGameActionType type, int slotIndex, int characterIndex);
    void StartReplaying();
    void StopReplaying();
    static bool IsActionDue(float ahead = 0); ///< in a replay, if there is one. So many seconds later
    /// A loop ends with a frame, a little early or late. The recording's time doesn't count that: else its actions
    /// would meet other loops where frames have another length.
    static void LeaveOut(float seconds);
    static void PlayAction(LoopGameActionTrackingData& action);

    /// False when the file could not be written; then the song's list stays as it was.
    bool SaveRecordedAction(const std::string& songId);
    static bool HasRecordedData(const std::shared_ptr<LoopGameActionTrackingDataWrapper>& recording);
    /// To the clipboard.
    static void ShareRecordedAction(const std::string& songId, const LoopActions& actions);
    void ShareRecordedAction(const std::string& songId) const { ShareRecordedAction(songId, recordedActions); }

    void OnFrame() override;

private:
    void Replay();

    static inline RecordingOnTheWay handedOver;

    size_t replayIndex = 0;
    static inline engine::Ref<LoopGameActionTrackingController> instance;
};

} // namespace rvx
