/*
 * Switches a plate between its states by showing or hiding the lid and the dish, and passes clicks
 * on to onClick.
 */
#include "game/modes/food/Disk.h"

#include "engine/object/Describe.h"
#include "game/sound/AudioManager2.h"

namespace rvx {

using namespace engine;

DESCRIBE(Disk)
{
    FIELDS(diskUp, sprFood)
    RUNTIME(song, food)
    CALLABLE(OnClick)
}

void Disk::OnCreated() { foodRestPosition = sprFood->GetTransform().LocalPosition(); }

void Disk::OpenAnim()
{
    diskUp->SetActive(false);
    AudioManager2::Instance().PlaySFX("confirmMenu");
}

void Disk::ShowFood()
{
    // Without food, the sprite keeps its former picture but is shown anyway, so hasFood() still
    // becomes true.
    if (food)
        sprFood->SetSprite(food->foodImage);
    sprFood->GetObject().SetActive(true);
    foodRestPosition = sprFood->GetTransform().LocalPosition();
}

void Disk::Close()
{
    diskUp->SetActive(true);
    sprFood->GetObject().SetActive(false);
    // Puts the dish back in case it was moved while it was shown.
    sprFood->GetTransform().SetLocalPosition(foodRestPosition);
}

void Disk::OnClick()
{
    if (onClick)
        onClick(this);
}

} // namespace rvx
