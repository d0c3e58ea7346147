#include "game/modes/loops/LoopMusicController.h"

#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "game/ads/AdOnScreen.h"
#include "game/modes/loops/LoopGameActionTrackingController.h"
#include "game/modes/loops/MusicLoopGameController.h"
#include "game/ui/dialogs/CommonPopup.h"

#include <algorithm>
#include <utility>

namespace rvx {

using namespace engine;

DESCRIBE(LoopMusicController)
{
    BASES(BPMTick)
    FIELDS(DEFAULT_TIME_LOOP, DEFAULT_TIME_LOOP_HORROR, onLoop, timeBar)
    RUNTIME(TIME_LOOP, loopElapsed, loopIndex, audioSources)
}

static const std::vector<Ref<LoopCharacterSlot>>& Slots()
{
    static const std::vector<Ref<LoopCharacterSlot>> none;
    return MusicLoopGameController::instance ? MusicLoopGameController::instance->loopCharacterSlots : none;
}

void LoopMusicController::OnStarted()
{
    audioSources.clear();
    for (const Ref<LoopCharacterSlot>& slot : Slots())
        slot->audioSource = AddAudioSource();
    SetTimeLoop(DEFAULT_TIME_LOOP);
}

void LoopMusicController::SetTimeLoop(float seconds)
{
    constexpr float Beats = 8;
    TIME_LOOP = seconds;
    timePerBeat = seconds / Beats;
    bpm = int(60 / timePerBeat + 0.001f); // 4.8 s must give exactly 100 beats a minute
}

Ref<AudioSource> LoopMusicController::AddAudioSource()
{
    audioSources.push_back(CreateObject("Layer", &GetObject())->Add<AudioSource>());
    return audioSources.back();
}

void LoopMusicController::RemoveMusic(const LoopCharacterSlot& slot)
{
    if (slot.character && slot.character->musicLoop && slot.audioSource)
        slot.audioSource->Stop();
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
    if (timeBar)
        timeBar->SetFillAmount(0);
}

void LoopMusicController::GoOnFrom(int loop, float elapsed)
{
    loopIndex = loop;
    loopElapsed = elapsed;
    if (loop == 0)
        return; // the first loop is about to start
    PlayLayers();
    for (const Ref<AudioSource>& source : audioSources)
        source->SetTime(elapsed * source->Pitch());
}

/// Returns true while an advertisement or a dialog is shown.
bool LoopMusicController::MustWait() const { return IsAdOnScreen() || CommonPopup::ins()->IsShown(); }

void LoopMusicController::PausePlayAndTime(bool still)
{
    if (still == std::exchange(isStill, still))
        return;
    Time::SetScale(still ? 0 : 1);
    for (const Ref<AudioSource>& source : audioSources)
        still ? source->Pause() : source->Resume();
}

void LoopMusicController::OnPaused(bool isAway)
{
    isPlayerAway = isAway;
    PausePlayAndTime(MustWait()); // done here, because a minimised program has no further frames
}

void LoopMusicController::OnFrame()
{
    PausePlayAndTime(MustWait());
    BPMTick::OnFrame();
    UpdateLoop();
}

void LoopMusicController::UpdateLoop()
{
    if (audioSources.empty() ||
        std::ranges::all_of(Slots(), [](const auto& slot) { return slot->IsDefaultCharacter(); }))
        return;
    AdvanceLoop();
    if (beatIndex == lastBeatIndex)
        return;
    lastBeatIndex = beatIndex;
    DrawTimeBar();
}

/// If a replay has actions to play at this moment, the next loop waits for them, because a replay plays only one action
/// in each frame. So all singers that these actions add start together with the next loop.
void LoopMusicController::AdvanceLoop()
{
    constexpr float Frame = 0.02f;
    loopElapsed += Time::Delta();
    if (loopElapsed + lateness < TIME_LOOP || LoopGameActionTrackingController::IsActionDue(Time::Delta()))
        return;
    const float late = loopElapsed - TIME_LOOP;
    lateness = loopIndex == 0 ? 0 : std::clamp(lateness + late, 0.0f, Frame);
    LoopGameActionTrackingController::SubtractTime(late);
    loopElapsed = 0;
    ++loopIndex;
    elapsedTime = double(timePerBeat) * beatIndex;
    PlayLayers();
    onLoop.Raise();
}

void LoopMusicController::PlayLayers()
{
    for (const Ref<LoopCharacterSlot>& slot : Slots())
        slot->PlayMusic(loopIndex, TIME_LOOP);
}

void LoopMusicController::DrawTimeBar()
{
    if (!timeBar)
        return;
    const bool fills = loopIndex % 2 != 0;
    const float done = loopElapsed / TIME_LOOP;
    timeBar->clockwise = fills;
    timeBar->SetFillAmount(fills ? done : 1 - done);
}

} // namespace rvx
