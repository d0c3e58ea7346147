/// The scene after the last week of the story. Shows how the story ends, and leads to the event that continues it.
#pragma once

#include "game/levels/SceneController.h"
#include "game/progress/rewards/ResultReveal.h"

namespace rvx {

class RVXWeekClear;

class StoryEndController : public SceneController, public IResultReveal {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> btnEncore; ///< shown while an event is running
    engine::Ref<RVXWeekClear> week;        ///< the scores and coins of the last week

    void OnCreated() override;
    void OnStarted() override;
    bool IsStillShowing() const override { return true; } ///< always true, so that no reward covers the picture
    void OnBtnHomeClick();
    void OnBtnEncoreClick();

private:
    void Leave(std::string scene);
};

} // namespace rvx
