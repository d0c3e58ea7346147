/*
 * Puts a singer together from separate parts and plays its music with the animation in step.
 * AddCharacterPart hangs visible parts on their anchors and passes music to TakeMusic. If it is to
 * play now, StartMusic begins the first cycle, and OnFrame starts the next one whenever
 * DEFAULT_TIME_LOOP has passed. The table of places ties each visible kind to its anchor and its
 * current part, so adding, taking off and resetting work on the same fields.
 */
#include "game/modes/maker/CharacterMakerController.h"

#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "engine/scene/Resources.h"
#include "game/core/ChildFinder.h"
#include "game/data/DebugLog.h"
#include "game/modes/maker/CharacterMakerGameController.h"

namespace rvx {

using namespace engine;

DESCRIBE(CharacterMakerController)
{
    BASES(LoopCharacter)
    FIELDS(DEFAULT_TIME_LOOP, headTransform, bodyTransform, accessoryTransform, eyesTransform, mouthTransform)
    FIELDS(staticTransform, audioSource)
    RUNTIME(headObject, bodyObject, accessoryObject, eyesObject, mouthObject, cycleElapsed, isMusicPlaying, cycleIndex)
}

/// The parent and the part of each kind. Animations find the parts by these names.
struct PartPlace {
    const char* name;
    CharacterMakerController::ObjectRef CharacterMakerController::* anchor;
    CharacterMakerController::ObjectRef CharacterMakerController::* part;
};
using Maker = CharacterMakerController;
// The order must match the values of CharacterPartType, because the type serves as the index.
// Music has no row.
static constexpr PartPlace places[] = {
    {"head", &Maker::headTransform, &Maker::headObject},
    {"eyes", &Maker::eyesTransform, &Maker::eyesObject},
    {"mouth", &Maker::mouthTransform, &Maker::mouthObject},
    {"body", &Maker::bodyTransform, &Maker::bodyObject},
    {"accessory", &Maker::accessoryTransform, &Maker::accessoryObject},
};

void CharacterMakerController::AddCharacterPart(const CharacterPartData& part, bool playNow)
{
    // Music must leave before the table is used, as it has no place there.
    if (part.type == CharacterPartType::Music)
        return TakeMusic(part, playNow);
    // A template stored in the part goes first. Otherwise the id names it: "hat" would load
    // "CharacterParts/hat".
    const Ref<Object> source = part.partTemplate ? part.partTemplate : Resources::Template("CharacterParts/" + part.id);
    // Checked before the old part is destroyed, so a missing template leaves the character as it
    // was.
    if (!source)
        return DebugLog::LogError("Part {} has no template", part.id);

    const PartPlace& place = places[size_t(part.type)];
    ObjectRef& held = this->*place.part;
    if (held)
        Destroy(held);
    // A static part hangs on staticTransform instead of the anchor of its kind. Below, its local
    // values are reset, so it sits exactly on its parent whatever the template contained.
    held = Instantiate(source, part.isStaticPosition ? staticTransform : this->*place.anchor);
    held->name = place.name;
    held->transform.SetLocalPosition({});
    held->transform.SetLocalScale({1, 1, 1});
    held->transform.SetLocalRotation({});
    ChildFinder::SetLayerRecursively(held, GetObject().layer);
    RestPose();
}

void CharacterMakerController::TakeOff(CharacterPartType type)
{
    // Empties the field before the part is destroyed, so no reference to it stays behind. The type
    // must not be Music, which has no row in the table.
    if (ObjectRef part = std::exchange(this->*places[size_t(type)].part, {}))
        Destroy(part);
}

void CharacterMakerController::RestPose()
{
    if (!animator)
        return;
    // The animator has to find the parts again after one was exchanged. The update by 0 shows the
    // pose at once without moving time on.
    animator->Rebind();
    animator->Update(0);
}

/// Adds the parts of a stored light. Leaves out parts that are no longer offered.
void CharacterMakerController::AddParts(const CharacterMakerData& made, bool playNow)
{
    using enum CharacterPartType;
    const Ref<CharacterMakerGameController> maker = CharacterMakerGameController::instance;
    // Music comes last, so that the animation starts when the parts it moves are in place and no
    // later RestPose resets it.
    for (CharacterPartType type : {Head, Body, Accessory, Eyes, Mouth, Music})
        if (auto part = maker->FindPart(type, made))
            AddCharacterPart(*part, playNow);
}

void CharacterMakerController::MakeCharacter(const CharacterMakerData& made)
{
    AddParts(made, false);
    LoadSpriteRenderer();
}

void CharacterMakerController::MakeCharacterForPreview(const CharacterMakerData& made)
{
    // Stops the old loop first, so the preview stays silent if the new character has no music.
    ResetMusic();
    AddParts(made, true);
}

// Music

void CharacterMakerController::TakeMusic(const CharacterPartData& part, bool playNow)
{
    musicLoop = part.musicLoopData;
    animationDatas = part.animationDatas;
    animationDatas2 = part.animationDatas2;
    if (playNow)
        StartMusic();
}

void CharacterMakerController::StartMusic()
{
    cycleElapsed = 0;
    cycleIndex = 0;
    isMusicPlaying = musicLoop != nullptr;
    if (!musicLoop)
        return;
    // A length of 0 stands for the default. The value is written into the music data itself, so
    // others that share it see it too.
    if (musicLoop->timeLoop == 0)
        musicLoop->timeLoop = DEFAULT_TIME_LOOP;
    PlayMusic(cycleIndex);
}

void CharacterMakerController::PlayMusic(int index)
{
    // A timeLoop of half the default gives 0.5, and sound and animation both run at half speed. A
    // negative length gives 1.
    const float speed = musicLoop->timeLoop > 0 ? musicLoop->timeLoop / DEFAULT_TIME_LOOP : 1;
    const auto& clips = musicLoop->musicLoops;
    // The clips take turns: with three of them, the cycles 0, 1, 2 and 3 play clips 0, 1, 2 and 0.
    // The test for an empty list also prevents a division by zero.
    audioSource->SetClip(clips.empty() ? nullptr : clips[size_t(index) % clips.size()]);
    audioSource->SetPitch(speed);
    audioSource->Play();
    if (animator)
        animator->speed = speed;
    PlayAnimationLoop(index);
}

void CharacterMakerController::OnFrame()
{
    if (!isMusicPlaying)
        return;
    cycleElapsed += Time::Delta();
    if (cycleElapsed < DEFAULT_TIME_LOOP)
        return;
    cycleElapsed = 0;
    // Raised before the call, because StartMusic has already played cycle 0.
    PlayMusic(++cycleIndex);
}

void CharacterMakerController::ResetMusic()
{
    audioSource->Stop();
    audioSource->SetPitch(1);
    if (animator)
        animator->speed = 1;
    cycleElapsed = 0;
    cycleIndex = 0;
    isMusicPlaying = false;
}

void CharacterMakerController::ResetCharacter()
{
    // Stops the playing but keeps musicLoop, so the music data stays with the character.
    ResetMusic();
    for (const PartPlace& place : places)
        if (ObjectRef part = std::exchange(this->*place.part, {}))
            Destroy(part);
}

void CharacterMakerController::SetMute(bool mute)
{
    for (const Ref<SpriteRenderer>& part : spriteRenderers)
        if (part)
            part->color = {1, 1, 1, mute ? 0.5f : 1};
}

} // namespace rvx
