/// What settings, pictures and advertisements ask about the player's present choices. The level controller, which
/// stands above them, tells.
#pragma once

#include "engine/base/Dates.h"
#include "engine/object/Managed.h"
#include "game/data/GameMode.h"

#include <memory>
#include <string>
#include <string_view>

namespace engine {
class AudioClip;
}

namespace rvx {

class ILevelState {
public:
    virtual ~ILevelState() = default;
    virtual std::string_view EventId() const = 0; ///< "" outside events
    virtual bool IsEventRunning(std::string_view /*eventId*/) const { return false; }
    virtual Difficulty GetDifficulty() const = 0;
    virtual GameMode GetGameMode() const { return GameMode::FreePlay; }
    virtual bool IsPCMode() const { return false; }                    ///< in a lying window
    virtual bool IsIgnnoreSubCharacterInMap() const { return false; }  ///< nobody else sings
    virtual bool IsSwapCharacter() const { return false; }             ///< the player sings the opponent's part
    virtual engine::DateTime NewSongCreatedDate() const { return {}; } ///< songs from then on count as new
    virtual std::string SongId() const { return ""; }                  ///< of the current song
    virtual std::string PlayScene() const { return ""; }               ///< for the mode and the song
    virtual void SetCurrentScore(int score) = 0;

    // What the player chose for the next song
    virtual int StartTimeCustom() const { return 0; } ///< seconds; below 1 the song's own
    virtual int EndTimeCustom() const { return 0; }
    virtual std::shared_ptr<engine::AudioClip> CustomAudioClip() const { return nullptr; } ///< in place of its music

    /// The controller enters itself when it is created.
    static inline engine::Ref<ILevelState> current;
};

} // namespace rvx
