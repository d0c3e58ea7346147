/// What was chosen and where the play stands has a subject each: `ComingPlay`, `ModeChoice`, `SongCatalog`, `Weeks`,
/// `Scores`, `SongRun`, `WeekStage`. The level controller makes them when the program starts, keeps them through all
/// scenes, and answers for them below.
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

    /// With a menu all that was chosen for the play before it ends.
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
