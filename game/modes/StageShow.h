/// Plays a song on its stage without anything to hit: the cast sings by itself. For looking at stages and figures.
#pragma once

#include "game/play/GameController.h"

namespace rvx {

struct BoxBaseData;

class StageShow : public GameController {
public:
    void Describe(engine::Describer&);

    std::string songId;
    float loadTime = 0; ///< seconds of real time until the song could start

    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnLateFrame() override {}
    void OnDestroyed() override {}
    void startGame(int) override;
    void SkipTime(float seconds) override;

    void Show(const std::string& newSongId);
    /// The stage is moved as the play moves it, to see its depth.
    void Pan(float x);

private:
    engine::Routine Enter(); ///< once all of the stage is there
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
