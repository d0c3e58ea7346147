#include "game/online/records/BoardPlayers.h"

#include "engine/app/Device.h"
#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "game/data/ApplicationStorageFactory.h"

namespace rvx {

using namespace engine;

DESCRIBE(LeaderboardPlayer)
{
    BASES(GamePlayer)
    FIELDS(score)
}
DESCRIBE(SongLeaderboardPlayer) { BASES(LeaderboardPlayer) }
DESCRIBE(LeaderboardPlayerPP)
{
    BASES(LeaderboardPlayer)
    FIELDS(index)
}
DESCRIBE(LeaderboardSongPP)
{
    BASES(LeaderboardPlayer)
    FIELDS(index)
}

static std::string StoredAvatarId() { return ApplicationStorageFactory::Instance().PlayerSettingStorage.GetAvatarId(); }

/// Removes the name and id of this device's player, which the base class has set. The server's answer contains the
/// right ones.
LeaderboardPlayer::LeaderboardPlayer()
{
    name.clear();
    playerId.clear();
}

std::string LeaderboardPlayer::AvatarId() const { return IsMainPlayer() ? StoredAvatarId() : avatarId; }

/// Replaces the "_" in the player's name. Otherwise the key would be split there, and the end of the name taken for a
/// picture.
std::string MakeUserKey()
{
    return Device::Id() + "_" + Replace(GamePlayer::CurrentPlayer()->Name(), "_", "-") + "_" + StoredAvatarId();
}

std::string LeaderboardSongPP::PlayerId() const { return Replace(PlayerInfo().front(), "+", "_"); }

int LeaderboardSongPP::Number(size_t part) const
{
    return part < PlayerInfo().size() ? ParseInt(PlayerInfo()[part]).value_or(0) : 0;
}

std::string LeaderboardSongPP::Speed() const
{
    return PlayerInfo().size() < 4 ? "1" : Replace(PlayerInfo()[3], ",", ".");
}

} // namespace rvx
