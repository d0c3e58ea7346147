/// The clock of music that is made of loops. A loop is eight beats long; at each of its beginnings all layers start
/// anew, together. It stands still while nobody has been placed.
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
    float TIME_LOOP = 0;                                             ///< of the present loops
    std::vector<engine::Ref<engine::AudioSource>> audioSources;      ///< one for each place
    engine::Event<> onLoop;                                          ///< all layers have started
    engine::Ref<engine::Image> timeBar;                              ///< fills in one loop and empties in the next
    float loopElapsed = 0;
    int loopIndex = 0; ///< loops since the last restart, from 1 on
    int lastBeatIndex = 0;

    void SetTimeLoop(float seconds);
    void SetDefaultTimeLoop(float seconds) { DEFAULT_TIME_LOOP = seconds; }
    void SetDefaultTimeLoopHorror(float seconds) { DEFAULT_TIME_LOOP_HORROR = seconds; }
    void SetDefaultMusic(bool isHorror) { SetTimeLoop(isHorror ? DEFAULT_TIME_LOOP_HORROR : DEFAULT_TIME_LOOP); }
    float GetLoopTimeRemaining() const { return TIME_LOOP - loopElapsed; }
    /// Whoever is new joins at the next beginning.
    void AddMusic(const LoopCharacterSlot&) {}
    void RemoveMusic(const LoopCharacterSlot& slot);
    void StopAllMusic();
    virtual void Restart(); ///< the next frame begins the first loop
    void GoOnFrom(int loop, float elapsed);

    float GetCurrentTimePlay() override { return loopElapsed + TIME_LOOP * float(loopIndex % 2); }
    void OnStarted() override;
    void OnFrame() override;
    void OnPaused(bool isAway) override;

protected:
    /// Whether nobody sees what is played. Then it stands still, with all that moves to its music.
    virtual bool MustWait() const;
    virtual void UpdateLoop();
    virtual void PlayLayers(); ///< from their beginnings, for `loopIndex`
    /// Begins the next loop when this one is over.
    void AdvanceLoop();
    engine::Ref<engine::AudioSource> AddAudioSource();

    bool isPlayerAway = false; ///< in another program

private:
    void StandStill(bool still);
    void DrawTimeBar();

    bool isStill = false;
    float lateness = 0; ///< of the present loop, which began with a frame: the next one makes it good
};

} // namespace rvx
