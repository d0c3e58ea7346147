/*
 * Plays song previews in a panel that slides in from the left. Play starts a download, and
 * StreamRoutine hands the clip to the audio source when it has arrived. From then on, OnFixedFrame
 * moves the progress slider until the track ends, and EndTrack repeats it, goes on to another song
 * or stops. A song is loading while streamRoutine runs, and isPlaying becomes true only with the
 * sound. The background music is paused for a preview, and returns when the player is hidden or a
 * download fails, but not on a mere pause.
 */
#include "game/menus/freeplay/MusicPlayerScreen.h"

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/motion/TransformTweens.h"
#include "engine/net/Decoders.h"
#include "engine/net/Http.h"
#include "engine/object/Describe.h"
#include "engine/ui/SizeWatch.h"
#include "game/ads/AdsManager.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/DebugLog.h"
#include "game/levels/SongCatalog.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/dialogs/ToastManager.h"

#include <algorithm>
#include <cmath>

namespace rvx {

using namespace engine;

DESCRIBE(MusicPlayerScreen)
{
    BASES(ISongPreview)
    FIELDS(container, audioSource, btnPlay, btnPause, btnRandomImage, btnRepaeatImage, repeatTypeTxt, songNameTxt)
    FIELDS(songTimeTxt, songPlayProgress)
    RUNTIME(currentSong, isPlaying)
    CALLABLE(OnClickButtonPlay, OnClickButtonPause, OnClickButtonNext, OnClickButtonPrevious, OnClickButtonRandomMusic)
    CALLABLE(OnClickButtonRepeatMusic, OnSongProgressChanged, OnClickButtonShow, OnClickButtonHide, Hide)
}

namespace {

constexpr Color InactiveColor{0.5f, 0.5f, 0.5f, 1}, ActiveColor{1, 1, 1, 1};
constexpr float SlideTime = 0.3f;

void AskForAd()
{
    if (AdsManager::ins)
        AdsManager::ins->ShowAdsAndLoading(true);
}

} // namespace

void MusicPlayerScreen::OnCreated()
{
    ins = this;
    ISongPreview::current = this;
    // Looks up the player on each call instead of capturing it, so the answer is false once the
    // player is gone.
    AudioManager2::Instance().isOtherMusicPlaying = [] { return ins && ins->isPlaying; };
}

void MusicPlayerScreen::OnStarted()
{
    ShowSwitches();
    if (!currentSong) // otherwise, the player was opened in this frame
        container->SetActive(false);
    // The hidden place depends on the width of the panel. When the width changes, a panel that is
    // away must be moved at once, or a part of it could show.
    SizeWatch::Of(*container).Add(this, [this] {
        if (isAway)
            Slide(true, 0);
    });
}

void MusicPlayerScreen::OnDisabled() { Hide(); }

// The panel

float MusicPlayerScreen::HiddenPlace() const { return -10 - container->transform.Size().x; }

void MusicPlayerScreen::Open(SongRef song)
{
    // The panel is shown even if the song is already the current one, for which Play does nothing.
    OnClickButtonShow();
    Play(std::move(song));
}

void MusicPlayerScreen::OnClickButtonShow()
{
    // An inactive panel is first put at its hidden place, so that it slides in. With a width of
    // 1080, that is x = -1090. A panel that was only slid away is still active and moves from
    // where it is.
    if (!container->IsActive()) {
        container->SetActive(true);
        RectShape shape = *container->transform.Shape();
        shape.anchoredPosition.x = HiddenPlace();
        container->transform.SetShape(shape);
    }
    Slide(false, SlideTime);
}

void MusicPlayerScreen::OnClickButtonHide() { Slide(true, SlideTime); }

void MusicPlayerScreen::Slide(bool away, float seconds)
{
    isAway = away;
    // Ends a slide that is still running, so that two of them don't pull the panel in different
    // directions.
    KillTweens(container);
    MoveAnchoredX(container, away ? HiddenPlace() : 0, seconds);
}

void MusicPlayerScreen::Hide()
{
    // Remembered before the song is cleared. Hide also runs when the component is disabled without
    // a preview, and then the background music must be left alone.
    const bool hadMusic = currentSong != nullptr;
    isPlaying = false;
    // Otherwise, a download that ends later would start the music in a closed player.
    Stop(streamRoutine);
    container->SetActive(false);
    audioSource->Pause();
    currentSong = nullptr;
    if (hadMusic)
        AudioManager2::Instance().PlayBGM();
}

void MusicPlayerScreen::ShowPlaying(bool isShownPlaying)
{
    btnPlay->SetActive(!isShownPlaying);
    btnPause->SetActive(isShownPlaying);
}

void MusicPlayerScreen::ShowSwitches()
{
    btnRandomImage->color = IsPlayRandomMusic > 0 ? ActiveColor : InactiveColor;
    const int repeat = PlayRepeatMusicType;
    btnRepaeatImage->color = repeat == PLAY_REPEAT_NONE ? InactiveColor : ActiveColor;
    repeatTypeTxt->SetText(repeat == PLAY_REPEAT_ONE   ? Translated("ONE")
                           : repeat == PLAY_REPEAT_ALL ? Translated("ALL")
                                                       : "");
}

void MusicPlayerScreen::OnClickButtonRandomMusic()
{
    IsPlayRandomMusic = IsPlayRandomMusic > 0 ? 0 : 1;
    ShowSwitches();
}

void MusicPlayerScreen::OnClickButtonRepeatMusic()
{
    // Goes from none (0) to one (1), to all (2) and back to none. A negative stored value counts
    // as 0.
    PlayRepeatMusicType = (std::max<int>(PlayRepeatMusicType, 0) + 1) % 3;
    ShowSwitches();
}

// Playing

void MusicPlayerScreen::Play(SongRef song)
{
    // Choosing the current song again neither restarts it nor resumes it after a pause.
    if (IsCurrent(song))
        return;
    currentSong = std::move(song);
    // The old clip stays in the audio source during the download. With isPlaying false,
    // OnFixedFrame doesn't show its time for the new song.
    isPlaying = false;
    AudioManager2::Instance().PauseBGM();
    audioSource->Pause();
    songNameTxt->SetText(currentSong->songName);
    songTimeTxt->SetText("00:00");
    songPlayProgress->ShowValue(0);
    ShowPlaying(true);
    // An earlier download must not finish after this one was requested, or its music would play
    // under the new name.
    Stop(streamRoutine);
    streamRoutine = Start(this, StreamRoutine(currentSong->MusicPreviewAssetUrl()));
}

Routine MusicPlayerScreen::StreamRoutine(std::string address)
{
    DebugLog::Log("Start play streaming audio: {}", address);
    songNameTxt->SetText(Translated("Loading..."));
    const HttpCallRef call = SendHttp({.url = address, .decode = AsClip, .mostBytes = 32 << 20, .stallSeconds = 20});
    co_await call;
    if (call->Result() != HttpResult::Success) {
        LogWarning("The preview can't be played: {}", call->Problem());
        TellNoAds();
        GiveUp();
        co_return;
    }
    audioSource->SetClip(call->Get<AudioClip>());
    isPlaying = true;
    songNameTxt->SetText(currentSong->songName);
    // The slider counts in seconds, like the time of the audio source, so both can be compared
    // directly.
    songPlayProgress->SetMaxValue(float(audioSource->Clip()->Length()));
    AudioManager2::Instance().PauseBGM(); // it may have been resumed during the download
    audioSource->Play();
}

/// Resets the player after a failed download. The same song can then be tried again, and the last preview doesn't play
/// under the name of this one.
void MusicPlayerScreen::GiveUp()
{
    songNameTxt->SetText(currentSong->songName);
    currentSong = nullptr;
    audioSource->SetClip(nullptr);
    ShowPlaying(false);
    AudioManager2::Instance().PlayBGM();
}

void MusicPlayerScreen::OnClickButtonPlay()
{
    if (isPlaying)
        return;
    // Without a song, for example after a failed download, a random one is chosen, even if random
    // play is off.
    if (!currentSong) {
        if (SongRef song = Random())
            Play(song);
        return;
    }
    ShowPlaying(true);
    if (!audioSource->Clip() || IsLoading())
        return; // it starts when the download has ended
    audioSource->Play();
    isPlaying = true;
}

void MusicPlayerScreen::OnClickButtonPause()
{
    // A pause during the download is ignored, so the music still starts when the clip has arrived.
    if (IsLoading())
        return;
    audioSource->Pause();
    ShowPlaying(false);
    isPlaying = false;
}

void MusicPlayerScreen::OnSongProgressChanged()
{
    // Small differences arise while the track runs and are no seek. At 30 seconds, a value of 30.5
    // is ignored, but 45 moves the track.
    if (!audioSource->Clip() || std::abs(songPlayProgress->Value() - audioSource->Time()) <= 1)
        return;
    // Stays clear of the last 0.2 seconds, where OnFixedFrame ends the track. In a clip of 30
    // seconds, a seek reaches 29.6 at most. The lower limit of 0 keeps the range valid for very
    // short clips.
    const double last = std::max(0.0, audioSource->Clip()->Length() - 0.4);
    audioSource->SetTime(std::clamp<double>(songPlayProgress->Value(), 0, last));
}

void MusicPlayerScreen::OnFixedFrame()
{
    if (!isPlaying || !audioSource->Clip())
        return;
    const double time = audioSource->Time();
    if (audioSource->EndedByItself() || time >= audioSource->Clip()->Length() - 0.2)
        return EndTrack();
    songPlayProgress->ShowValue(float(time));
    // 125.7 seconds are shown as 02:05. The minutes start again at 0 after an hour.
    songTimeTxt->SetText(fmt::format("{:02}:{:02}", int(time) / 60 % 60, int(time) % 60));
}

void MusicPlayerScreen::EndTrack()
{
    switch (PlayRepeatMusicType) {
    case PLAY_REPEAT_ONE:
        audioSource->SetTime(0);
        return audioSource->Play();
    case PLAY_REPEAT_ALL:
        // Cleared first, so that the check below can tell whether another song was started. If the
        // list has only this song, Play returns early and the player stops. No advertisement is
        // requested, because the player pressed nothing.
        isPlaying = false;
        OnClickButtonNext(false);
        if (!IsLoading() && !isPlaying) // there is no other song
            PausePlayAndTime();
        return;
    default:
        PausePlayAndTime();
    }
}

void MusicPlayerScreen::PausePlayAndTime()
{
    // Keeps the song and its clip, so the play button starts it again from the beginning without a
    // download.
    audioSource->SetTime(0);
    songPlayProgress->ShowValue(0);
    audioSource->Pause();
    isPlaying = false;
    ShowPlaying(false);
}

// Choosing the next song

void MusicPlayerScreen::OnClickButtonNext(bool showAd)
{
    SongRef song = IsPlayRandomMusic > 0 ? Random() : Neighbour(1);
    if (!song)
        return;
    Play(song);
    if (showAd)
        AskForAd();
}

void MusicPlayerScreen::OnClickButtonPrevious()
{
    SongRef song = IsPlayRandomMusic > 0 ? Random() : Neighbour(-1);
    if (!song)
        return;
    Play(song);
    AskForAd();
}

/// Compares the ids, because a new song list may have replaced the song objects during the preview.
bool MusicPlayerScreen::IsCurrent(const SongRef& song) const { return currentSong && currentSong->id == song->id; }

std::vector<SongRef> MusicPlayerScreen::Playlist()
{
    // Filters its own list, so the catalog keeps the songs without a preview.
    std::vector<SongRef> songs = SongCatalog::ins->listSong;
    std::erase_if(songs, [](const SongRef& song) { return song->MusicPreviewAssetUrl().empty(); });
    return songs;
}

SongRef MusicPlayerScreen::Random() const
{
    std::vector<SongRef> songs = Playlist();
    // Leaves out the current song, so random play doesn't choose it twice in a row. The result is
    // null if no other song has a preview.
    std::erase_if(songs, [this](const SongRef& song) { return IsCurrent(song); });
    return songs.empty() ? nullptr : songs[SharedRandom().Index(songs.size())];
}

SongRef MusicPlayerScreen::Neighbour(int step) const
{
    const std::vector<SongRef> songs = Playlist();
    if (songs.empty())
        return nullptr;
    const int count = int(songs.size());
    const auto found = std::ranges::find_if(songs, [this](const SongRef& song) { return IsCurrent(song); });
    // -1 means that the current song isn't in the list, or that there is none. Then a step forward
    // gives the first song and a step back the last.
    const int place = found == songs.end() ? -1 : int(found - songs.begin());
    // Wraps around at both ends. With 5 songs, a step forward from 4 gives 5 % 5 = 0, and a step
    // back from 0 gives 5 - 1 = 4.
    return songs[size_t(step > 0 ? (place + 1) % count : (place < 1 ? count : place) - 1)];
}

} // namespace rvx
