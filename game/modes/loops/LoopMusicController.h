/// The clock of music that consists of loops. A loop has eight beats. At the start of each loop, all layers are started
/// again together. The clock stands still while there are no singers on the stage.
#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/object/Event.h"
#include "engine/ui/Image.h"
#include "game/sound/BPMTick.h"

namespace rvx {

class LoopCharacterSlot;

class LoopMusicController : public BPMTick {
public:
    void Describe(engine::Describer&);

    float DEFAULT_TIME_LOOP = 4.8f, DEFAULT_TIME_LOOP_HORROR = 6.8f; ///< seconds
    float TIME_LOOP = 0;                                             ///< length of the current loops
    std::vector<engine::Ref<engine::AudioSource>> audioSources;      ///< one for each place
    /// Raised when a loop has started with all its layers.
    engine::Event<> onLoop;
    engine::Ref<engine::Image> timeBar; ///< fills in one loop and empties in the next
    float loopElapsed = 0;
    int loopIndex = 0; ///< number of the current loop since the last restart; the first one is 1
    int lastBeatIndex = 0;

    void SetTimeLoop(float seconds);
    void SetDefaultTimeLoop(float seconds) { DEFAULT_TIME_LOOP = seconds; }
    void SetDefaultTimeLoopHorror(float seconds) { DEFAULT_TIME_LOOP_HORROR = seconds; }
    void SetDefaultMusic(bool isHorror) { SetTimeLoop(isHorror ? DEFAULT_TIME_LOOP_HORROR : DEFAULT_TIME_LOOP); }
    float GetLoopTimeRemaining() const { return TIME_LOOP - loopElapsed; }
    /// Does nothing, because a new singer starts with the next loop.
    void AddMusic(const LoopCharacterSlot&) {}
    void RemoveMusic(const LoopCharacterSlot& slot);
    void StopAllMusic();
    virtual void Restart(); ///< the first loop starts with the next frame
    void GoOnFrom(int loop, float elapsed);

    float GetCurrentTimePlay() override { return loopElapsed + TIME_LOOP * float(loopIndex % 2); }
    void OnStarted() override;
    void OnFrame() override;
    void OnPaused(bool isAway) override;

protected:
    /// Returns true while the music must be paused, with everything that moves to it. By default, this is while an
    /// advertisement or a dialog is shown.
    virtual bool MustWait() const;
    virtual void UpdateLoop();
    virtual void PlayLayers(); ///< plays the layers for `loopIndex` from their beginnings
    /// Starts the next loop if this one is over.
    void AdvanceLoop();
    engine::Ref<engine::AudioSource> AddAudioSource();

    bool isPlayerAway = false; ///< the player is using another program

private:
    void PausePlayAndTime(bool still);
    void DrawTimeBar();

    bool isStill = false;
    /// Seconds by which the current loop started late, because loops can only start with a frame. The next loop starts
    /// earlier by this time.
    float lateness = 0;
};

} // namespace rvx
