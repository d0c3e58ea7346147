#include "game/levels/LevelController.h"

#include "engine/app/Analytics.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "game/data/RemoteConfig.h"
#include "game/data/SettingController.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SceneController.h"
#include "game/levels/Scores.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/levels/WeekStage.h"
#include "game/levels/Weeks.h"

namespace rvx {

using namespace engine;

DESCRIBE(LevelController) {}

void LevelController::OnCreated()
{
    if (ins) { // the first scene was loaded again: only the song lists in its file are needed
        if (const Ref<SongCatalog> lists = GetObject().Get<SongCatalog>())
            SongCatalog::ins->TakeListsOf(*lists);
        return Destroy(&GetObject());
    }
    KeepAcrossScenes(&GetObject());
    ins = this;
    current = this;
    AddSubjects();
    SetUp();
}

/// Adds the components in this order because each of them may use those before it.
void LevelController::AddSubjects()
{
    Object& object = GetObject();
    object.Add<ComingPlay>();
    object.Add<ModeChoice>();
    if (!object.Get<SongCatalog>()) // the scene file may contain one, with its own song lists
        object.Add<SongCatalog>();
    object.Add<Weeks>();
    object.Add<Scores>();
    object.Add<SongRun>();
    object.Add<WeekStage>();
}

void LevelController::SetUp()
{
    SongCatalog::ins->LoadLists();
    Analytics::Start();
    SongCatalog::ins->PrepareListSong();
    ModeChoice::ins->ResetDifficulty();
    Scores::ins->ConvertHighScoreOldToNew();
    if (RemoteConfig::ins)
        RemoteConfig::ins->onRemoteConfigLoad.Add(this, [this] { OnRemoteConfigLoaded(); });
}

/// Sets the orientation here so that it is right for every way into the scene.
void LevelController::OnSceneLoaded(View scene) { SceneController::SetScreenOrientation(scene); }

/// Applies a new configuration, which may arrive during a play. The song and the difficulty of that play, and the
/// player's choices for it, must not change.
void LevelController::OnRemoteConfigLoaded()
{
    SongCatalog::ins->FollowConfiguration();
    if (!SongCatalog::IsPlayOpen())
        ModeChoice::ins->FollowConfiguredDifficulty();
    SettingController::ApplySetting();
}

void LevelController::EndPlay()
{
    if (SongCatalog::IsPlayOpen())
        return;
    ModeChoice::ins->RestoreDifficulty();
    ComingPlay::ins->ForgetChoices();
}

// ILevelState

std::string_view LevelController::EventId() const { return ModeChoice::ins->eventId; }
bool LevelController::IsEventRunning(View id) const { return bool(ModeChoice::ins->eventService.FindById(id)); }
Difficulty LevelController::GetDifficulty() const { return ModeChoice::ins->gameDifficultMode; }
GameMode LevelController::GetGameMode() const { return ModeChoice::ins->gameMode; }
bool LevelController::IsPCMode() const { return ModeChoice::ins->IsPCMode(); }
bool LevelController::IsIgnnoreSubCharacterInMap() const { return ModeChoice::ins->IsIgnnoreSubCharacterInMap(); }
bool LevelController::IsSwapCharacter() const { return ComingPlay::ins->isSwapCharacter; }
DateTime LevelController::NewSongCreatedDate() const { return SongCatalog::ins->newSongCreatedDate; }
std::string LevelController::SongId() const
{
    const SongRef song = SongCatalog::ins->GetCurrentSong();
    return song ? song->id : "";
}
std::string LevelController::PlayScene() const { return SongRun::ins->GetSceneGameName(); }
void LevelController::SetCurrentScore(int score) { Scores::ins->currentScore = score; }
int LevelController::StartTimeCustom() const { return ComingPlay::ins->startTimeCustom; }
int LevelController::EndTimeCustom() const { return ComingPlay::ins->endTimeCustom; }
AudioClipRef LevelController::CustomAudioClip() const { return ComingPlay::ins->customAudioClip; }

} // namespace rvx
