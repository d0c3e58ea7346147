/*
 * Turns notes and beats into animator triggers for a character on stage. Notes arrive through
 * Sing, SingLongStart, SingLongEnd and MissNote, which pick the pose of a lane, while Tick lets
 * the character dance on suitable beats through Idle. Both ways end in SetTrigger, which remembers
 * the last trigger in curAnim so that the next one can withdraw it. A clip played by name locks
 * out notes and dancing until its length has passed.
 */
#include "game/stage/characters/Character.h"

#include "engine/base/Numbers.h"
#include "engine/base/Random.h"
#include "engine/base/Unicode.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/sound/BPMTick.h"
#include "game/stage/IRunningPlay.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE_ENUM(CharacterRole, Boyfriend, Opponent, Girlfriend)

DESCRIBE(Character)
{
    OPEN_CLASS()
    BASES(ITickable)
    FIELDS(animator, idleClip, singLongClip, idleSpeedScale, danceEveryNumBeats, idleSuffix, animComboName)
    FIELDS(isSwapCharacter, hasShadow, icon, iconDie, iconFull, iconAnimated, iconDieAnimated, iconFullAnimated)
    FIELDS(color, colorChangeWhenMiss, isCustomHealthBarColor, healthBarColor, materialMiss)
    FIELDS(footTranform, focusCameraTranform, offsetShowCam, isBoyfriendPrefab, characterSelectionScale, focusScale)
    FIELDS(tag, tags, singDuration, SoundFontClip, SoundFontTextAsset)
    FIELDS(soundFontSampleRate, isVoiceForced)
    RUNTIME(spriteRenderer, spriteRenderers)
    RUNTIME(curAnim, isPlayingNamedAnimation, isHolding, holdLane, idleBeatDivisor, danceIdle, idleSpeed,
            normalMaterial)
    CALLABLE(SingLongStart, SingLongEnd, MissNote, RandomAction, Idle, SetAlpha, SetSortingOrder)
    OPEN(PlayAnimation, PlayAnimationByName, SetTrigger)
    OVERLOADED(Sing)
}

constexpr int Lanes = 8;
constexpr double BlendTime = 0.12; ///< seconds in which an animator still reports the state that it is leaving

/// A trigger of one lane, like "Sing3".
static std::string LaneName(std::string_view action, int lane) { return std::string(action) + std::to_string(lane); }

// Returns null while no play is running, so callers need a fallback.
static Ref<BPMTick> PlayClock()
{
    IRunningPlay* play = IRunningPlay::Get();
    return play ? play->Beat() : nullptr;
}

void Character::OnCreated()
{
    // Set before the early return, so Tick has a divisor even for a figure without sprites.
    idleBeatDivisor = danceEveryNumBeats;
    LoadSpriteRenderer();
    if (!spriteRenderer)
        return;
    if (color)
        SetColor(color);
    else
        color = std::make_shared<RVXColor>();
    PrepareMaterials();
    for (const Ref<SpriteRenderer>& part : spriteRenderers)
        part->visible &= GameConfig::IS_SHOW_CHARACTER > 0; // parts that were hidden stay so until a clip shows them
    // Both clips must exist, with the suffix as it is now; otherwise the figure uses the plain
    // idle.
    danceIdle = HasAnimation("danceLeft" + idleSuffix) && HasAnimation("danceRight" + idleSuffix);
    PrepareCharacterIcon();
}

// Singing

int Character::MapSwapLane(int lane) const
{
    // Swaps 0 with 3 and 4 with 7, in both groups of four. Applying it twice gives the original
    // lane, and lanes out of range pass unchanged.
    constexpr int mirrored[Lanes] = {3, 1, 2, 0, 7, 5, 6, 4};
    return isSwapCharacter && lane >= 0 && lane < Lanes ? mirrored[lane] : lane;
}

void Character::SetSwapDirection(CharacterRole role)
{
    // Mirrors a figure that plays the side opposite to its prefab. For Girlfriend both conditions
    // are false, so swapping is turned off.
    isSwapCharacter = (role == CharacterRole::Opponent && isBoyfriendPrefab) ||
                      (role == CharacterRole::Boyfriend && !isBoyfriendPrefab);
}

/// Returns false if the figure has no such pose.
bool Character::TriggerLane(std::string_view action, int lane)
{
    // Mirroring happens here, so callers must pass the lane of the note. One that is already
    // mirrored would be swapped back.
    std::string name = LaneName(action, MapSwapLane(lane));
    if (!HasParameter(name))
        return false;
    SetTrigger(name);
    // Starts the blend time in which Idle holds back. It isn't touched if the figure lacks the
    // pose.
    actedAt = Time::Now();
    return true;
}

