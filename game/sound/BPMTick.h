/// Calls its listeners on each beat. This class follows the game's time, for menus and previews. MusicController
/// derives from it and follows the song.
#pragma once

#include "engine/object/Component.h"
#include "game/sound/ITickable.h"

#include <vector>

namespace rvx {

class BPMTick : public engine::Component {
public:
    void Describe(engine::Describer&);

    int bpm = 0;
    float timePerBeat = 0;                             ///< seconds
    std::vector<engine::Ref<engine::Object>> listTick; ///< in the order in which they were added
    int beatIndex = 0;                                 ///< number of the next beat, from 0
    double elapsedTime = 0;                            ///< seconds since the first frame

    // Position of the music, updated in each frame
    int currentBeat = 0;
    int currentStep = 0;    ///< a quarter of a beat
    int currentSection = 0; ///< four beats

    /// Adds an object that has an ITickable. Ignores others, and those that were added before.
    void Add(engine::Ref<engine::Object> listener);
    void AddRange(const std::vector<engine::Ref<engine::Object>>& listeners);
    void Remove(engine::Ref<engine::Object> listener);

    /// Returns the length of a step in seconds.
    float stepCrochet() const { return timePerBeat * 0.25f; }
    virtual float GetCurrentTimePlay() { return float(elapsedTime); }

    void OnStarted() override;
    void OnFrame() override;

protected:
    /// Calls the listeners whose objects are active.
    void FireTick(int tempo);
    virtual void UpdateStepAndBeat();
    virtual int GetStepAtTime(float time);

    static constexpr float SecondsInQuarter = 15; ///< four steps a beat: 60 / 4
};

} // namespace rvx
