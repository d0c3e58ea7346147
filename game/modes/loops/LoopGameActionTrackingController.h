/// Writes down what the player does with the loop music, and does it again: at the same moments, by the same calls that
/// a tap makes.
#pragma once

#include "engine/object/Component.h"
#include "game/modes/loops/LoopActions.h"

namespace rvx {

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

    void Init(); ///< begins the replay with which the screen was opened
    void StartTracking();
    bool CanStopTracking() const;
    void StopTracking();
    void AddActionTrackingData(LoopGameActionType type, int slotIndex, int characterIndex);
    void StartReplaying();
    void StopReplaying();
    static void PlayAction(LoopGameActionTrackingData& action);

    /// False when the file could not be written; then the song's list stays as it was.
    bool SaveRecordedAction(const std::string& songId) const;
    static bool HasRecordedData(const std::shared_ptr<LoopGameActionTrackingDataWrapper>& recording);
    /// To the clipboard.
    static void ShareRecordedAction(const std::string& songId, const LoopActions& actions);
    void ShareRecordedAction(const std::string& songId) const { ShareRecordedAction(songId, recordedActions); }

    void OnFrame() override;

private:
    void Replay();

    size_t replayIndex = 0;
    static inline engine::Ref<LoopGameActionTrackingController> instance;
};

} // namespace rvx
