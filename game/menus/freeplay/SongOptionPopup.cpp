/*
 * Collects the options for one song and starts it with them. Show fills the dialog, and OnResetAll
 * sets the defaults. Each later choice ends in UpdatePlayButtons, which decides between the plain
 * play button and the one with an advertisement. Both lead to Play, which fetches the song, after
 * which StartGame hands the options to ComingPlay and loads the scene. If the song or its scene
 * isn't there, Stay makes the dialog usable again. The difficulty is only borrowed: Show remembers
 * that of the list, and Hide restores it.
 */
#include "game/menus/freeplay/SongOptionPopup.h"

#include "engine/app/Analytics.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "engine/scene/Scenes.h"
#include "game/ads/AdsManager.h"
#include "game/content/characters/SingerIcons.h"
#include "game/content/downloads/DownloadManager.h"
#include "game/content/songs/AssetDeliveryDownload.h"
#include "game/core/ImageLayoutUtil.h"
#include "game/core/SetShown.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/GameConfig.h"
#include "game/data/ListedMode.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SceneController.h"
#include "game/levels/SongEntry.h"
#include "game/levels/SongRun.h"
#include "game/levels/SubScreens.h"
#include "game/levels/Weeks.h"
#include "game/menus/freeplay/DownloadOffer.h"
#include "game/menus/freeplay/SongUI.h"
#include "game/progress/BoostEffectState.h"
#include "game/progress/SongUnlocking.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/dialogs/ToastManager.h"
#include "game/ui/loading/SceneLoading.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(SongOptionPopup)
{
    BASES(ISongOptions)
    FIELDS(container, singerRows, character1Enable, character1Disable, character2Enable, character2Disable,
           noteUpEnable)
    FIELDS(noteUpButton, noteDownEnable, selectMode, startTime, endTime, botPlayEnable, buttonPlay, buttonPlayByAds,
           guideText)
    FIELDS(downloadButton, iconLoading, redownloadButton, sides, buttonStory)
    RUNTIME(isSwapCharacter, isNoteUp, isBotPlay, song, gameMode)
    CALLABLE(Hide, OnSelectCharacter1, OnSelectCharacter2, TakeSide, OnSelectNoteUp, OnSelectNoteDown, OnSelectBotPlay)
    CALLABLE(OnStartEndTimeValueChanged, OnResetAll, Play, PlayWithAds, OpenStoryMode, DownloadSong, ReDownloadSong)
}

void SongOptionPopup::OnCreated()
{
    ins = this;
    ISongOptions::current = this;
}

void SongOptionPopup::Show(SongRef newSong, GameMode mode)
{
    song = std::move(newSong);
    gameMode = ListedMode(mode); // after a play with rising notes, they fall again unless the player chooses otherwise
    const std::pair<ImageRef, SpriteRef> icons[] = {{character1Enable, OwnSingerIcon(*song)},
                                                    {character1Disable, OwnSingerIcon(*song)},
                                                    {character2Enable, OpponentIcon(*song)},
                                                    {character2Disable, OpponentIcon(*song)}};
    for (const auto& [image, icon] : icons) {
        image->SetSprite(icon);
        ImageLayoutUtil::FitHeightToSprite(image);
    }
    // The selector is used again for the next song, so the handler from the last Show is removed
    // first. Otherwise the handlers would pile up with each opening.
    selectMode->onValueChanged.Remove(this);
    selectMode->onValueChanged.Add(this, [this] { UpdatePlayButtons(); });
    if (sides)
        sides->Init(song);
    SetShown(buttonStory, !song->isFreePlayOnly);
    for (const ObjectRef& row : singerRows)
        SetShown(row, !song->isOneSided);
    if (noteUpButton) // the same condition as for the songs of FreePlayNoteUp
        noteUpButton->SetInteractable(song->hasNoteUpMode && !song->isFreePlayOnly);
    ShowDownloadButtons();
    if (DownloadManager::Instance)
        DownloadManager::Instance->Watch(this, [this] { ShowDownloadButtons(); });
    // Read before the difficulty is set for the next play. OnResetAll returns the selector to this
    // value, and HasCustomOptions compares with it.
    listDifficulty = ModeChoice::ins->DifficultyOfNextSong();
    ModeChoice::ins->SetDifficultyForNextPlay(
        listDifficulty); // the difficulty that is chosen here holds for this play only
    // before OnResetAll, because the selector resets its difficulty when it appears
    SetShown(container, true);
    OnResetAll();
}

