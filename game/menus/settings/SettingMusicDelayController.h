/// Plays a song to which the player taps along, and takes the mean of how late the taps came. The notes lie on a line
/// that passes by, and fall onto it when they are heard.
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

/// One note on the line. Takes one tap, and shows how late that was.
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
    void Fall(); ///< to where it is now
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
    ObjectRef markerTemplate; ///< stands where the song begins
    ObjectRef listNoteContainer, defaultNotePosition, timeLineRect, listNoteViewPortRect;
    engine::Ref<engine::ScrollView> timeLineScroll; ///< of the container: for looking back when all is over
    LabelRef offsetText;
    ObjectRef btnStart, btnReplay, btnSave, btnTouch;
    engine::Ref<engine::Slider> offsetTimeSlider;
    LabelRef currentOffsetTimeSliderText, minOffsetTimeSliderText, maxOffsetTimeSliderText;

    float timeLineSpeed = 150; ///< units a second
    float offsetTime = 0;      ///< milliseconds, as the slider stands
    float timeMoving = 0;      ///< seconds that a note falls
    enum CheckState { Ready, Checking, Finished };
    int checkState = Ready;

    void StartChecking();
    void HandleTouchInput();
    void OnReplay();
    void OnClose();
    void OnOffsetTimeSliderChanged();
    void ApplyOffsetTimeToSlider();
    void TakeOverAverage(); ///< stored at once: whoever has pressed that closes the window
    void SaveOffsetTime();

    /// Seconds of the song that the player should hear now.
    float HeardTime() const;
    float LatenessOf(const MusicNoteUI& note) const; ///< milliseconds, of a tap in this frame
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
    std::vector<float> taps; ///< seconds of the song
    std::vector<engine::Ref<MusicNoteUI>> notes;
    engine::Ref<engine::Object> marker; ///< where the song begins
};

} // namespace rvx
