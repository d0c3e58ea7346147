/// Switches a singer's own voice on and off.
#pragma once

#include "game/content/characters/CharacterResource.h"

namespace rvx {

class CharacterVoiceButton : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::AssetRef<CharacterResource> characterResource;
    engine::Ref<engine::Object> gEnable, gDisable; ///< shown while the voice is on, or off

    void Enable(engine::AssetRef<CharacterResource> resource);
    void OnTogged();

private:
    void ShowState();
};

} // namespace rvx
