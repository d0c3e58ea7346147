/// A small music player above the song list. Plays the previews of songs, one after another if the player wants that.
#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/object/Routine.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "game/data/StoredValue.h"
#include "game/menus/freeplay/SongServices.h"

namespace rvx {

class MusicPlayerScreen : public engine::Component, public ISongPreview {
public:
    using ObjectRef = engine::Ref<engine::Object>;

    void Describe(engine::Describer&);

    static inline engine::Ref<MusicPlayerScreen> ins;

    static constexpr int PLAY_REPEAT_NONE = 0, PLAY_REPEAT_ONE = 1, PLAY_REPEAT_ALL = 2;
    static constexpr StoredValue<int> IsPlayRandomMusic{"IsPlayRandomMusic", 0};
    static constexpr StoredValue<int> PlayRepeatMusicType{"PlayRepeatMusicType", PLAY_REPEAT_ALL};

    ObjectRef container; ///< as wide as the screen, slides out to the left
    engine::Ref<engine::AudioSource> audioSource;
    ObjectRef btnPlay, btnPause; ///< only one of them is shown
    engine::Ref<engine::Image> btnRandomImage, btnRepaeatImage;
    engine::Ref<engine::Label> repeatTypeTxt, songNameTxt, songTimeTxt;
    engine::Ref<engine::Slider> songPlayProgress; ///< in seconds

    SongRef currentSong;
    bool IsPlaying() const { return isPlaying; }
    bool IsOpen() const { return container->IsActive() && !isAway; }

    void Open(SongRef song) override;
    void Play(SongRef song);
    void OnClickButtonPlay();
    void OnClickButtonPause();
    void OnClickButtonNext(bool showAd);
    void OnClickButtonPrevious();
    void OnClickButtonRandomMusic();
    void OnClickButtonRepeatMusic();
    void OnSongProgressChanged();
    void OnClickButtonShow();
    void OnClickButtonHide(); ///< the music keeps playing
    void Hide();

    void OnCreated() override;
    void OnStarted() override;
    void OnFixedFrame() override;
    void OnDisabled() override;

private:
    engine::Routine StreamRoutine(std::string address);
    void GiveUp();
    void EndTrack();
    void PausePlayAndTime();
    void ShowPlaying(bool isShownPlaying);
    void ShowSwitches();
    float HiddenPlace() const;
    void Slide(bool away, float seconds);

    bool IsCurrent(const SongRef& song) const;
    static std::vector<SongRef> Playlist();
    SongRef Random() const;
    SongRef Neighbour(int step) const; ///< null if there is nothing to play

    bool IsLoading() const { return streamRoutine && !streamRoutine->IsDone(); }

    bool isPlaying = false;
    bool isAway = false; ///< the panel has moved out to the left
    engine::RoutineRef streamRoutine;
};

} // namespace rvx
