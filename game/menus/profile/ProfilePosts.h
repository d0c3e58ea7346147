/// Sends the player's points, best song and favourite song to the server: once per run of the program, and only if they
/// have changed. Before that, copies points from the time before these statistics existed into them.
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
    bool isUpdatePlayerInfoToCloud = false; ///< sending has begun in this run of the program
};

} // namespace rvx
