/*
 * Toggles the voice setting of the singer last passed to Enable, and shows whichever of two
 * objects matches the setting.
 */
#include "game/menus/collections/CharacterVoiceButton.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(CharacterVoiceButton)
{
    FIELDS(gEnable, gDisable)
    CALLABLE(OnTogged)
}

void CharacterVoiceButton::Enable(engine::AssetRef<CharacterResource> resource)
{
    characterResource = std::move(resource);
    ShowState();
}

void CharacterVoiceButton::OnTogged()
{
    // Before Enable is called, there is no singer to act on.
    if (!characterResource)
        return;
    characterResource->SetVoiceEnabled(!characterResource->IsVoiceEnabled());
    ShowState();
}

void CharacterVoiceButton::ShowState()
{
    const bool isOn = characterResource->IsVoiceEnabled();
    gEnable->SetActive(isOn);
    gDisable->SetActive(!isOn);
}

} // namespace rvx
