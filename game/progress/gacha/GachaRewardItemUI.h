/// One field of the ring from which prizes are drawn.
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

#include <string>

namespace rvx {

class GachaRewardItemUI : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::string rewardId;
    engine::Ref<engine::Image> icon;
    engine::Ref<engine::Label> numText;
    engine::Ref<engine::Image> selected; ///< the light that runs round: only its alpha changes
    engine::Ref<engine::Image> backgroundImg;

    void SetInfo(std::string id, engine::SpriteRef picture, int num);
    void SetBackground(engine::SpriteRef picture, engine::Color color); ///< without a picture it keeps its own
    void SetLight(float alpha) { selected->color.a = alpha; }
};

} // namespace rvx