void SongOptionPopup::Hide()
{
    SetShown(container, false);
    // Comes before the refresh of the selectors below, so that they don't show a difficulty that
    // was meant for this dialog only.
    ModeChoice::ins->RestoreDifficulty();
    for (const Ref<SelectMode>& below : FindAll<SelectMode>())
        below->ShowChosen();
    for (const Ref<SongUI>& row : FindAll<SongUI>()) // the song may be downloading now
        row->RefreshCellView();
}

// Choices

void SongOptionPopup::OnResetAll()
{
    isBotPlay = true; // OnSelectBotPlay switches it off
    OnSelectCharacter1();
    OnSelectNoteDown();
    OnSelectBotPlay();
    selectMode->currentDifficultMode = listDifficulty;
    selectMode->UpdateTextDifficultMode();
    startTime->SetText("");
    endTime->SetText("");
    // The calls above already updated the buttons, but they still judged the old difficulty and
    // times. Only now are all options reset.
    UpdatePlayButtons();
}

void SongOptionPopup::SelectCharacter(bool isOpponent)
{
    isSwapCharacter = isOpponent;
    // Keeps both copies of the choice equal, because TakeSide reads it back from `sides`.
    if (sides)
        sides->isSwapCharacter = isOpponent;
    SetShown(&character1Enable->GetObject(), !isOpponent);
    SetShown(&character2Enable->GetObject(), isOpponent);
    UpdatePlayButtons();
}

void SongOptionPopup::SelectDirection(bool isUp)
{
    isNoteUp = isUp;
    SetShown(noteUpEnable, isUp);
    SetShown(noteDownEnable, !isUp);
    UpdatePlayButtons();
}

void SongOptionPopup::OnSelectBotPlay()
{
    isBotPlay = !isBotPlay;
    SetShown(botPlayEnable, isBotPlay);
    UpdatePlayButtons();
}

/// Returns true if an option other than the difficulty is changed.
bool SongOptionPopup::ChangesPlay() const
{
    // Any text in a time field counts as a change. A start time of "0" therefore counts too,
    // although it gives the same 0 seconds as an empty field.
    return isSwapCharacter || isNoteUp || isBotPlay || !startTime->Text().empty() || !endTime->Text().empty();
}

bool SongOptionPopup::HasCustomOptions() const
{
    return ChangesPlay() || selectMode->currentDifficultMode != listDifficulty;
}

void SongOptionPopup::UpdatePlayButtons()
{
    // Open if this song was unlocked in this mode before, or if everything is at its default.
    // Another difficulty than that of the list is enough to swap the buttons, even if ChangesPlay
    // returns false.
    const bool isOpen = PlayerDataPrefs::IsSongOptionUnlocked(gameMode, song->id) || !HasCustomOptions();
    SetShown(buttonPlay, isOpen);
    SetShown(buttonPlayByAds, !isOpen);
    guideText->SetText(isOpen ? "" : Translated("Watch an ads to unlock all feature"));
}

// Starting the play

/// Returns the seconds in the field, or 0 if it contains no positive number.
static int SecondsOf(const InputField& field) { return std::max(0, ParseInt(field.Text()).value_or(0)); }

void SongOptionPopup::Play()
{
    // Sets the flag and reads its old value in one step, so a second press during the download
    // ends here. Stay clears the flag if the song can't be played.
    if (std::exchange(isEntering, true))
        return;
    // needed before the download, because a difficulty may have its own file
    ModeChoice::ins->gameDifficultMode = selectMode->currentDifficultMode;
    SceneLoading::Instance()->StartLoading();
    Start(this, FetchAndStart());
}

Routine SongOptionPopup::FetchAndStart()
{
    auto fetch = std::make_shared<SongFetch>();
    co_await FetchSong(song, fetch);
    fetch->isThere ? StartGame() : Stay();
}

void SongOptionPopup::Stay()
{
    // Called after a failed fetch as well as after a failed scene change, so it undoes the steps
    // of both: the flag and loading screen from Play, and the music that StartGame stopped.
    isEntering = false;
    SceneLoading::Instance()->EndLoading();
    AudioManager2::Instance().ResumeDefaultBGM();
}

