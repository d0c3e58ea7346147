/// Players as boards list them.
#pragma once

#include "engine/base/Unicode.h"
#include "game/data/GamePlayer.h"

namespace rvx {

/// Of a game mode's board.
class LeaderboardPlayer : public GamePlayer {
public:
    LeaderboardPlayer();
    void Describe(engine::Describer&);

    float Score() const { return score; }
    std::string AvatarId() const override;

protected:
    float score = 0;
};

/// Boards of songs and of points know players by a user key: device, name and picture, joined by "_".
std::string MakeUserKey();

template<class Base> class KeyedPlayer : public Base {
public:
    /// The parts of the key, as they were at the first call.
    const std::vector<std::string>& PlayerInfo() const
    {
        if (!playerInfo)
            playerInfo = engine::Split(this->playerId, "_");
        return *playerInfo;
    }
    std::string PlayerId() const override { return PlayerInfo().front(); }
    std::string Name() const override
    {
        if (this->IsMainPlayer())
            return Base::Name();
        return PlayerInfo().size() < 2 ? "" : PlayerInfo()[1];
    }
    /// May hold "_" itself.
    std::string AvatarId() const override
    {
        if (this->IsMainPlayer())
            return Base::AvatarId();
        const std::vector<std::string>& parts = PlayerInfo();
        return parts.size() < 3 ? "" : this->playerId.substr(parts[0].size() + parts[1].size() + 2);
    }

private:
    mutable std::optional<std::vector<std::string>> playerInfo;
};

class SongLeaderboardPlayer : public KeyedPlayer<LeaderboardPlayer> {
public:
    void Describe(engine::Describer&);
};

/// Of the ranking by all of a player's points.
class LeaderboardPlayerPP : public KeyedPlayer<LeaderboardPlayer> {
public:
    void Describe(engine::Describer&);

    int Index() const { return index; } ///< the rank: 1 is the best

private:
    int index = 0;
};

/// A song of one player's points. Its key says how it was sung: "song_difficulty_most points_speed".
class LeaderboardSongPP : public KeyedPlayer<LeaderboardPlayer> {
public:
    void Describe(engine::Describer&);

    /// Song ids hold "_", which keys are cut at.
    static std::string Pack(const std::string& songId) { return engine::Replace(songId, "_", "+"); }

    std::string PlayerId() const override; ///< the song's id
    std::string Name() const override { return name; }
    int GameDifficult() const { return Number(1); }
    int MaxScore() const { return Number(2); }
    std::string Speed() const; ///< in parts of the usual one
    int Index() const { return index; }

private:
    int Number(size_t part) const;

    int index = 0;
};

} // namespace rvx
