/// Plays a song to which the player taps along, and calculates the average delay of the taps. The notes are on a
/// timeline that moves past, and fall onto it at the moment when they are heard.
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "game/chart/Song.h"
#include "game/menus/settings/CalibrationScreen.h"

#include <vector>

namespace rvx {

class LevelData;
class MusicPlayer;
class SettingMusicDelayController;

/// A note on the timeline. Accepts one tap, and shows how late it was.
class MusicNoteUI : public engine::Component {
public:
    void Describe(engine::Describer&);

    int id = 0;
    float startTime = 0; ///< seconds
    engine::Ref<engine::Label> offsetTimeText;
    bool isTouched = false;
    engine::Ref<SettingMusicDelayController> controller;

    void SetInfo(engine::Ref<SettingMusicDelayController> owner, int number, float start, engine::Vec3 place);
    bool IsMoving() const;
    void Fall(); ///< moves the note to its current height
    void OnTouchedNote();

    void OnFrame() override;
};

class SettingMusicDelayController : public CalibrationScreen {
public:
    using ObjectRef = engine::Ref<engine::Object>;
    using LabelRef = engine::Ref<engine::Label>;

    void Describe(engine::Describer&);

    engine::Ref<LevelData> levelData;
    engine::Ref<MusicPlayer> musicPlayer;
    engine::Ref<MusicNoteUI> noteTemplate;
    ObjectRef markerTemplate; ///< marks the beginning of the song
    ObjectRef listNoteContainer, defaultNotePosition, timeLineRect, listNoteViewPortRect;
    /// Scrolls `listNoteContainer`; enabled at the end of the song, so that the player can look back.
    engine::Ref<engine::ScrollView> timeLineScroll;
    LabelRef offsetText;
    ObjectRef btnStart, btnReplay, btnSave, btnTouch;
    engine::Ref<engine::Slider> offsetTimeSlider;
    LabelRef currentOffsetTimeSliderText, minOffsetTimeSliderText, maxOffsetTimeSliderText;

    float timeLineSpeed = 150; ///< units per second
    float offsetTime = 0;      ///< milliseconds; the value of the slider
    float timeMoving = 0;      ///< seconds that a note takes to fall
    enum CheckState { Ready, Checking, Finished };
    int checkState = Ready;

    void StartChecking();
    void HandleTouchInput();
    void OnReplay();
    void OnClose();
    void OnOffsetTimeSliderChanged();
    void ApplyOffsetTimeToSlider();
    void TakeOverAverage(); ///< stores the average at once, because its button also closes the screen
    void SaveOffsetTime();

    /// Returns the position in the song that the player should hear now, in seconds.
    float HeardTime() const;
    float LatenessOf(const MusicNoteUI& note) const; ///< for a tap in this frame, in milliseconds
    const std::vector<engine::Ref<MusicNoteUI>>& Notes() const { return notes; }

    void OnStarted() override;
    void OnFrame() override;

private:
    void Begin() override;
    void LoadCalibrationSong(SongRef song);
    void OnMusicLoaded();
    static void OnMusicLoadError();
    void BuildTimeline();
    void PlaceTimeline();
    void RegisterTouch();
    void FinishChecking();
    void ShowAverage();
    float GetAverageOffsetTime() const;

    bool isMusicLoaded = false;
    std::vector<float> taps; ///< positions in the song, in seconds
    std::vector<engine::Ref<MusicNoteUI>> notes;
    engine::Ref<engine::Object> marker; ///< marks the beginning of the song
};

} // namespace rvx
