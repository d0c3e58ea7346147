/// A player as servers and leaderboards name one. The player of this device is told by the device: there are no
/// accounts.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace engine {
class Describer;
}

namespace rvx {

class GamePlayer {
public:
    GamePlayer(); ///< the player of this device
    virtual ~GamePlayer() = default;
    void Describe(engine::Describer&);

    virtual std::string PlayerId() const { return playerId; }
    virtual std::string AvatarId() const { return avatarId; }
    /// This device's player by the name that is stored now, others by the name that came with the record.
    virtual std::string Name() const;
    virtual void SetName(std::string value) { name = std::move(value); }
    void SetAvatarId(std::string value) { avatarId = std::move(value); }
    bool IsMainPlayer() const;

    static std::shared_ptr<GamePlayer> CurrentPlayer();

protected:
    std::string name;
    std::string playerId;
    std::string gamePackageId;
    std::string avatarId;
};

/// What a row of the player table holds. The names are part of the row's key.
enum class PlayerInfoRowType { TotalPP, MaxPPOfSong, FavoriteSong };

class PlayerInfoRowData : public GamePlayer {
public:
    PlayerInfoRowData() = default;
    PlayerInfoRowData(PlayerInfoRowType type, int score, std::string subData);
    void Describe(engine::Describer&);

    PlayerInfoRowType type = PlayerInfoRowType::TotalPP;
    std::string subData; ///< a song's id, or ""

    int Score() const { return score; }
    std::string UserKey() const;
    /// The parts of the player's id between "_", as they were at the first call.
    const std::vector<std::string>& PlayerInfo() const;

private:
    int score = 0;
    mutable std::optional<std::vector<std::string>> playerInfo;
};

} // namespace rvx
