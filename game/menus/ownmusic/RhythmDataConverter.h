/// Music of one's own over the chart of a song that exists: it is fetched, the player chooses who sings, an
/// advertisement pays for it, and the play begins. The notes stay those of the song.
///
/// No screen leads here: whoever has the address of a sound opens the scene OwnMusic and calls OnFileSelected.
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
