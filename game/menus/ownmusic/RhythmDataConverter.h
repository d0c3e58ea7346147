/// Plays the player's own music with the notes of an existing song. Downloads the music, lets the player choose a
/// singer, shows an advertisement, and starts the play.
///
/// No screen leads here. To use this, open the scene OwnMusic and call OnFileSelected with the address of a sound.
#pragma once

#include "engine/audio/RhythmAnalyzer.h"
#include "engine/object/Routine.h"
#include "game/ads/AdReward.h"
#include "game/data/GameMode.h"
#include "game/menus/collections/CharacterSelect.h"

#include <functional>
#include <memory>
#include <string>

namespace rvx {

class RhythmDataConverter : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::RhythmAnalyzer> analyzer;
    engine::AudioClipRef loadedClip;
    std::shared_ptr<const engine::RhythmAnalysis> analysisResult;
    engine::Ref<CharacterSelect> characterSelect;

    void OnFileSelected(std::string path); ///< any address, also "file://..."

private:
    engine::Routine FileSelectedRoutine(std::string path);
    engine::Routine LoadAudio(std::string url, std::function<void(engine::AudioClipRef)> onComplete);
    void OnAudioLoaded(engine::AudioClipRef clip);
    engine::Routine AnalyzeLoadedClip();

    void OnCharacterConfirmed();
    void OnRewardedAdWatched();
    static void OnRewardedAdFailed();
    engine::Routine StartGameRoutine(GameMode mod, bool isTryWeek);

    AdReward ad;
};

} // namespace rvx
