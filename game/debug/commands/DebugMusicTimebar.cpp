/*
 * Turns a slider into a control that moves the play within the song. While the slider moves, only
 * the shown times follow; the jump waits until the pointer is released. The slider's value is the
 * share of the song that has passed.
 */
#include "game/debug/commands/DebugMusicTimebar.h"

#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "game/play/GameController.h"

namespace rvx {

using namespace engine;

DESCRIBE(DebugMusicTimebar)
{
    BASES(MusicTimeBar)
    RUNTIME(lastSliderValue)
}

void DebugMusicTimebar::OnStarted()
{
    sliderTime->changed.Add(this, [this](float value) { OnSliderValueChanged(value); });
    // The first value to compare with, so a release before any movement causes no jump.
    lastSliderValue = sliderTime->Value();
}

/// Returns null until the music is loaded.
static Ref<MusicController> Music()
{
    const Ref<GameController> play = GameController::THIS;
    const Ref<MusicController> music = play ? play->musicController : nullptr;
    return music && music->currentSong && music->musicPlayer && music->musicPlayer->isLoadCompleted ? music : nullptr;
}

void DebugMusicTimebar::OnSliderValueChanged(float value)
{
    if (const Ref<MusicController> music = Music()) {
        const float length = SpanOf(*music).Length();
        // At 0.25 in a song of 200 seconds, this shows 50 and 150.
        ShowTexts(length * value, length * (1 - value));
    }
}

void DebugMusicTimebar::OnPointerUp(const PointerEvent&)
{
    const float value = sliderTime->Value();
    // An untouched slider returns exactly the stored value, so comparing floats for equality is
    // enough here.
    if (value == lastSliderValue)
        return;
    LogInfo("sliderTime value changed from {} to {}", Text(lastSliderValue), Text(value));
    lastSliderValue = value;
    OnSliderValueChanged(value);
    if (const Ref<MusicController> music = Music()) {
        const Span song = SpanOf(*music);
        // The span needn't start at 0: with a start of 10, a length of 200 and the value 0.25, the
        // play jumps to 60.
        GameController::THIS->SeekToTime(song.start + song.Length() * value);
    }
}

} // namespace rvx
