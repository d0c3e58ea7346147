/*
 * Fills one place in a battle with a singer, and plays the singer's music layer, attack effect and
 * damage text. SetCharacter first removes the former singer, then moves the new one here or copies
 * it, and lets Enter place it and slide it in. The flag dontDestroy records which of the two
 * happened, and DestroyCharacter relies on it.
 */
#include "game/modes/battle/BattleCharacterSlot.h"

#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"

namespace rvx {

using namespace engine;

DESCRIBE(BattleCharacterSlot)
{
    FIELDS(offsetLayer, offsetPosition, onAttackEvent, onDieEvent, healthSlider, damageReceivedText, attackEffect)
    RUNTIME(slotIndex, character, isMyPlayer)
    CALLABLE(OnClickSlot)
}

bool BattleCharacterSlot::StandsElsewhere(SingerRef singer) const
{
    // The singer must have a parent. SetCharacter tests that first.
    const Ref<BattleCharacterSlot> holder = singer->GetObject().Parent()->Get<BattleCharacterSlot>();
    return holder && &*holder != this && holder->character == singer;
}

void BattleCharacterSlot::SetCharacter(SingerRef source)
{
    if (!source)
        return;
    // A singer without a parent is copied, and so is one that another slot holds, so that the
    // other slot keeps its own. Any other singer is moved here itself. This has to be decided
    // before SetParent changes the parent.
    const bool isOfScene = source->GetObject().Parent() && !StandsElsewhere(source);
    DestroyCharacter();
    character = isOfScene ? source : Instantiate(source, &GetObject());
    character->dontDestroy = isOfScene;
    Object& singer = character->GetObject();
    singer.name = source->GetObject().name;
    singer.SetParent(&GetObject());
    singer.SetActive(true);
    // Random values are given only to a singer without stats, so existing ones survive a change of
    // slot.
    if (!character->musicBattleCharacter) {
        character->musicBattleCharacter = singer.GetOrAdd<MusicBattleCharacter>();
        character->musicBattleCharacter->RandomParam();
    }
    MusicBattleCharacter& stats = *character->musicBattleCharacter;
    stats.hp = stats.maxHp; // a singer that was defeated before starts with full health
    Enter();
}

void BattleCharacterSlot::Enter()
{
    constexpr float Way = 3, Time = 0.5f;
    Transform& place = character->GetTransform();
    // A singer whose isRight equals isMyPlayer keeps its direction; otherwise the scale of -1
    // mirrors it.
    place.SetLocalScale({character->isRight == isMyPlayer ? 1.0f : -1.0f, 1, 1});
    // The offset grows with the slot: at a world scale of 2, an offset of 1 becomes 2 units.
    character->SetPosition(GetTransform().Position() + offsetPosition * GetTransform().WorldScale().y);
    character->Init();
    character->SetSortingOrder(character->GetSortingOrder() + offsetLayer);
    if (healthSlider) {
        // A change of the bar that is still running would overwrite the full value set below.
        KillTweens(healthSlider);
        healthSlider->GetObject().SetActive(true);
        healthSlider->SetValue(1);
    }
    // The target is read after the singer has been placed. The singer then starts 3 units to the
    // left of it for the player, or to the right for the opponent.
    const Vec3 rest = place.LocalPosition();
    place.SetLocalPosition(rest + Vec3{isMyPlayer ? -Way : Way, 0, 0});
    Move(character, rest, Time).Ease(Ease::OutBack);
}

void BattleCharacterSlot::DestroyCharacter()
{
    if (!character)
        return;
    // The singer may still be sliding in when it is removed.
    KillTweens(character);
    if (character->dontDestroy) {
        // Takes back what Enter added, because this singer can be used again. Without it, the
        // offset would add up with each entry.
        character->SetSortingOrder(character->GetSortingOrder() - offsetLayer);
        character->GetObject().SetActive(false);
    } else {
        Destroy(&character->GetObject());
    }
    character = nullptr;
    if (healthSlider)
        healthSlider->GetObject().SetActive(false);
    if (audioSource)
        audioSource->Stop();
}

/// Plays the singer's layer for this loop. If the layer has another length than the loop, its sound and the singer's
/// movements are played faster or slower.
void BattleCharacterSlot::PlayMusic(int loopIndex, float timeLoop)
{
    if (!character || !character->musicLoop || !audioSource || character->musicLoop->musicLoops.empty())
        return;
    const MusicLoopData& music = *character->musicLoop;
    // A layer of 8 seconds in a loop of 4 gives 2, so it plays twice as fast and ends with the
    // loop. timeLoop must not be 0. A layer without a length plays at normal speed.
    const float pitch = music.timeLoop > 0 ? music.timeLoop / timeLoop : 1;
    // The index wraps around: with three clips, loop 4 plays clip 1.
    audioSource->SetClip(music.musicLoops[size_t(loopIndex) % music.musicLoops.size()]);
    audioSource->SetPitch(pitch);
    audioSource->Play();
    character->SetAnimationSpeed(pitch);
}

void BattleCharacterSlot::PlayAttackEffect(Vec3 target)
{
    if (!character || !character->effectAttack)
        return;
    // The effect isn't attached to the slot, so it stays at the target until it is removed after
    // one second.
    Ref<Object> effect = Instantiate(character->effectAttack);
    effect->transform.SetPosition(target);
    effect->transform.SetRotation({});
    effect->transform.SetLocalScale({2, 2, 2});
    Destroy(effect, 1);
}

void BattleCharacterSlot::PlayDamageReceived(int damage)
{
    if (!damageReceivedText)
        return;
    constexpr float Height = 2, Time = 0.3f;
    damageReceivedText->SetText("-" + std::to_string(damage));
    // A second hit may come within the 0.3 seconds. The earlier movement has to stop before the
    // text returns to its starting point.
    KillTweens(damageReceivedText);
    damageReceivedText->GetTransform().SetLocalPosition({});
    damageReceivedText->GetObject().SetActive(true);
    MoveY(damageReceivedText, Height, Time).OnComplete([this] { HideDamageText(); });
}

void BattleCharacterSlot::HideDamageText() { damageReceivedText->GetObject().SetActive(false); }

} // namespace rvx
