/// Lets the player choose the difficulty. The choice holds for all later plays, so all selectors show the same one.
/// Only selectors for a single song, and for a week that was left half way, can show another difficulty.
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Event.h"
#include "game/data/GameMode.h"

#include <vector>

namespace rvx {

class SelectMode : public engine::Component {
public:
    void Describe(engine::Describer&);

    Difficulty currentDifficultMode = Difficulty::easy;
    /// one for each difficulty, of which the chosen one is shown
    std::vector<engine::Ref<engine::Object>> listDifficultMode;
    engine::Event<> onValueChanged; ///< also raised when the selector appears
    bool canShowAds = true;         ///< after a choice, if one is due
    /// the choice only holds for the next play of this song
    bool isOfSong = false;
    /// the selector belongs to the current week of the story
    bool isOfWeek = false;

    void NextMode() { Step(1); }
    void PreviousMode() { Step(-1); }
    void OnClickCurrentMode() { NextMode(); }
    /// Call this after a change of `currentDifficultMode`.
    void UpdateTextDifficultMode();
    void ShowChosen(); ///< shows the difficulty that was chosen elsewhere

    void OnEnabled() override { ShowChosen(); }

private:
    void Step(int by);
};

} // namespace rvx
