/*
 * Leads from the address of a sound to a play through a chain of routines and callbacks.
 * OnFileSelected loads the clip, AnalyzeLoadedClip waits for the analysis and opens the choice of
 * singers, and the confirmed choice asks for a rewarded ad, whose success starts StartGameRoutine.
 * The clip stays in loadedClip through these steps until the last one passes it to ComingPlay.
 * AlphaLoading covers the wait and is ended both after the analysis and after a failed download.
 */
#include "game/menus/ownmusic/RhythmDataConverter.h"

#include "engine/app/Analytics.h"
#include "engine/base/Log.h"
#include "engine/base/Settings.h"
#include "engine/net/Decoders.h"
#include "engine/net/Http.h"
#include "engine/object/Describe.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongEntry.h"
#include "game/levels/SongRun.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/dialogs/ToastManager.h"
#include "game/ui/loading/AlphaLoading.h"
#include "game/ui/loading/SceneLoading.h"

namespace rvx {

using namespace engine;

DESCRIBE(RhythmDataConverter)
{
    FIELDS(analyzer, characterSelect)
    RUNTIME(loadedClip)
    CALLABLE(OnFileSelected)
}

constexpr float FadeSeconds = 0.5f;

// The music

void RhythmDataConverter::OnFileSelected(std::string path)
{
    LogInfo("Onfile selected {}", path);
    Start(this, FileSelectedRoutine(std::move(path)));
    AlphaLoading::Instance()->StartLoading(FadeSeconds);
}

Routine RhythmDataConverter::FileSelectedRoutine(std::string path)
{
    // Leaves a frame for the overlay to start before the loading begins.
    co_await NextFrame();
    co_await LoadAudio(path, [this](AudioClipRef clip) { OnAudioLoaded(clip); });
}

Routine RhythmDataConverter::LoadAudio(std::string url, std::function<void(AudioClipRef)> onComplete)
{
    const HttpCallRef uwr = SendHttp({.url = url, .decode = AsClip});
    co_await uwr;
    const bool isThere = uwr->Result() == HttpResult::Success;
    if (!isThere)
        LogError("File load error.\n{}", uwr->Problem());
    // Also called after a failure, with null, so that the receiver can end the overlay.
    if (onComplete)
        onComplete(isThere ? uwr->Get<AudioClip>() : nullptr);
}

void RhythmDataConverter::OnAudioLoaded(AudioClipRef clip)
{
    loadedClip = clip;
    if (clip) {
        Start(this, AnalyzeLoadedClip());
        return;
    }
    AlphaLoading::Instance()->EndLoading(FadeSeconds);
    TellPlayer("Download failed");
}

Routine RhythmDataConverter::AnalyzeLoadedClip()
{
    constexpr float FirstSeconds = 5;
    AlphaLoading::Instance()->StartLoading(FadeSeconds);
    analysisResult = analyzer->Analyze(loadedClip, FirstSeconds);
    auto isAnalysisDone = [this] { return analyzer->IsDone(); };
    // Analyze returns its result object before the work is done, so the onsets may be read only
    // after this wait.
    co_await Until(isAnalysisDone);
    LogInfo("Onset count {}", analysisResult->onsets.size());
    AudioManager2::Instance().PlaySFX("confirmMenu");
    characterSelect->Open({this, [this] { OnCharacterConfirmed(); }});
    AlphaLoading::Instance()->EndLoading(FadeSeconds); // otherwise, it would hide the singers
    SceneLoading::Instance()->EndLoading();
    Analytics::Design("DataConvert:end-load-data");
}

// The play

void RhythmDataConverter::OnCharacterConfirmed()
{
    // If the ad fails, the player is told so and no play starts.
    ad.Watch(this, [this] { OnRewardedAdWatched(); }, OnRewardedAdFailed);
}

void RhythmDataConverter::OnRewardedAdWatched()
{
    Start(this, StartGameRoutine(GameMode::FreePlay, false));
    Analytics::Design("DataConvert:start-game");
}

void RhythmDataConverter::OnRewardedAdFailed()
{
    LogInfo("No ads avaiable now");
    TellNoAds();
}

/// Returns the song whose stage the player has chosen. If there is none, chooses a random song. Its stage is then used
/// from now on.
static std::string TakeSongId()
{
    // The default map counts as no choice, just like an empty id.
    const std::string chosen = ApplicationStorageFactory::Instance().PlayerSettingStorage.GetInUseMapId();
    if (!chosen.empty() && chosen != PlayerSettingStorage::DefaultMapId)
        return chosen;
    const SongRef song = SongCatalog::ins->SetRandomSong();
    // Without a song there is nothing to store, and the caller gets an empty id.
    if (!song)
        return "";
    StoredSettings().SetText("MAP-InUseCharacter", song->id);
    return song->id;
}

Routine RhythmDataConverter::StartGameRoutine(GameMode mod, bool isTryWeek)
{
    AudioManager2::Instance().PlaySFX("confirmMenu");
    SceneLoading::Instance()->StartLoading(); // this overlay is removed by the play
    co_await Seconds(1);
    SongRun::ins->StartGame(mod, TakeSongId(), isTryWeek);
    // Has to be set before the next call, which leads to the loading of the play scene.
    ComingPlay::ins->customAudioClip = loadedClip;
    LoadAfterAd(this, [this] { Start(this, LoadPlayScene()); });
}

} // namespace rvx
