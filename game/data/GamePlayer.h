/// A player in the form that servers and leaderboards use. There are no accounts: the player of this device is
/// identified by the id of the device.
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
    /// Returns the currently stored name for the player of this device, and the name in the record for other players.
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

/// The kinds of rows in the table of players. Their names are part of a row's key.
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
    /// Returns the parts of the player's id that are separated by "_". They are computed in the first call and don't
    /// change afterwards.
    const std::vector<std::string>& PlayerInfo() const;

private:
    int score = 0;
    mutable std::optional<std::vector<std::string>> playerInfo;
};

} // namespace rvx
