/// Touches lanes at planned times of a song, so that the touches are the same at every frame rate.
#pragma once

#include "engine/input/Input.h"
#include "engine/object/Time.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "game/play/GameController.h"

#include <algorithm>
#include <vector>

namespace test {

class Fingers {
public:
    explicit Fingers(rvx::GameController& play)
        : play(play), songStart(engine::Time::RealNow() - play.GetSongPosition())
    {}

    void Press(int lane, float time, float length, float height = -3)
    {
        plan.push_back({time, lane & 3, height, engine::TouchPhase::Began});
        plan.push_back({time + length, lane & 3, height, engine::TouchPhase::Ended});
    }
    /// Sends the planned touches up to this time, and updates the input. Called before each frame.
    void MoveUntil(double time)
    {
        if (next == 0)
            std::stable_sort(plan.begin(), plan.end(), [](const Step& a, const Step& b) { return a.time < b.time; });
        for (; next < plan.size() && songStart + plan[next].time <= time; ++next) {
            const engine::Vec3 place{play.defaulBoxPos[size_t(plan[next].lane)]->transform.Position().x,
                                     plan[next].height};
            engine::Input::Get().InjectTouch(100 + plan[next].lane + (plan[next].height > 0 ? 4 : 0), plan[next].phase,
                                             play.mainCamera->WorldToScreen(place).XY(), songStart + plan[next].time);
        }
        engine::Input::Get().Update(engine::Screen::Height(), 1);
    }

private:
    struct Step {
        float time;
        int lane;
        float height;
        engine::TouchPhase phase;
    };

    rvx::GameController& play;
    double songStart;
    std::vector<Step> plan;
    size_t next = 0;
};

} // namespace test
