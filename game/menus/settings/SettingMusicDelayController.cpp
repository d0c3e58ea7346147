/*
 * Lets the player tap along with a song and derives the delay of the sound from the taps. The
 * chart and the audio are loaded first; when the audio is ready, BuildTimeline creates a note for
 * each original box and the start button appears. While checkState is Checking, HeardTime drives
 * the timeline and the falling notes, and each accepted tap is added to taps. The end of the song
 * leads to Finished, and OnReplay goes back to Ready from any state. The average reaches the
 * settings only by way of the slider, whose value SaveOffsetTime stores.
 */
#include "game/menus/settings/SettingMusicDelayController.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/ui/SizeWatch.h"
#include "game/chart/SongFiles.h"
#include "game/content/songs/AssetDeliveryDownload.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/SettingController.h"
#include "game/levels/SongCatalog.h"
#include "game/menus/settings/TapLateness.h"
#include "game/play/music/MusicPlayer.h"
#include "game/stage/LevelData.h"
#include "game/stage/MapData.h"
#include "game/ui/dialogs/ToastManager.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

namespace rvx {

using namespace engine;

DESCRIBE(MusicNoteUI)
{
    FIELDS(offsetTimeText)
    RUNTIME(id, startTime, isTouched)
}

DESCRIBE(SettingMusicDelayController)
{
    FIELDS(levelData, musicPlayer, noteTemplate, markerTemplate, listNoteContainer, defaultNotePosition, timeLineRect)
    FIELDS(listNoteViewPortRect, timeLineScroll, offsetText, btnStart, btnReplay, btnSave, btnTouch, offsetTimeSlider)
    FIELDS(currentOffsetTimeSliderText, minOffsetTimeSliderText, maxOffsetTimeSliderText, timeLineSpeed)
    RUNTIME(offsetTime, checkState, timeMoving)
    CALLABLE(StartChecking, HandleTouchInput, OnReplay, OnClose, OnOffsetTimeSliderChanged, ApplyOffsetTimeToSlider)
    CALLABLE(TakeOverAverage, SaveOffsetTime)
}

/// Milliseconds: the range of the slider, and the largest distance of a tap from its note.
constexpr float MaxOffsetTime = 1000;
constexpr float StartHeight = 500;

// Rounds down for negative values too: 12.7 becomes 12ms, and -12.3 becomes -13ms. SaveOffsetTime
// rounds in the same way, so the number on the slider's label is the one that is stored.
static std::string Milliseconds(float value) { return fmt::format("{}ms", int(std::floor(value))); }

// Notes

void MusicNoteUI::SetInfo(Ref<SettingMusicDelayController> owner, int number, float start, Vec3 place)
{
    controller = owner;
    id = number;
    startTime = start;
    GetTransform().SetLocalPosition(place);
    offsetTimeText->SetText("");
    isTouched = false;
}

bool MusicNoteUI::IsMoving() const
{
    // The fall begins timeMoving seconds before the note is due. At a speed of 150 it takes 500 /
    // 150 = 3.33 s, so a note at 10 s with an offset of 200 ms starts to fall at 6.87 s. There is
    // no upper limit: an untouched note falls on below the timeline.
    return !isTouched && controller->HeardTime() >= startTime + controller->offsetTime / 1000 - controller->timeMoving;
}

void MusicNoteUI::Fall()
{
    // Seconds until the note is due, negative afterwards. For a note at 10 s, an offset of 200 ms
    // and a heard time of 9 s, 1.2 s are left, which is a height of 180.
    const float left = startTime + controller->offsetTime / 1000 - controller->HeardTime();
    const Vec3 place = GetTransform().LocalPosition();
    GetTransform().SetLocalPosition({place.x, controller->timeLineSpeed * left, place.z});
}

void MusicNoteUI::OnFrame()
{
    // A note has no controller until SetInfo was called, and IsMoving would need one.
    if (controller && IsMoving())
        Fall();
}

void MusicNoteUI::OnTouchedNote()
{
    // Ends the movement, so the note stays at the height it had when it was tapped.
    isTouched = true;
    offsetTimeText->SetText(Milliseconds(controller->LatenessOf(*this)));
}

// Loading

void SettingMusicDelayController::OnStarted()
{
    LoadCalibrationSong(SongCatalog::ins->GetSong(Song::TutorialId));
    offsetTimeSlider->SetMinValue(-MaxOffsetTime);
    offsetTimeSlider->SetMaxValue(MaxOffsetTime);
    minOffsetTimeSliderText->SetText(Milliseconds(-MaxOffsetTime));
    maxOffsetTimeSliderText->SetText(Milliseconds(MaxOffsetTime));
    timeLineScroll->SetEnabled(false);
}

/// Always loads the same notes, even if the settings are open over a play of another mode or difficulty.
void SettingMusicDelayController::LoadCalibrationSong(SongRef song)
{
    const auto chart = LoadSongFile<TextAsset>(std::string(Song::TutorialId));
    if (!song || !chart)
        return OnMusicLoadError();
    // The callbacks are registered before loading starts, so that a result that arrives at once
    // isn't missed.
    musicPlayer->onLoadMusicCompleted.Add(this, [this] { OnMusicLoaded(); });
    musicPlayer->onLoadMusicError.Add(this, [] { OnMusicLoadError(); });
    const Ref<Object> map = AssetDeliveryDownload::Instance().GetMap(*song);
    const Ref<MapData> stage = map ? map->Get<MapData>() : nullptr;
    // Must come before the audio is loaded, because OnMusicLoaded builds the timeline from the
    // boxes in levelData.
    levelData->Init(*chart);
    musicPlayer->LoadSongAudio(std::make_shared<Song>(*song), stage);
}

void SettingMusicDelayController::OnMusicLoaded()
{
    isMusicLoaded = true;
    btnStart->SetActive(true);
    BuildTimeline();
}

void SettingMusicDelayController::OnMusicLoadError()
{
    ToastManager::Instance().showToast(TextTranslator::Instance().GetCurrentLanguageText("text_3008", "Failed"));
}

void SettingMusicDelayController::BuildTimeline()
{
    marker = Instantiate(markerTemplate, timeLineRect);
    marker->SetActive(true);
    notes.clear();
    for (const BoxRef& box : levelData->boxesOriginal) {
        const Ref<MusicNoteUI> note = Instantiate(noteTemplate, timeLineRect);
        // The id is the index in notes. The x of 0 is provisional; PlaceTimeline sets the final
        // one below, after all notes exist.
        note->SetInfo(this, int(notes.size()), box->start_time, {0, StartHeight, 0});
        note->GetObject().SetActive(true);
        notes.push_back(note);
    }
    timeMoving = StartHeight / timeLineSpeed;
    PlaceTimeline();
    // The positions depend on the width of the view, so they are calculated again when it changes.
    // PlaceTimeline leaves the height of the notes alone and can therefore run while they fall.
    SizeWatch::Of(*listNoteViewPortRect).Add(this, [this] { PlaceTimeline(); });
}

/// Places the notes so that the song begins in the middle of the view.
void SettingMusicDelayController::PlaceTimeline()
{
    const float middle = listNoteViewPortRect->transform.Size().x / 2;
    // Half a view of empty space, then the song. In a view 800 wide, a song of 60 s gives 400 + 60
    // * 150 = 9400.
    const float length = middle + musicPlayer->GetLength() * timeLineSpeed;
    timeLineRect->transform.SetSize({length, 10});
    // So that the player can scroll to the end of the timeline.
    listNoteContainer->transform.SetSize({length, listNoteContainer->transform.Size().y});
    marker->transform.SetLocalPosition({middle, 0, 0});
    for (const Ref<MusicNoteUI>& note : notes) {
        const Vec3 place = note->GetTransform().LocalPosition();
        note->GetTransform().SetLocalPosition({middle + note->startTime * timeLineSpeed, place.y, place.z});
    }
}

// Measuring

void SettingMusicDelayController::Begin()
{
    // Each visit starts from a clean measurement. Before the song is loaded there is nothing to
    // reset, and the start button is shown by OnMusicLoaded instead.
    if (isMusicLoaded)
        OnReplay();
    const float stored = SettingController::GetTimeNoteDelay(SettingController::CurrentAudioOutputDeviceSelected);
    offsetTimeSlider->SetValue(std::clamp(stored, -MaxOffsetTime, MaxOffsetTime));
    // Brings offsetTime and the label in line with the slider, whether or not SetValue reports the
    // change itself.
    OnOffsetTimeSliderChanged();
}

float SettingMusicDelayController::HeardTime() const { return musicPlayer->GetTime() - KnownDelay(); }

void SettingMusicDelayController::StartChecking()
{
    if (!isMusicLoaded)
        return;
    checkState = Checking;
    musicPlayer->Play();
    btnStart->SetActive(false);
    btnTouch->SetActive(true);
}

void SettingMusicDelayController::OnFrame()
{
    CalibrationScreen::OnFrame();
    if (!isMusicLoaded || checkState != Checking)
        return;
    const Vec3 place = listNoteContainer->transform.LocalPosition();
    // Keeps the moment that is heard in the middle of the view: after 2 s the container is at
    // -300, and a note that starts at 2 s lies 300 to the right of the middle.
    listNoteContainer->transform.SetLocalPosition({-timeLineSpeed * HeardTime(), place.y, place.z});
    // A long frame can skip the last second.
    if (musicPlayer->GetTime() > musicPlayer->GetLength() - 1 || musicPlayer->HasEnded())
        FinishChecking();
}

void SettingMusicDelayController::HandleTouchInput()
{
    if (checkState == Checking)
        RegisterTouch();
}

float SettingMusicDelayController::LatenessOf(const MusicNoteUI& note) const
{
    // Judges the moment of the press, not the frame that handles it. With a heard time of 10.15 s,
    // a press 0.02 s ago and a note at 10 s, the tap is 130 ms late. The slider has no influence,
    // so moving it doesn't distort the measurement.
    return (HeardTime() - AgeOfPress() - note.startTime) * 1000;
}

/// Adds the tap to the average. Marks the note that was probably meant, and shows how late the tap was.
void SettingMusicDelayController::RegisterTouch()
{
    const auto isNear = [this](const Ref<MusicNoteUI>& note) { return std::abs(LatenessOf(*note)) <= MaxOffsetTime; };
    // Ignores taps more than a second away from every note, such as those in a long pause. This
    // also covers an empty list, so the search below always finds a note.
    if (std::ranges::none_of(notes, isNear))
        return;
    // Stored before the average is calculated, so that this tap already counts when the note is
    // chosen.
    taps.push_back(HeardTime() - AgeOfPress());
    ShowAverage();
    const float average = GetAverageOffsetTime();
    // The nearest note would be wrong for a long delay, so the lateness is compared with the
    // average. With an average of 300 ms and notes at 10 s and 10.5 s, a tap at 10.35 s is 350 ms
    // late or 150 ms early; the first is only 50 away from the average and is chosen.
    const auto meant = std::ranges::min_element(
        notes, {}, [this, average](const Ref<MusicNoteUI>& note) { return std::abs(LatenessOf(*note) - average); });
    // A note keeps the number of its first tap. Further taps still count in the average.
    if (!(*meant)->isTouched)
        (*meant)->OnTouchedNote();
}

float SettingMusicDelayController::GetAverageOffsetTime() const
{
    std::vector<float> starts;
    for (const Ref<MusicNoteUI>& note : notes)
        starts.push_back(note->startTime);
    return std::round(TapLateness(taps, starts) * 1000);
}

void SettingMusicDelayController::ShowAverage()
{
    offsetText->SetText(Format(Translated("On average: {0}"), Milliseconds(GetAverageOffsetTime())));
}

void SettingMusicDelayController::FinishChecking()
{
    btnSave->SetActive(true);
    btnTouch->SetActive(false);
    checkState = Finished;
    timeLineScroll->SetEnabled(true);
    // Without taps there is no average, and the slider keeps its value.
    if (!taps.empty())
        ApplyOffsetTimeToSlider(); // the average is saved, unless the player moves the slider
}

void SettingMusicDelayController::OnReplay()
{
    if (!isMusicLoaded)
        return;
    const float height = defaultNotePosition->transform.LocalPosition().y;
    // SetInfo also clears the text and the touched state. Number, start time and horizontal place
    // are passed back unchanged.
    for (const Ref<MusicNoteUI>& note : notes)
        note->SetInfo(this, note->id, note->startTime, {note->GetTransform().LocalPosition().x, height, 0});
    listNoteContainer->transform.SetLocalPosition({0, listNoteContainer->transform.LocalPosition().y, 0});
    btnStart->SetActive(true);
    btnSave->SetActive(false);
    btnTouch->SetActive(false);
    taps.clear();
    ShowAverage();
    musicPlayer->Pause();
    // StartChecking doesn't seek, so the song has to be rewound here.
    musicPlayer->ChangeTime(0);
    checkState = Ready;
    timeLineScroll->SetEnabled(false);
}

void SettingMusicDelayController::OnClose() { GetObject().SetActive(false); }

// The delay

void SettingMusicDelayController::OnOffsetTimeSliderChanged()
{
    offsetTime = offsetTimeSlider->Value();
    currentOffsetTimeSliderText->SetText(Milliseconds(offsetTime));
    // Notes in the air jump to the height for the new delay at once. Touched notes stay where they
    // were tapped.
    for (const Ref<MusicNoteUI>& note : notes)
        if (note->IsMoving())
            note->Fall();
}

void SettingMusicDelayController::ApplyOffsetTimeToSlider()
{
    offsetTimeSlider->SetValue(std::clamp(GetAverageOffsetTime(), -MaxOffsetTime, MaxOffsetTime));
}

void SettingMusicDelayController::TakeOverAverage()
{
    // Keeps the stored delay from being overwritten when nothing was measured.
    if (taps.empty())
        return;
    // Must come first, because SaveOffsetTime reads the slider. The average is thereby limited to
    // the slider's range, too.
    ApplyOffsetTimeToSlider();
    SaveOffsetTime();
}

void SettingMusicDelayController::SaveOffsetTime()
{
    SettingController::SetTimeNoteDelay(std::floor(offsetTimeSlider->Value()),
                                        SettingController::CurrentAudioOutputDeviceSelected);
    ToastManager::Instance().showToast(TextTranslator::Instance().GetCurrentLanguageText("text_3007", "Successfully"));
}

} // namespace rvx
