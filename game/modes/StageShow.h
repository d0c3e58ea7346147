/// Plays a song on its stage without a player: the characters sing by themselves, and no notes appear. Used to check
/// stages and figures.
#pragma once

#include "game/play/GameController.h"

namespace rvx {

struct BoxBaseData;

class StageShow : public GameController {
public:
    void Describe(engine::Describer&);

    std::string songId;
    float loadTime = 0; ///< seconds of real time from Show until the song could start

    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnLateFrame() override {}
    void OnDestroyed() override {}
    void startGame(int) override;
    void SkipTime(float seconds) override;

    void Show(const std::string& newSongId);
    /// Moves the stage sideways, as a play does to centre a singer. The different speeds of its layers then show its
    /// depth.
    void Pan(float x);

private:
    engine::Routine Enter(); ///< waits until the stage is loaded, then loads the music
    struct Held {
        engine::Ref<Character> singer;
        int lane;
        float until;
    };
    void Sing(const BoxBaseData& note);

    std::vector<Held> held;
    double began = 0;
};

} // namespace rvx
