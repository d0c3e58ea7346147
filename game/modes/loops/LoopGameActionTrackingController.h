/// Records the player's actions in the loop music and replays them, at the same times and with the same calls that a
/// tap makes.
#pragma once

#include "engine/object/Component.h"
#include "game/modes/loops/LoopActions.h"

#include <functional>

namespace rvx {

/// A recording that is passed on to the next screen when the screen is turned.
struct HandedOverRecording {
    std::string songId;
    LoopActions actions;
    float time = 0; ///< seconds recorded so far
    bool isTracking = false, isUnsaved = false, isSaved = false;
    int loopIndex = 0; ///< position of the loop music
    float loopElapsed = 0;
};

class LoopGameActionTrackingController : public engine::Component {
public:
    void Describe(engine::Describer&);

    /// Returns the controller of the current screen. Creates it if there is none.
    static LoopGameActionTrackingController& Instance();
    static bool IsRecordActionTrackingEnable();

    bool isTracking = false, isReplaying = false;
    bool isPreviewingRecorded = false; ///< true from the start of a replay until StopReplaying
    float currentTime = 0, maxTime = 0;
    LoopActions recordedActions; ///< the recording that was made or replayed last
    bool isUnsaved = false;      ///< the recording is being made, or wasn't saved yet
    bool isSaved = false;        ///< the recording is in the song's list. For a friend's recording, both are false

    void Init(); ///< starts the replay for which the screen was opened, if there is one
    /// Keep the recording while the screen is turned: HandOver stores it, and TakeOver continues it on the new screen
    /// if that shows the same song.
    void HandOver(const std::string& songId);
    void TakeOver(const std::string& songId);
    void ThrowAway();
    /// Calls `goOn` at once. If a recording would be lost, asks the player first, and only continues if the player
    /// agrees.
    static void BeforeLeaving(std::function<void()> goOn);
    void StartTracking();
    bool CanStopTracking() const;
    void StopTracking();
    void AddActionTrackingData(LoopGameActionType type, int slotIndex, int characterIndex);
    void StartReplaying();
    void StopReplaying();
    /// Returns true if the next action of a replay is due within `ahead` seconds.
    static bool IsActionDue(float ahead = 0);
    /// Subtracts seconds from the time of the recording or replay. Loops start with a frame, so they start a little
    /// early or late. This difference must not count, because actions would otherwise meet other loops at another frame
    /// rate.
    static void SubtractTime(float seconds);
    static void PlayAction(LoopGameActionTrackingData& action);

    /// Returns false if the file can't be written. The song's list then stays unchanged.
    bool SaveRecordedAction(const std::string& songId);
    static bool HasRecordedData(const std::shared_ptr<LoopGameActionTrackingDataWrapper>& recording);
    /// Copies the recording to the clipboard, as text.
    static void ShareRecordedAction(const std::string& songId, const LoopActions& actions);
    void ShareRecordedAction(const std::string& songId) const { ShareRecordedAction(songId, recordedActions); }

    void OnFrame() override;

private:
    void Replay();

    static inline HandedOverRecording handedOver;

    size_t replayIndex = 0;
    static inline engine::Ref<LoopGameActionTrackingController> instance;
};

} // namespace rvx
