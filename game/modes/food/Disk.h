/// A plate in the kitchen: covered, open with a singer on it, or served with a dish. The visibility of the lid and the
/// dish tells which.
#pragma once

#include "engine/view/SpriteRenderer.h"
#include "game/chart/Song.h"
#include "game/stage/Food.h"

#include <functional>

namespace rvx {

class Disk : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> diskUp;          ///< the lid
    engine::Ref<engine::SpriteRenderer> sprFood; ///< the dish
    SongRef song;                                ///< a copy for this plate
    std::shared_ptr<Food> food;                  ///< a copy, because its health depends on the song
    std::function<void(engine::Ref<Disk>)> onClick;
    engine::Vec3 foodRestPosition;

    bool hasFood() const { return sprFood->GetObject().IsActive(); }
    bool isOpen() const { return !diskUp->IsActive(); }
    bool canOpen() const { return !hasFood() && !isOpen(); }

    void OnCreated() override;
    void OpenAnim();
    void ShowFood();
    void Close();
    void OnClick();
};

} // namespace rvx
