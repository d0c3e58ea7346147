/// Plays a film on the home screen when the program starts: the first one in a list that the player hasn't seen.
#pragma once

#include "engine/object/Routine.h"
#include "game/data/GameIntroStorage.h"
#include "game/play/video/YoutubeVideoPlayer.h"

#include <memory>
#include <vector>

namespace rvx {

class GameIntroController : public engine::Component {
public:
    void Describe(engine::Describer&);

    static inline engine::Ref<GameIntroController> ins;

    std::shared_ptr<GameIntroDataConfig> gameIntroDataConfig;
    engine::Ref<YoutubeVideoPlayer> youtubeVideoPlayer;
    engine::Ref<engine::Object> gameIntroContainer;
    std::vector<engine::Ref<engine::Object>> objectsDisableWhenPlay; ///< hidden while the film is shown

    const GameIntroData* currentIntro = nullptr;
    bool isPlaying = false;

    bool HasGameIntroAvailable() const { return currentIntro != nullptr; }
    void PreloadGameIntro();
    /// Returns true if the film is ready, or if there is none.
    bool IsPreloaded() const;
    void PlayGameIntro();
    void SkipGameIntro();

    void OnCreated() override;
    void OnFrame() override { PauseFilmWhileHidden(); }
    void OnPaused(bool isPaused) override;

private:
    const GameIntroData* FindUnseen() const;
    engine::Routine FinishGameIntro();
    void ShowIntro(bool isShown);
    void PauseFilmWhileHidden();

    engine::RoutineRef finishRoutine;
    bool isAway = false; ///< the player has switched to another program
    bool isHeld = false; ///< the film is paused because the player can't see it
};

} // namespace rvx