void SongOptionPopup::StartGame()
{
    // Only FreePlay has a variant for rising notes. In other modes the song starts in gameMode,
    // whatever isNoteUp says.
    const bool isUpward = gameMode == GameMode::FreePlay && isNoteUp;
    SongRun::ins->StartGame(isUpward ? GameMode::FreePlayNoteUp : gameMode, song->id, false);
    BoostEffectState::TakeChosen();
    ComingPlay::ins->isSwapCharacter = isSwapCharacter;
    ComingPlay::ins->isBotPlay = isBotPlay;
    // For example, "90" gives 90, while an empty field and "-5" both give 0.
    ComingPlay::ins->startTimeCustom = SecondsOf(*startTime);
    ComingPlay::ins->endTimeCustom = SecondsOf(*endTime);
    // ignores the difficulty, because the next song can be played with it too
    ComingPlay::ins->isCustomSong = ChangesPlay();
    AudioManager2::Instance().StopBGM();
    AudioManager2::Instance().PlaySFX("confirmMenu");
    SceneLoading::Instance()->StartLoading();
    // The scene is loaded by a second routine, which starts only when GoToPlay calls back.
    Start(this, GoToPlay(this, [this] { Start(this, LoadGameScene()); }));
    Analytics::Design("FreePlay:PlaySong:" + song->id);
}

Routine SongOptionPopup::LoadGameScene()
{
    co_await LoadPlayScene();
    // Without this scene, nothing replaces the dialog, so the loading screen has to end and the
    // buttons must react again.
    if (!SceneExists(SongRun::ins->GetSceneGameName()))
        Stay();
}

void SongOptionPopup::PlayWithAds()
{
    // Runs at once if there is no AdsManager, otherwise as a callback of ShowRewardedAd. It
    // captures nothing, so it doesn't depend on this dialog.
    auto fail = [] {
        LogInfo("No ads avaiable now");
        SceneLoading::Instance()->EndLoading();
        TellNoAds();
    };
    if (!AdsManager::ins)
        return fail();
    AdsManager::ins->ShowRewardedAd({this, [this] { OnPlayAdRewarded(); }}, fail, {}, true);
}

void SongOptionPopup::OnPlayAdRewarded()
{
    AddWatchedAd(gameMode, *song);
    // Stored before Play, so the unlock remains even if the song then can't be fetched.
    PlayerDataPrefs::SetSongOptionUnlocked(gameMode, song->id, 1);
    Play();
    Analytics::Design("FreePlay:WatchAds:" + song->id);
}

void SongOptionPopup::OpenStoryMode()
{
    SceneLoading::Instance()->StartLoading();
    // The week and the sub-screen are noted before LoadScene, because they are meant for the scene
    // that follows.
    Weeks::ins->currentWeek = song->week;
    Weeks::ins->isWeekWanted = true;
    const std::string& modes = SceneController::SCENE_MODE_SELECT();
    RememberSubScreen(modes, "StoryMode");
    LoadScene(modes);
}

// Downloads

void SongOptionPopup::ShowDownloadButtons()
{
    // Also guards the pointer: the check for a running download below uses
    // DownloadManager::Instance only if isOffered is true.
    const bool isOffered = GameConfig::ENABLE_DOWNLOAD_SONG_BUTTON >= 1 && DownloadManager::Instance;
    const bool isThere = song->isIncludeInBuild || AssetDeliveryDownload::Instance().IsDownloaded(*song);
    SetShown(downloadButton, isOffered && !isThere);
    SetShown(iconLoading, isOffered && DownloadManager::Instance->IsDownloadingSong(*song));
    // A song included in the build counts as present, which hides the download button, and it is
    // excluded here too, so it gets neither button.
    SetShown(redownloadButton, isOffered && isThere && !song->isIncludeInBuild);
}

void SongOptionPopup::DownloadSong()
{
    // Shares ReDownloadSong with the repeated download. The difference is that here it waits until
    // the offer calls it.
    OfferSongDownload(this, song, [this] { ReDownloadSong(); });
}

/// Downloads the song again. The old file is kept until the new one is complete.
void SongOptionPopup::ReDownloadSong()
{
    if (BeginSongDownload(song))
        ShowDownloadButtons();
}

} // namespace rvx
