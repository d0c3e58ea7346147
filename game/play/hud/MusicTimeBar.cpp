/*
 * Turns the time of the music into a slider value, a countdown and a percentage. All of them
 * measure against the span from SpanOf, which may be just a part of the music. OnFrame updates the
 * display only while the play is running, so it stands still during a pause.
 */
#include "game/play/hud/MusicTimeBar.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "game/core/TextUtil.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/play/GameController.h"
#include "game/play/music/MusicController.h"

#include <algorithm>
#include <cmath>

namespace rvx {

using namespace engine;

DESCRIBE(MusicTimeBar)
{
    FIELDS(sliderTime, txtTimeLeft, txtTime, buttonSkipTime, timeSkip)
    CALLABLE(OnBtnSkipTimeClick)
    OPEN_CLASS()
}

void MusicTimeBar::OnStarted()
{
    sliderTime->SetValue(0);
    txtTimeLeft->SetText("00:00");
    txtTime->GetObject().SetActive(PlayerDataPrefs::isDebugMode);
    buttonSkipTime->GetObject().SetActive(false);
}

/// Returns true if the music is loaded. Doesn't check for audio clips, because a streamed video brings its own sound.
static bool IsThere(const Ref<MusicController>& music)
{
    return music && music->currentSong && music->musicPlayer && music->musicPlayer->isLoadCompleted;
}

int MusicTimeBar::ReachedPercent(const Ref<MusicController>& music)
{
    if (!IsThere(music))
        return -1;
    const Span song = SpanOf(*music);
    const float elapsed = music->GetCurrentTimePlay() - song.start;
    // For a span from 10 to 110 seconds, a time of 59.9 gives 49.9, cut to 49. An empty span gives
    // -1 instead of a division by 0.
    return song.Length() > 0 ? std::clamp(int(100 * elapsed / song.Length()), 0, 100) : -1;
}

void MusicTimeBar::OnFrame()
{
    Ref<GameController> play = GameController::THIS;
    if (!play || !play->isPlaying())
        return;
    Ref<MusicController> music = play->musicController;
    if (!IsThere(music))
        return;
    Span song = SpanOf(*music);
    float elapsed = music->GetCurrentTimePlay() - song.start;
    ShowTexts(elapsed, song.Length() - elapsed);
    sliderTime->SetValue(song.Length() > 0 ? elapsed / song.Length() : 0);
}

MusicTimeBar::Span MusicTimeBar::SpanOf(MusicController& music)
{
    // An end time of 0 or less means that the song lasts until the end of the music.
    float end = music.currentSong->endTime;
    return {float(music.currentSong->startTime), end > 0 ? end : music.musicPlayer->GetLength()};
}

void MusicTimeBar::ShowTexts(float elapsed, float left)
{
    // Rounded up, so 0.2 seconds still show as one second, and 0 appears only at the end. Time
    // beyond the end also shows as 0.
    txtTimeLeft->SetText(TextUtil::FormatSeconds(std::max(int(std::ceil(left)), 0)));
    // Cuts to tenths: 12.37 becomes 123, then 12.3.
    txtTime->SetText(TextUtil::InLanguage(Text(float(int(elapsed * 10)) / 10)));
}

void MusicTimeBar::OnBtnSkipTimeClick()
{
    // The jump is relative to the current time and isn't limited to the end of the song here.
    if (Ref<GameController> play = GameController::THIS; play && play->musicController)
        play->musicController->SetTimePlayMusic(play->musicController->GetCurrentTimePlay() + timeSkip);
}

} // namespace rvx
