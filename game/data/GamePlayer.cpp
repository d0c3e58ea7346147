/*
 * Builds the record of this device's player and the rows of a table of players. A new record
 * starts with the stored name and the device's id. Once its id differs from the device's,
 * IsMainPlayer is false and Name returns the record's own field.
 */
#include "game/data/GamePlayer.h"

#include "engine/app/Device.h"
#include "engine/base/Unicode.h"
#include "engine/object/Describe.h"
#include "game/data/ApplicationStorageFactory.h"

namespace rvx {

DESCRIBE_ENUM(PlayerInfoRowType, TotalPP, MaxPPOfSong, FavoriteSong)
DESCRIBE(GamePlayer) { FIELDS(name, playerId, gamePackageId, avatarId) }
DESCRIBE(PlayerInfoRowData)
{
    BASES(GamePlayer)
    FIELDS(type, subData, score)
}

static std::string StoredName() { return ApplicationStorageFactory::Instance().PlayerSettingStorage.GetPlayerName(); }

GamePlayer::GamePlayer()
    : name(StoredName()), playerId(engine::Device::Id()), gamePackageId(engine::Device::ApplicationId)
{}

// Reads the stored name in each call, so a rename also shows in the shared CurrentPlayer, whose
// field was filled when it was created.
std::string GamePlayer::Name() const { return IsMainPlayer() ? StoredName() : name; }
bool GamePlayer::IsMainPlayer() const { return PlayerId() == engine::Device::Id(); }

std::shared_ptr<GamePlayer> GamePlayer::CurrentPlayer()
{
    // Created in the first call and then shared, so a change through one pointer is seen by all
    // holders.
    static const std::shared_ptr<GamePlayer> current = std::make_shared<GamePlayer>();
    return current;
}

// The base constructor runs first, so the row begins with this device's name and id.
PlayerInfoRowData::PlayerInfoRowData(PlayerInfoRowType type, int score, std::string subData)
    : type(type), subData(std::move(subData)), score(score)
{}

std::string PlayerInfoRowData::UserKey() const
{
    // The underscore stays even if subData is empty, as in "TotalPP_".
    return engine::TypeOf<PlayerInfoRowType>().enumInfo().Text(int64_t(type)) + "_" + subData;
}

const std::vector<std::string>& PlayerInfoRowData::PlayerInfo() const
{
    if (!playerInfo)
        playerInfo = engine::Split(playerId, "_");
    return *playerInfo;
}

} // namespace rvx
