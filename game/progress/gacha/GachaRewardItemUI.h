/// One field of the ring of prizes.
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
    engine::Ref<engine::Image> selected; ///< the running light; only its alpha changes
    engine::Ref<engine::Image> backgroundImg;

    void SetInfo(std::string id, engine::SpriteRef picture, int num);
    void SetBackground(engine::SpriteRef picture, engine::Color color); ///< null keeps the current picture
    void SetLight(float alpha) { selected->color.a = alpha; }
};

} // namespace rvx