void Character::Sing(int lane)
{
    if (isPlayingNamedAnimation)
        return;
    isHolding = false;
    // A figure without poses for the upper lanes uses the lower ones: lane 6 becomes 2. The retry
    // has a lane below 4, so it can't recurse again.
    if (!TriggerLane("Sing", lane) && lane > 3)
        return Sing(lane & 3);
    SetMaterial(normalMaterial);
}

void Character::SingLongStart(int lane)
{
    if (isPlayingNamedAnimation)
        return;
    // Also sets holdTimer to 0, which OnFrame relies on.
    ResetHoldTriggers();
    // The lane is stored before mirroring because OnFrame passes it in again. If the retry below
    // runs, it stores the lower lane, and later repeats go straight to that.
    holdLane = lane;
    isHolding = true;
    if (!TriggerLane("SingLongStart", lane) && lane > 3)
        return SingLongStart(lane & 3);
    SetMaterial(normalMaterial);
}

void Character::SingLongEnd(int lane)
{
    if (isPlayingNamedAnimation)
        return;
    // A start trigger that the animator hasn't used yet would otherwise bring the held pose back
    // after the end.
    ResetHoldTriggers();
    isHolding = false;
    if (!TriggerLane("SingLongEnd", lane) && lane > 3)
        SingLongEnd(lane & 3);
}

void Character::MissNote(int lane)
{
    if (isPlayingNamedAnimation)
        return;
    isHolding = false;
    // The result is ignored: a figure without this pose still takes on the miss material.
    TriggerLane("MissNote", lane);
    SetMaterial(materialMiss);
}

// Bypasses TriggerLane, so the lane isn't mirrored and actedAt doesn't change.
void Character::RandomAction() { SetTrigger(LaneName("Sing", SharedRandom().Int(0, 4))); }

float Character::SingTime() const
{
    // 0 means that no limit has been stored yet. Once OnFrame has stored one, it is returned
    // without asking the clock.
    if (cachedSingTime != 0)
        return cachedSingTime;
    Ref<BPMTick> clock = PlayClock();
    // Without a clock a step counts as 0.5 seconds, so a singDuration of 4 gives 4 * 0.33 * 0.5 =
    // 0.66 seconds.
    return singDuration * 0.33f * (clock ? clock->stepCrochet() : 0.5f);
}

/// Repeats the singing pose while a note is held.
void Character::OnFrame()
{
    if (!isHolding)
        return;
    holdTimer += Time::Delta();
    float limit = SingTime();
    if (holdTimer <= limit)
        return;
    // This resets holdTimer, so the pose repeats once per limit and not in each frame after it.
    SingLongStart(holdLane);
    cachedSingTime = limit;
}

// Dancing

void Character::Tick(int bpm)
{
    Ref<BPMTick> clock = PlayClock();
    // A divisor of 1 dances on each tick, and 2 on even beats. Values below 2 are caught before
    // the remainder, so nothing is divided by 0. Without a clock each tick counts.
    if (idleBeatDivisor != 1 && clock && (idleBeatDivisor < 2 || clock->beatIndex % idleBeatDivisor != 0))
        return;
    Idle(bpm);
}

bool Character::IsChangingPose() const { return Time::Now() - actedAt < BlendTime; }

bool Character::IsAtRest() const
{
    constexpr std::string_view states[] = {"idle", "Idle", "idle_stop", "idle_stop 1", "idle_stop 0"};
    return animator && std::ranges::find(states, animator->CurrentState().name) != std::end(states);
}

void Character::Idle(int bpm)
{
    if (isPlayingNamedAnimation || !animator)
        return;
    // A sung or held pose keeps the beat from interrupting until the animator has come to rest by
    // itself. The end of a long note and a miss don't count as singing, so dancing may resume
    // right after the blend time.
    bool sings = curAnim.starts_with("Sing") && !curAnim.starts_with("SingLongEnd");
    if (IsChangingPose() || (sings && !IsAtRest()))
        return;
    const std::string_view state = animator->CurrentState().name;
    const char* dance = "Idle";
    // The sides take turns only from a dance state or "idle_stop". From any other state the plain
    // idle is triggered, and `danced` keeps the side that is due.
    if (danceIdle &&
        (state == "danceLeft" + idleSuffix || state == "danceRight" + idleSuffix || state == "idle_stop")) {
        dance = danced ? "danceLeft" : "danceRight";
        danced = !danced;
    }
    SetTrigger(dance + idleSuffix);
    UpdateIdleSpeed(float(bpm));
    SetMaterial(normalMaterial);
}

