// Finds the stage: the song's own, or another one that the player has chosen for this play, and its music.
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
    return SceneLoading::Instance()->UntilGivenUp(Delivery().CheckAndDownloadMap(song, false, false));
}

constexpr const char* DefaultSong = "default-song";
constexpr StoredTextValue chosenSong{"SONG-InUseCharacter"};

/// The player's choice is used up by the play that takes it. What that has taken lasts for its replays.
static std::string ChosenMap()
{
    if (ModeChoice::ins->Rules().kind == ModeKind::SingerTest) // nobody sees a stage there
        return PlayerSettingStorage::DefaultMapId;
    if (!ComingPlay::ins->otherStage.empty())
        return ComingPlay::ins->otherStage;
    const int allowed = GameConfig::CUSTOM_MAP_OR_SONG_ENABLE;
    return allowed == GameConfig::ENABLE_ALL || allowed == GameConfig::CUSTOM_MAP_ENABLE
               ? ApplicationStorageFactory::Instance().PlayerSettingStorage.GetInUseMapId()
               : PlayerSettingStorage::DefaultMapId;
}

/// Another song's music and notes on this stage; none when the player wants the song's own.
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
        return {}; // it would be without a note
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
    if (play.mapData) // it stands in the scene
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

/// A song's music lies in memory for as long as its stage is at hand: that is so for the last one only.
static void ForgetStageBefore(const Ref<Object>& stage)
{
    static Ref<Object> last;
    if (last && !(last == stage)) {
        DestroyNow(last);
        Resources::ReleaseUnused();
    }
    last = stage;
}

/// It is at hand already when the menu has loaded it ahead.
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

/// Another song's, for this play only.
Routine StartUp::LoadChosenStage()
{
    SongRef other = SongCatalog::ins->GetSong(play.customMapId);
    ObjectRef source;
    if (other) {
        co_await Fetch(other);
        source = Delivery().GetMap(*other);
    }
    ApplicationStorageFactory::Instance().PlayerSettingStorage.ClearInUseMapId();
    if (play.customMapId == play.songID)
        co_return; // it stands there already
    if (!source)
        co_return TellFailure();
    ComingPlay::ins->otherStage = other->id;
    co_await ShowFirstStage(play.mapData); // the cast stands there
    songMap = play.mapData;
    songMap->GetObject().SetActive(false);
    play.mapData = Instantiate(source)->Get<MapData>();
    BringMusic(*play.mapData, *songMap);
    BringTalk(*play.mapData, *songMap);
    play.isUseCustomMap = true;
}

Routine StartUp::LoadChosenMusic(SongRef song)
{
    if (song->id == play.songID) { // its own, with which it counts
        chosenSong = DefaultSong;
        co_return;
    }
    co_await Fetch(song);
    chosenSong = DefaultSong;
    const ObjectRef source = Delivery().GetMap(*song);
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
