/// The button that opens the board of a game mode. Hidden if no server for these boards is configured.
#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"
#include "game/data/GameMode.h"

namespace rvx {

class LeaderboardButtonController : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Color leaderboardBackgroundColor;
    GameMode gameMode = GameMode::StoryMode;

    void OnClicked();

    void OnStarted() override;
};

} // namespace rvx
