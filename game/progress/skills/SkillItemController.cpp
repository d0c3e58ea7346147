/*
 * Runs one skill through three states: ready, in effect and recharging. OnClick starts the effect,
 * and OnFrame advances a single clock, elapsedTime, through effect and recharge until the skill is
 * ready again. isInUse covers both of the latter states and blocks a second start.
 */
#include "game/progress/skills/SkillItemController.h"

#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/ui/ReturnKey.h"
#include "game/content/characters/IncreaseCoinSkill.h"
#include "game/core/SetShown.h"
#include "game/data/DebugLog.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(SkillItemController)
{
    FIELDS(icon, imgRefill, countDown, extraInfo, keyName)
    RUNTIME(isInUse, elapsedTime)
    CALLABLE(OnClick)
}

void SkillItemController::Show(AssetRef<BaseSkill> shown, bool canActivate, Clicked clicked)
{
    skill = std::move(shown);
    // Stays null if the skill can't be triggered by its type, or if the caller doesn't allow it.
    // OnClick then only reports the click.
    active = canActivate ? std::dynamic_pointer_cast<ISkill>(skill) : nullptr;
    onClickSkill = std::move(clicked);
    icon->sprite = skill->Icon();
    const auto extra = std::dynamic_pointer_cast<ISkillExtraInfo>(skill);
    extraInfo->SetText(extra ? extra->ExtraInfo() : "");
}

void SkillItemController::OnStarted()
{
    countDown->GetObject().SetActive(isInUse && active->EffectionDuration() > 0);
    imgRefill->fillAmount = 0;
}

void SkillItemController::TakeKey()
{
    if (!active || ReturnKey::isTypedElsewhere || !Input::Get().WentDown(Key::Space))
        return;
    // Must come before OnClick's work ends this frame's turn, or one press would trigger several
    // ready skills.
    Input::Get().HideKeyPress(Key::Space); // from the other skills
    OnClick();
}

void SkillItemController::OnFrame()
{
    SetShown(keyName, active && !isInUse && !Input::Get().UsesFingers());
    if (isSongRunning && !isSongRunning())
        return;
    if (!isInUse)
        return TakeKey();
    elapsedTime += Time::Delta();
    // Negative during the effect, positive while recharging. With an effect of 5 s and a recharge
    // of 10 s, 3 s give -2 and the label "2". At 7 s the result is 2, so the cover is 1 - 2/10 =
    // 0.8. Past 15 s the skill is ready.
    const float refilled = elapsedTime - float(active->EffectionDuration());
    countDown->SetText(std::to_string(int(-refilled)));
    if (refilled <= 0)
        return;
    // Called on every frame of the recharge, so an ISkill must accept repeated calls.
    active->EndEffect();
    countDown->GetObject().SetActive(false);
    imgRefill->fillAmount = 1 - std::min(1.0f, refilled / float(active->RefillTimeInSeconds()));
    if (refilled > float(active->RefillTimeInSeconds())) {
        isInUse = false;
        elapsedTime = 0;
    }
}

void SkillItemController::OnClick()
{
    if (active && !isInUse) {
        DebugLog::Log("Trigger {} skill", skill->Name());
        active->Activate();
        imgRefill->fillAmount = 0;
        countDown->GetObject().SetActive(active->EffectionDuration() > 0);
        countDown->SetText(std::to_string(active->EffectionDuration()));
        isInUse = true;
    }
    if (onClickSkill)
        onClickSkill(*skill);
}

} // namespace rvx