void Character::UpdateIdleSpeed(float bpm)
{
    // Idle calls this each time, but the speeds depend on the tempo, so an unchanged one needs no
    // work.
    if (bpm == lastIdleBpm)
        return;
    const float beat = 60 / bpm;
    // At 120 bpm a beat lasts 0.5 seconds, so a clip of 1 second at scale 1 gives 2. With a
    // divisor of 2 the final speed is 2 / 1.85, about 1.08, and the clip takes 0.925 of the 1
    // second available.
    float speed = idleClip ? idleClip->length * idleSpeedScale / beat : idleSpeedScale;
    // Left and right share the interval, so 2 beats become 1 per side. It is computed from
    // danceEveryNumBeats, so that repeated tempo changes don't halve it again, and before the
    // division below, which uses it.
    if (danceIdle)
        idleBeatDivisor = danceEveryNumBeats / 2;
    idleSpeed = speed / (float(idleBeatDivisor) - 0.15f); // the dance ends a little before the next one begins
    if (HasParameter("IdleSpeed"))
        animator->SetNumber("IdleSpeed", idleSpeed);
    else
        DebugLog::LogError("Can not find parameter IdleSpeed in {}", Name());
    // Fits each long pose to one beat: a clip of 1 second at 120 bpm runs at speed 2. Empty slots
    // are skipped.
    for (size_t i = 0; i < std::min<size_t>(singLongClip.size(), Lanes); ++i)
        if (singLongClip[i])
            animator->SetNumber(LaneName("SingLongSpeed", int(i)), singLongClip[i]->length / beat);
    lastIdleBpm = bpm;
}

// The animator

bool Character::HasParameter(std::string_view name) const { return animator && animator->HasParameter(name); }

bool Character::HasAnimation(std::string_view name) const
{
    return animator && animator->controller && animator->controller->FindClip(name);
}

void Character::ChangeAnimator(AssetRef<AnimatorController> controller)
{
    if (animator)
        animator->controller = std::move(controller);
}

void Character::SetTrigger(const std::string& name)
{
    // A trigger that the animator lacks leaves curAnim as it was, so the pending one can still be
    // withdrawn.
    if (isPlayingNamedAnimation || !HasParameter(name))
        return;
    animator->ResetTrigger(curAnim); // if a beat and a note come in the same frame, only the note counts
    animator->SetTrigger(name);
    curAnim = name;
}

void Character::ResetHoldTriggers()
{
    // A trigger stays set until a transition uses it, so a leftover one could start a pose much
    // later.
    for (int lane = 0; lane < Lanes; ++lane)
        for (std::string_view action : {"SingLongStart", "SingLongEnd"})
            if (animator)
                animator->ResetTrigger(LaneName(action, lane));
    holdTimer = 0;
}

void Character::ResetAllTriggers()
{
    // The animator must exist here, as the loop below doesn't check it. PlayAnimationByName does
    // so beforehand.
    ResetHoldTriggers();
    for (const char* name : {"Sing0", "Sing1", "Sing2", "Sing3", "Idle"})
        animator->ResetTrigger(name);
}

void Character::PlayAnimation(AssetRef<AnimationClip> clip)
{
    if (clip)
        PlayAnimationByName(clip->name);
}

void Character::PlayAnimationByName(const std::string& name)
{
    if (!GetObject().IsActiveInTree() || !animator || !animator->controller)
        return;
    AssetRef<AnimationClip> found = animator->controller->FindClip(name);
    // An exact name wins; otherwise the first clip that contains the text is taken, so "hey" can
    // find "hey_long".
    for (const AssetRef<AnimationClip>& clip : animator->controller->Clips())
        if (!found && clip->name.find(name) != std::string::npos)
            found = clip;
    // The state may be named like the request or like the clip. The clip is needed in both cases,
    // since its length ends the lock.
    if (!found || (!animator->Play(name) && !animator->Play(found->name)))
        return;

    isHolding = false;
    isPlayingNamedAnimation = true;
    // Talks to the animator directly, so the lock set above doesn't block it. Notes from before
    // the clip would otherwise fire during it.
    ResetAllTriggers();
    curAnim = name;
    // The timer of an earlier clip would otherwise lift the lock in the middle of this one.
    unlock.Kill();
    unlock = CallLater(this, found->length, [this] { isPlayingNamedAnimation = false; });
}

Routine Character::LoadCharacterResource() { co_await NextFrame(); }

// Names

std::string Character::GetCharacterName(std::string_view text) { return ToLower(Trim(text)); }

int Character::GetCharacterType(std::string_view text)
{
    std::string name = GetCharacterName(text);
    if (name == "gf" || name == "girlfriend")
        return int(CharacterRole::Girlfriend);
    if (name == "dad" || name == "opponent")
        return int(CharacterRole::Opponent);
    // Other texts are read as the number of a role: "2" gives 2, and a text that is no number
    // gives 0.
    return ParseInt(text).value_or(0);
}

} // namespace rvx
