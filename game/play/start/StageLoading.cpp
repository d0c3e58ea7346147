// Finds the stage: the song's own, or another one that the player has chosen for this play, and its music.
#include "engine/base/Log.h"
#include "engine/object/World.h"
#include "game/content/songs/AssetDeliveryDownload.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/GameConfig.h"
#include "game/data/StoredValue.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/LevelController.h"
#include "game/play/GameController.h"
#include "game/stage/MapData.h"
#include "game/ui/dialogs/ToastManager.h"
#include "game/ui/loading/ScreenReady.h"

namespace rvx {

using namespace engine;

static LevelController& Level() { return *LevelController::ins; }
static AssetDeliveryDownload& Delivery() { return AssetDeliveryDownload::Instance(); }

constexpr const char* DefaultSong = "default-song";
constexpr StoredTextValue chosenSong{"SONG-InUseCharacter"};

static std::string ChosenMap()
{
    const int allowed = GameConfig::CUSTOM_MAP_OR_SONG_ENABLE;
    return allowed == GameConfig::ENABLE_ALL || allowed == GameConfig::CUSTOM_MAP_ENABLE
               ? ApplicationStorageFactory::Instance().PlayerSettingStorage.GetInUseMapId()
               : PlayerSettingStorage::DefaultMapId;
}

/// Another song's music and notes on this stage; none when the player wants the song's own.
SongRef GameController::ChosenSong()
{
    const int allowed = GameConfig::CUSTOM_MAP_OR_SONG_ENABLE;
    if ((allowed != GameConfig::ENABLE_ALL && allowed != GameConfig::CUSTOM_SONG_ENABLE) ||
        !Level().CanCustomMusicSong())
        return {};
    const std::string id = chosenSong;
    return id.empty() || id == DefaultSong ? SongRef() : Level().GetSong(id);
}

void GameController::UnloadUnusedAssets()
{
    std::vector<std::string> kept{songID};
    if (!customMapId.empty() && customMapId != PlayerSettingStorage::DefaultMapId && mapData &&
        mapData->isAllowChangeCharacter)
        kept.push_back(customMapId);
    if (SongRef other = ChosenSong())
        kept.push_back(other->id);
    Delivery().UnloadAllCurrentAssets(kept);
}

/// A song of its own: what the stage brings for the music goes along.
static void TakeMusic(MapData& to, const MapData& from)
{
    to.musicInst = from.musicInst;
    to.musicVoice = from.musicVoice;
    to.noteDatas = from.noteDatas;
    to.voiceData = from.voiceData;
    to.noteMappingData = from.noteMappingData;
}

Routine GameController::LoadStage(SongRef song)
{
    customMapId = ChosenMap();
    co_await LoadOwnStage(song);
    if (!mapData)
        co_return;
    OnMapDataLoaded(mapData);
    if (!customMapId.empty() && customMapId != PlayerSettingStorage::DefaultMapId && mapData->isAllowChangeCharacter)
        co_await LoadChosenStage();
    EnterStage();
}

/// It is at hand already when the menu has loaded it ahead.
Routine GameController::LoadOwnStage(SongRef song)
{
    mapData = nullptr;
    ObjectRef source;
    if (Level().mapPreload && Level().mapPreloadId.ends_with(song->id) &&
        Level().gameDifficultMode == Difficulty::normal) {
        source = Level().mapPreload;
    } else {
        co_await Delivery().CheckAndDownloadMap(song, false, false);
        if (!song->isIncludeInBuild && !song->StartAnimationTemplateId.empty())
            if (ObjectRef show = Delivery().GetMapAssetFromBunlde(song->StartAnimationTemplateId))
                ownStartAnimation = Instantiate(show, background);
        source = Delivery().GetMap(*song);
    }
    if (source)
        mapData = Instantiate(source)->Get<MapData>();
}

/// The player wants to sing on another song's stage: for this play only.
Routine GameController::LoadChosenStage()
{
    SongRef other = Level().GetSong(customMapId);
    ObjectRef source;
    if (other) {
        co_await Delivery().CheckAndDownloadMap(other, false, false);
        source = Delivery().GetMap(*other);
    }
    ApplicationStorageFactory::Instance().PlayerSettingStorage.ClearInUseMapId();
    if (!source) {
        ToastManager::Instance().showToast(
            TextTranslator::Instance().GetCurrentLanguageText("text_3006", "Download failed"));
        co_return;
    }
    songMap = mapData;
    songMap->GetObject().SetActive(false);
    mapData = Instantiate(source)->Get<MapData>();
    TakeMusic(*mapData, *songMap);
    isUseCustomMap = true;
}

Routine GameController::LoadChosenMusic(SongRef song)
{
    co_await Delivery().CheckAndDownloadMap(song, false, false);
    chosenSong = DefaultSong;
    if (ObjectRef source = Delivery().GetMap(*song))
        TakeMusic(*mapData, *source->Get<MapData>());
    isCustomSongPlay = DataTransaction::Instance().hasCustomSong = true;
}

void GameController::EnterStage()
{
    Object& stage = mapData->GetObject();
    stage.SetParent(background, false);
    stage.SetActive(true);
    if (!mapData->textScoreBonusEffect)
        mapData->textScoreBonusEffect = defaultTextScoreBonusEffect;
    if (mapData->textScoreBonusEffect) {
        scoreTextPosition = mapData->textScoreBonusEffect->GetTransform().Position();
        scoreTextScale = mapData->textScoreBonusEffect->GetTransform().LocalScale();
    }
}

void GameController::OnMapNotFound(const SongRef& song)
{
    LogError("Map is not found from downloaded asset {}", song->id);
    ScreenReady();
    DownloadSongFailPopup(*song);
}

} // namespace rvx
