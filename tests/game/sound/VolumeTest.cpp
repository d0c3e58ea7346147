/*
 * Checks that volume 0 silences each scene of the game, whatever plays in it. A handler on the
 * mixer keeps the largest sample while each scene runs for 240 frames.
 */
#include "engine/audio/AudioSource.h"
#include "engine/base/Files.h"
#include "game/data/SettingController.h"
#include "tests/game/play/SongPlay.h"

#include <algorithm>

using namespace engine;
using namespace rvx;
using namespace ::test;

/// Listens to the output of the mixer, so that no sound is missed.
TEST_F(SongPlay, AtVolume0EverySceneIsSilent)
{
    float loudest = 0;
    SceneSound::Get().mixer.onBlock = [&loudest](const float* stereo, int frames) {
        // The block holds left and right samples in turn, so it has twice as many values as
        // frames.
        for (int i = 0; i < frames * 2; ++i)
            loudest = std::max(loudest, std::abs(stereo[i]));
    };
    SettingController::VolumeLevel = 0;
    SettingController::ApplySetting();
    Frames(2);
    int sounding = 0;
    for (const std::string& file : ListFiles(ContentFolder() + "/scenes", ".scene")) {
        const std::string scene = file.substr(0, file.find('.'));
        loudest = 0;
        LoadScene(scene);
        bool hasSound = false;
        for (int frame = 0; frame < 240; ++frame) {
            Frames();
            hasSound |= std::ranges::any_of(FindAll<AudioSource>(), [](auto& source) { return source->IsPlaying(); });
        }
        sounding += hasSound;
        EXPECT_EQ(loudest, 0) << scene;
    }
    // The handler refers to a local variable and must be removed before the test returns.
    SceneSound::Get().mixer.onBlock = {};
    // Silence proves nothing if nothing plays, so more than ten scenes must have had a playing
    // source.
    EXPECT_GT(sounding, 10);
    SettingController::VolumeLevel = 10;
    SettingController::ApplySetting();
}
