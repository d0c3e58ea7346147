// Loads the stage: the song's own, or another one that the player has chosen for this play. Also loads the music of
// another song, if chosen.
#include "engine/base/Log.h"
#include "engine/object/World.h"
#include "engine/scene/Resources.h"
#include "game/content/songs/AssetDeliveryDownload.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/GameConfig.h"
#include "game/data/StoredValue.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/WeekStage.h"
#include "game/play/GameController.h"
#include "game/play/stage/AllModLoader.h"
#include "game/play/start/ITestStage.h"
#include "game/play/start/SongBelongings.h"
#include "game/play/start/StartUp.h"
#include "game/stage/MapData.h"
#include "game/ui/dialogs/ToastManager.h"
#include "game/ui/loading/SceneLoading.h"

namespace rvx {

using namespace engine;

static AssetDeliveryDownload& Delivery() { return AssetDeliveryDownload::Instance(); }
static Routine Fetch(const SongRef& song)
{
    return SceneLoading::Instance()->UntilCancelled(Delivery().CheckAndDownloadMap(song, false, false));
}

constexpr const char* DefaultSong = "default-song";
constexpr StoredTextValue chosenSong{"SONG-InUseCharacter"};

/// Returns the id of the chosen stage. The player's choice is valid for one play. ComingPlay keeps it for replays of
/// that play.
static std::string ChosenMap()
{
    if (ModeChoice::ins->Rules().kind == ModeKind::SingerTest) // this mode shows no stage
        return PlayerSettingStorage::DefaultMapId;
    if (!ComingPlay::ins->otherStage.empty())
        return ComingPlay::ins->otherStage;
    const int allowed = GameConfig::CUSTOM_MAP_OR_SONG_ENABLE;
    return allowed == GameConfig::ENABLE_ALL || allowed == GameConfig::CUSTOM_MAP_ENABLE
               ? ApplicationStorageFactory::Instance().PlayerSettingStorage.GetInUseMapId()
               : PlayerSettingStorage::DefaultMapId;
}

/// Returns the song whose music and notes are used on this stage, or null if the player wants the song's own.
SongRef StartUp::ChosenSong()
{
    const int allowed = GameConfig::CUSTOM_MAP_OR_SONG_ENABLE;
    if ((allowed != GameConfig::ENABLE_ALL && allowed != GameConfig::CUSTOM_SONG_ENABLE) ||
        !ModeChoice::ins->CanCustomMusicSong())
        return {};
    ComingPlay& comingPlay = *ComingPlay::ins;
    const std::string id = comingPlay.otherMusic.empty() ? chosenSong.Read() : comingPlay.otherMusic;
    const SongRef song = id.empty() || id == DefaultSong ? SongRef() : SongCatalog::ins->GetSong(id);
    if (song && song->isOneSided &&
        (comingPlay.isSwapCharacter || !song->IsGameModeAvailable(ModeChoice::ins->gameMode)))
        return {}; // the player would have no notes
    return song;
}

bool StartUp::IsOtherStageChosen() const
{
    return !play.customMapId.empty() && play.customMapId != PlayerSettingStorage::DefaultMapId && play.mapData &&
           play.mapData->isAllowChangeCharacter;
}

void GameController::UnloadUnusedAssets()
{
    std::vector<std::string> kept{songID, ChosenMap()};
    if (SongRef other = StartUp::ChosenSong())
        kept.push_back(other->id);
    Delivery().UnloadAllCurrentAssets(kept);
}

Routine StartUp::LoadStage(SongRef song)
{
    if (play.mapData) // the stage is part of the scene
        co_return EnterStage();
    play.customMapId = ChosenMap();
    co_await LoadOwnStage(song);
    if (!play.mapData)
        co_return;
    play.OnMapDataLoaded(play.mapData);
    if (IsOtherStageChosen())
        co_await LoadChosenStage();
    EnterStage();
}

/// Destroys the previous stage. The music of a song stays in memory as long as its stage exists, so only the last one
/// is kept.
static void ForgetStageBefore(const Ref<Object>& stage)
{
    static Ref<Object> last;
    if (last && !(last == stage)) {
        DestroyNow(last);
        Resources::ReleaseUnused();
    }
    last = stage;
}

/// The menu may have loaded the stage in advance.
Routine StartUp::LoadOwnStage(SongRef song)
{
    play.mapData = ITestStage::current ? ITestStage::current->CopyOfMap() : nullptr;
    if (play.mapData)
        co_return;
    ObjectRef source;
    if (WeekStage::ins->mapPreload && WeekStage::ins->mapPreloadId.ends_with(song->id) &&
        ModeChoice::ins->gameDifficultMode == Difficulty::normal) {
        source = WeekStage::ins->mapPreload;
    } else {
        co_await Fetch(song);
        if (!song->isIncludeInBuild && !song->StartAnimationTemplateId.empty())
            if (ObjectRef show = Delivery().GetMapAssetFromBunlde(song->StartAnimationTemplateId))
                ownStartAnimation = Instantiate(show, play.background);
        source = Delivery().GetMap(*song);
    }
    if (song->isIncludeInBuild)
        ForgetStageBefore(source);
    if (source)
        play.mapData = Instantiate(source)->Get<MapData>();
}

static void TellFailure()
{
    ToastManager::Instance().showToast(
        TextTranslator::Instance().GetCurrentLanguageText("text_3006", "Download failed"));
}

/// Returns the stage of another song. Returns null if the stage isn't there, or if it has no MapData, like that of the
/// loop music. The menus don't offer such a song, but web pages can choose it.
static Ref<Object> StageOfOther(const Song& song)
{
    const Ref<Object> stage = Delivery().GetMap(song);
    return stage && stage->Get<MapData>() ? stage : Ref<Object>();
}

/// Replaces the stage by that of another song, for this play only.
Routine StartUp::LoadChosenStage()
{
    SongRef other = SongCatalog::ins->GetSong(play.customMapId);
    ObjectRef source;
    if (other) {
        co_await Fetch(other);
        source = StageOfOther(*other);
    }
    ApplicationStorageFactory::Instance().PlayerSettingStorage.ClearInUseMapId();
    if (play.customMapId == play.songID)
        co_return; // the song's own stage is already there
    if (!source)
        co_return TellFailure();
    ComingPlay::ins->otherStage = other->id;
    co_await ShowFirstStage(play.mapData); // its singers are needed for the other stage
    songMap = play.mapData;
    songMap->GetObject().SetActive(false);
    play.mapData = Instantiate(source)->Get<MapData>();
    BringMusic(*play.mapData, *songMap);
    MoveDialogs(*play.mapData, *songMap);
    play.isUseCustomMap = true;
}

Routine StartUp::LoadChosenMusic(SongRef song)
{
    if (song->id == play.songID) { // the song's own music, so the play counts as usual
        chosenSong = DefaultSong;
        co_return;
    }
    co_await Fetch(song);
    chosenSong = DefaultSong;
    const ObjectRef source = StageOfOther(*song);
    if (!source)
        co_return TellFailure();
    ComingPlay::ins->otherMusic = song->id;
    BringMusic(*play.mapData, *source->Get<MapData>());
    play.isSongDataSwap = song->isDataSwap;
    chosenMusic = std::make_shared<Song>(*song);
    play.isCustomSongPlay = DataTransaction::Instance().hasCustomSong = true;
}

void StartUp::EnterStage()
{
    Object& stage = play.mapData->GetObject();
    stage.SetParent(play.background, false);
    stage.SetActive(true);
    if (!play.mapData->textScoreBonusEffect)
        play.mapData->textScoreBonusEffect = play.defaultTextScoreBonusEffect;
    if (play.mapData->textScoreBonusEffect) {
        play.scoreTextPosition = play.mapData->textScoreBonusEffect->GetTransform().Position();
        play.scoreTextScale = play.mapData->textScoreBonusEffect->GetTransform().LocalScale();
    }
}

} // namespace rvx
