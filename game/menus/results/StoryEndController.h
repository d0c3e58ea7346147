/// The scene behind the last week of the story: how it ends, and the way to the event in which it goes on.
#pragma once

#include "game/levels/SceneController.h"
#include "game/progress/rewards/ResultReveal.h"

namespace rvx {

class RVXWeekClear;

class StoryEndController : public SceneController, public IResultReveal {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> btnEncore; ///< there while an event runs
    engine::Ref<RVXWeekClear> week;        ///< what it was worth

    void OnCreated() override;
    void OnStarted() override;
    bool IsTelling() const override { return true; } ///< the picture is for those who stay, too
    void OnBtnHomeClick();
    void OnBtnEncoreClick();

private:
    void Leave(std::string scene);
};

} // namespace rvx
