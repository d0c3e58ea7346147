/// Creates the components that hold what was chosen and where the play stands: `ComingPlay`, `ModeChoice`,
/// `SongCatalog`, `Weeks`, `Scores`, `SongRun`, `WeekStage`. Keeps them when the scene changes, and answers for them to
/// lower folders through `ILevelState`.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/object/Component.h"
#include "game/data/LevelState.h"

#include <string>
#include <string_view>

namespace rvx {

class LevelController : public engine::Component, public ILevelState {
public:
    using View = std::string_view;

    void Describe(engine::Describer&);
    void OnCreated() override;
    void OnSceneLoaded(View scene) override;

    static inline engine::Ref<LevelController> ins;

    /// Resets the choices that were made for the last play. Called whenever a screen opens; does nothing while a play
    /// or its result is open.
    void EndPlay();

    View EventId() const override;
    bool IsEventRunning(View id) const override;
    Difficulty GetDifficulty() const override;
    GameMode GetGameMode() const override;
    bool IsPCMode() const override;
    bool IsIgnnoreSubCharacterInMap() const override;
    bool IsSwapCharacter() const override;
    engine::DateTime NewSongCreatedDate() const override;
    std::string SongId() const override;
    std::string PlayScene() const override;
    void SetCurrentScore(int score) override;
    int StartTimeCustom() const override;
    int EndTimeCustom() const override;
    engine::AudioClipRef CustomAudioClip() const override;

private:
    void AddSubjects();
    void SetUp();
    void OnRemoteConfigLoaded();
};

} // namespace rvx
