/// Tells the server what the player is best at, once a run, when that has changed. Before that, points from before
/// there were statistics are taken over into them.
#pragma once

#include "engine/object/Component.h"
#include "game/menus/home/HomeServices.h"

namespace rvx {

class ProfilePosts : public engine::Component, public IPlayerPresence {
public:
    void Describe(engine::Describer&);

    void Update() override;
    void OnCreated() override { IPlayerPresence::current = this; }

private:
    bool isUpdatePlayerInfoToCloud = false; ///< it has begun in this run
};

} // namespace rvx
