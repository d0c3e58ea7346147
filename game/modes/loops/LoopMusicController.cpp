#include "game/modes/loops/LoopMusicController.h"

#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"

namespace rvx {

using namespace engine;

DESCRIBE(LoopMusicController)
{
    BASES(BPMTick)
    FIELDS(DEFAULT_TIME_LOOP, DEFAULT_TIME_LOOP_HORROR, onLoop)
    RUNTIME(TIME_LOOP, loopElapsed, loopIndex)
}

void LoopMusicController::SetTimeLoop(float seconds)
{
    constexpr float Beats = 8;
    TIME_LOOP = seconds;
    timePerBeat = seconds / Beats;
    bpm = int(60 / timePerBeat + 0.001f); // 4.8 s are exactly 100 a minute
}

Ref<AudioSource> LoopMusicController::AddAudioSource()
{
    audioSources.push_back(CreateObject("Layer", &GetObject())->Add<AudioSource>());
    return audioSources.back();
}

void LoopMusicController::StopAllMusic()
{
    for (const Ref<AudioSource>& source : audioSources)
        source->Stop();
}

void LoopMusicController::Restart()
{
    StopAllMusic();
    loopIndex = lastBeatIndex = 0;
    loopElapsed = TIME_LOOP;
}

void LoopMusicController::OnFrame()
{
    BPMTick::OnFrame();
    UpdateLoop();
}

void LoopMusicController::AdvanceLoop()
{
    loopElapsed += Time::Delta();
    if (loopElapsed < TIME_LOOP)
        return;
    loopElapsed = 0;
    ++loopIndex;
    elapsedTime = double(timePerBeat) * beatIndex;
    PlayLayers();
    onLoop.Raise();
}

} // namespace rvx
