/*
 * Shows one pose of the singer at a time and decides when it gives way to the next. SetTrigger is
 * the centre: it hides the current child object, finds or clones the child of the wanted pose and
 * makes its renderer and player the current ones. Notes and named animations share a single timer,
 * next, which leads back to "Idle", while Tick and Idle let the singer dance on the beat. Until
 * isLoaded is true, SetTrigger ignores all requests.
 */
#include "game/content/characters/CharacterGif.h"

#include "engine/base/Unicode.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "game/data/DebugLog.h"
#include "game/stage/IRunningPlay.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(CharacterGif)
{
    BASES(Character)
    FIELDS(characterData)
    RUNTIME(isLoaded, currentPlayer, currentAnimationObject)
    CALLABLE(RefreshGif)
}

const GifAnimation* CharacterGif::FindPose(std::string_view name) const
{
    if (!characterData)
        return nullptr;
    auto found = std::ranges::find(characterData->animations, name, &GifAnimation::name);
    // The pointer leads into the list of animations, so it must not be kept when characterData
    // changes.
    return found == characterData->animations.end() ? nullptr : &*found;
}

CharacterGif::PartRef CharacterGif::GetOrCreateAnimationRenderer(const std::string& key)
{
    Ref<Object> pose = GetObject().Find(key);
    if (!pose) {
        // A new pose is a copy of the current renderer's object. Its name is the key, by which the
        // next call finds it again instead of making another copy.
        pose = Instantiate(Ref<Object>(&spriteRenderer->GetObject()), &GetObject());
        pose->name = key;
    }
    // A pose that was shown before is still hidden from the last change.
    pose->SetActive(true);
    return pose->Get<SpriteRenderer>();
}

static bool IsPlaceholder(const Ref<Object>& pose)
{
    const Ref<GifPlayer> player = pose ? pose->Get<GifPlayer>() : nullptr;
    // A player that reports a problem marks a placeholder; a pose that doesn't exist yet isn't
    // one.
    return player && !player->Problem().empty();
}

void CharacterGif::SetTrigger(const std::string& name)
{
    if (!isLoaded)
        return;
    if (!HasParameter(name))
        return DebugLog::LogWarning("Character {} does not have animation {}", characterData->id, name);
    if (currentPlayer && curAnim == name && currentAnimationObject && currentAnimationObject->IsActive())
        return;
    // In a play the singer keeps the present pose instead of showing a placeholder. "Idle" is
    // excepted, so there is a pose to return to.
    if (IRunningPlay::Get() && name != "Idle" && IsPlaceholder(GetObject().Find(GetPlayerKey(name))))
        return; // the placeholder is only for the author of the singer
    curAnim = name;
    const Color tint = spriteRenderer->color; // the next pose keeps the color that the stage gives to the singer
    (currentAnimationObject ? currentAnimationObject : Ref<Object>(&spriteRenderer->GetObject()))->SetActive(false);
    // The old pose must be hidden and its color read before this line, because spriteRenderer
    // refers to the new pose from here on.
    spriteRenderer = GetOrCreateAnimationRenderer(GetPlayerKey(name));
    spriteRenderer->color = tint;
    currentPlayer = spriteRenderer->Get<GifPlayer>();
    currentAnimationObject = &spriteRenderer->GetObject();
}

// Singing. GIF files don't tell when a pose is over, so a timer ends it

void CharacterGif::ReturnToIdleLater()
{
    // Without this, the timer of an earlier note would cut off the pose of the next one.
    next.Kill();
    next = CallLater(this, SingTime(), [this] { SetTrigger("Idle"); }).Unscaled();
}

void CharacterGif::Sing(int lane)
{
    Character::Sing(lane);
    ReturnToIdleLater();
}

void CharacterGif::SingLongStart(int lane)
{
    // A timer left from an earlier note would end the pose while the long note is still held.
    // SingLongEnd starts a new one.
    next.Kill();
    Character::SingLongStart(lane);
}

void CharacterGif::SingLongEnd(int lane)
{
    Character::SingLongEnd(lane);
    ReturnToIdleLater();
}

void CharacterGif::MissNote(int lane)
{
    Character::MissNote(lane);
    const std::string direction = std::to_string(MapSwapLane(lane));
    // Singers without a pose for misses show the singing pose of the same direction: "Sing2" in
    // place of "MissNote2".
    if (!HasParameter("MissNote" + direction))
        SetTrigger("Sing" + direction);
    ReturnToIdleLater();
}

void CharacterGif::PlayAnimationByName(const std::string& name, float seconds)
{
    Character::PlayAnimationByName(name);
    // The time given here replaces a return to idle that is still pending from a note.
    next.Kill();
    next = CallLater(this, seconds, [this] {
               SetTrigger("Idle");
               // Idle changes to no dance pose as long as this is true.
               isPlayingNamedAnimation = false;
           }).Unscaled();
}

// Dancing

void CharacterGif::Tick(int bpm)
{
    // In a play each call is passed on. Elsewhere the beats are counted here: with
    // danceEveryNumBeats = 2, beats 0, 2 and 4 pass. The minimum of 1 prevents a division by zero.
    if (IRunningPlay::Get() || beatsAlone++ % std::max(danceEveryNumBeats, 1) == 0)
        Character::Tick(bpm);
}

void CharacterGif::Idle(int bpm)
{
    const std::string pose = ToLower(curAnim);
    // A beat must not interrupt a pose for singing or a named one. Lower case lets "Idle" and
    // "danceLeft" pass alike.
    if (pose != "idle" && !pose.starts_with("dance"))
        return;
    Character::Idle(bpm);
    if (danceIdle && !isPlayingNamedAnimation) {
        // The two dance poses alternate, beginning with the right one if danced is false.
        SetTrigger((danced ? "danceLeft" : "danceRight") + idleSuffix);
        danced = !danced;
    }
    if (curAnim == "Idle" && currentPlayer)
        currentPlayer->Restart(); // so that each repetition begins on a beat
}

void CharacterGif::UpdateIdleSpeed(float bpm)
{
    if (bpm == lastIdleBpm || !isLoaded)
        return;
    lastIdleBpm = bpm;
    const std::string key = GetPlayerKey("Idle");
    const Ref<Object> pose = GetObject().Find(key);
    const Ref<GifPlayer> player = pose ? pose->Get<GifPlayer>() : nullptr;
    const float length = player ? player->Length() : 0, beat = 60 / bpm;
    if (length <= 0)
        return;
    // At 120 bpm a beat takes 0.5 seconds. A GIF of 2 seconds that should fill 2 beats gets the
    // speed 2 / 0.5 / 2 = 2, so it repeats after 1 second.
    player->speed = length / beat / float(danceEveryNumBeats);
    DebugLog::Log("Set speed for {} to {} time : {} bpm : {} timePerBeat : {}", key, player->speed, length, bpm, beat);
}

// Appearance

void CharacterGif::SetColor(const Color& newColor)
{
    // Only the visible pose is colored; SetTrigger hands the color on to the next one.
    if (spriteRenderer)
        spriteRenderer->color = newColor;
}

void CharacterGif::SetSortingOrder(int order)
{
    // Hidden poses need the order as well, because SetTrigger doesn't set it when it shows them
    // again.
    for (size_t i = 0; i < GetObject().ChildCount(); ++i)
        if (const PartRef part = GetObject().Child(i)->Get<SpriteRenderer>())
            part->sortingOrder = order;
}

} // namespace rvx
