/// The scene behind the last week of the story: how it ends, and the way to the event in which it goes on.
#pragma once

#include "game/levels/SceneController.h"

namespace rvx {

class LevelController;

class StoryEndController : public SceneController {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> btnEncore; ///< there while an event runs

    /// The scene that ends the current week, "End-<week id>". None while another week follows.
    static std::string SceneBehind(const LevelController& levels);

    void OnStarted() override;
    void OnBtnHomeClick();
    void OnBtnEncoreClick();

private:
    void Leave(std::string scene);
};

} // namespace rvx
