/// Steps through the difficulties. The choice is for all that comes, so every selector shows the same one, except those
/// of single songs, and of a week that was left half way with another one.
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
    std::vector<engine::Ref<engine::Object>> listDifficultMode; ///< what shows each of them
    engine::Event<> onValueChanged;                             ///< also when the selector appears
    bool canShowAds = true;                                     ///< between two steps, when one is due
    bool isOfSong = false;                                      ///< the choice is for the next play of this song
    bool isOfWeek = false;                                      ///< of the story: the one on the screen

    void NextMode() { Step(1); }
    void PreviousMode() { Step(-1); }
    void OnClickCurrentMode() { NextMode(); }
    /// After a change of `currentDifficultMode`.
    void UpdateTextDifficultMode();
    void ShowChosen(); ///< after a change elsewhere

    void OnEnabled() override { ShowChosen(); }

private:
    void Step(int by);
};

} // namespace rvx
