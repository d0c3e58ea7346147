/// Players as they are listed on boards.
#pragma once

#include "engine/base/Unicode.h"
#include "game/data/GamePlayer.h"

namespace rvx {

/// A player on the board of a game mode.
class LeaderboardPlayer : public GamePlayer {
public:
    LeaderboardPlayer();
    void Describe(engine::Describer&);

    float Score() const { return score; }
    std::string AvatarId() const override;

protected:
    float score = 0;
};

/// Returns the key by which boards of songs and of points know this player: device, name and picture, joined by "_".
std::string MakeUserKey();

template<class Base> class KeyedPlayer : public Base {
public:
    /// Returns the parts of the key. They are split on the first call, and stay the same afterwards.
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
    /// The picture's id may contain "_", so this is everything behind the name.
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

/// A player in the ranking by total points.
class LeaderboardPlayerPP : public KeyedPlayer<LeaderboardPlayer> {
public:
    void Describe(engine::Describer&);

    int Index() const { return index; } ///< the rank: 1 is the best

private:
    int index = 0;
};

/// A song in the list of one player's best songs. Its key describes the play: "song_difficulty_most points_speed".
class LeaderboardSongPP : public KeyedPlayer<LeaderboardPlayer> {
public:
    void Describe(engine::Describer&);

    /// Replaces the "_" in a song's id, because keys are split at "_".
    static std::string Pack(const std::string& songId) { return engine::Replace(songId, "_", "+"); }

    std::string PlayerId() const override; ///< the song's id
    std::string Name() const override { return name; }
    int GameDifficult() const { return Number(1); }
    int MaxScore() const { return Number(2); }
    std::string Speed() const; ///< relative to the usual speed
    int Index() const { return index; }

private:
    int Number(size_t part) const;

    int index = 0;
};

} // namespace rvx
