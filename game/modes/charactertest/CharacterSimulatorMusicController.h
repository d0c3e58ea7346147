/// A clock for a song without sound. It runs while the play isn't paused, and the song ends one second after the last
/// note.
#pragma once

#include "game/play/music/MusicController.h"

namespace rvx {

class CharacterSimulatorMusicController : public MusicController {
public:
    void Describe(engine::Describer&);

    void Init(SongRef song, engine::Ref<GameController> play) override;
    void LoadMusic(SongRef song) override;

    void PlayMusic() override { isClockRunning = true; }
    void PauseMusic() override { isClockRunning = false; }
    void SetTimePlayMusic(float time) override { simulatedTime = time; }
    float GetCurrentTimePlay() override { return simulatedTime; }
    bool CheckEndSong() override { return simulatedTime > totalTimePlay; }

    void OnFrame() override;

private:
    float simulatedTime = 0;
    bool isClockRunning = false;
};

} // namespace rvx
