/// The player's current choices, as settings, pictures and advertisements need them. LevelController, which lies in a
/// higher folder, implements this interface.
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
    virtual bool IsPCMode() const { return false; } ///< the mode is played in landscape
    /// Returns true if singers have no shadows in this mode. In other modes, shadows sing all but one of several
    /// simultaneous notes.
    virtual bool IsIgnnoreSubCharacterInMap() const { return false; }
    virtual bool IsSwapCharacter() const { return false; } ///< the player sings the opponent's part
    /// Songs that were created on this day or later count as new.
    virtual engine::DateTime NewSongCreatedDate() const { return {}; }
    virtual std::string SongId() const { return ""; } ///< of the current song
    /// Returns the scene in which the current mode plays the current song.
    virtual std::string PlayScene() const { return ""; }
    virtual void SetCurrentScore(int score) = 0;

    // The player's choices for the next song
    virtual int StartTimeCustom() const { return 0; } ///< seconds; below 1: the song's own start
    virtual int EndTimeCustom() const { return 0; }
    /// Replaces the song's music, if it isn't null.
    virtual std::shared_ptr<engine::AudioClip> CustomAudioClip() const { return nullptr; }

    /// The level controller, which sets this when it is created.
    static inline engine::Ref<ILevelState> current;
};

} // namespace rvx
