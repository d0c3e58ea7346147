/// Counts beats at a tempo and tells its listeners of each. By itself it follows the game's time: for menus and
/// previews. The clock of a song derives from it.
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
    std::vector<engine::Ref<engine::Object>> listTick; ///< in order of adding, each once
    int beatIndex = 0;      ///< one more than the last beat that was told; 0 before the first
    double elapsedTime = 0; ///< seconds since the first frame

    // Where the music is, renewed in every frame
    int currentBeat = 0;
    int currentStep = 0;    ///< a quarter of a beat
    int currentSection = 0; ///< four beats

    /// Takes objects with an ITickable; others are passed over.
    void Add(engine::Ref<engine::Object> listener);
    void AddRange(const std::vector<engine::Ref<engine::Object>>& listeners);
    void Remove(engine::Ref<engine::Object> listener);

    /// Seconds a step.
    float stepCrochet() const { return timePerBeat * 0.25f; }
    virtual float GetCurrentTimePlay() { return float(elapsedTime); }

    void OnStarted() override;
    void OnFrame() override;

protected:
    /// Sleeping listeners miss the beat.
    void FireTick(int tempo);
    virtual void UpdateStepAndBeat();
    virtual int GetStepAtTime(float time);

    static constexpr float SecondsInQuarter = 15; ///< steps are counted in quarters of a minute
};

} // namespace rvx
