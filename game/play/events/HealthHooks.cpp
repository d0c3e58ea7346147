// Functions of AnimationTool for health and score.
#include "game/data/GameConfig.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/play/ending/PreGameOverController.h"
#include "game/play/events/AnimationTool.h"
#include "game/play/events/HookTools.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/judging/PlayerHealth2.h"
#include "game/stage/MapData.h"

namespace rvx {

using namespace engine;

// Passed to DecreaseHP where no lower limit is asked for. StageFloor also returns it if there is
// no stage to ask.
constexpr int NoFloor = -1;

/// Returns null in modes in which clips can't change the health.
static Ref<GameController> PlayWithHealth()
{
    // Being null both without a play and in such a mode, the result lets callers cover both cases
    // with one test.
    return ModeChoice::ins && ModeChoice::ins->IsIgnoreHealthChangeFromTool() ? Ref<GameController>() : PresentPlay();
}

// True if the player sings as the opponent. The boyfriend's gain is then the player's loss, so the
// sign has to be turned.
static bool IsSwapped() { return ComingPlay::ins && ComingPlay::ins->isSwapCharacter; }

static int StageFloor()
{
    const Ref<GameController> play = PresentPlay();
    return play && play->mapData ? play->mapData->minHPRemainWhenEnemyDamage : NoFloor;
}

/// Clears the reason for the last loss of health, because the stage has caused it and not a mistake of the player.
static void ForgetFault()
{
    if (const Ref<PreGameOverController> failure = PreGameOverController::Instance())
        failure->gameOverReason = GameOverReason::NONE;
}

static void ChangeBoyfriend(float change, int floor)
{
    const Ref<GameController> play = PlayWithHealth();
    if (!play)
        return;
    // DecreaseHP expects a loss as a positive number, and only losses are scaled. With a ratio of
    // 0.5, a change of -10 takes 5 from the player and a change of 10 gives the full 10. With
    // swapped sides, a change of -10 becomes a gain of 10.
    const float gain = IsSwapped() ? -change : change;
    play->DecreaseHP(gain < 0 ? -gain * play->bfDamageReceivedRatio : -gain, floor);
    // Must follow DecreaseHP, or a reason recorded during that call would remain.
    ForgetFault();
}

void AnimationTool::ChangeBfHealth(float change) { ChangeBoyfriend(change, NoFloor); }
void AnimationTool::ChangeBfHealthHasMinHp(float change) { ChangeBoyfriend(change, StageFloor()); }

static void ChangeBoyfriendByShare(float ratio, int floor)
{
    const Ref<GameController> play = PlayWithHealth();
    if (!play)
        return;
    // The ratio is a share of the health at this moment. At a health of 50, a ratio of -0.2 takes
    // 10 away, or gives 10 if the sides are swapped. Unlike ChangeBoyfriend, this doesn't apply
    // bfDamageReceivedRatio.
    const float amount = play->healthBar->currentHealth * ratio;
    play->DecreaseHP(IsSwapped() ? amount : -amount, floor);
    ForgetFault();
}

void AnimationTool::ChangeBfHealthPercent(float ratio) { ChangeBoyfriendByShare(ratio, NoFloor); }
void AnimationTool::ChangeBfHealthPercentHasMinHp(float ratio) { ChangeBoyfriendByShare(ratio, StageFloor()); }

// Means the player on whichever side, so swapped characters don't turn the sign. The reason for
// the last loss isn't cleared either.
void AnimationTool::ChangeMainPlayerHealth(float change)
{
    if (const Ref<GameController> play = PlayWithHealth())
        play->DecreaseHP(change < 0 ? -change * play->bfDamageReceivedRatio : -change, NoFloor);
}

void AnimationTool::ChangeMainPlayerHealth(int change)
{
    // The scaled loss goes through ToInt, so this overload passes whole numbers only. A gain is
    // passed on unscaled.
    if (const Ref<GameController> play = PlayWithHealth())
        play->DecreaseHP(change < 0 ? float(ToInt(float(-change) * play->bfDamageReceivedRatio)) : float(-change),
                         NoFloor);
}

// The health bar

static Ref<HealthBar> Bar()
{
    // Doesn't ask the mode, unlike PlayWithHealth. The functions that use the bar therefore also
    // work in modes that ignore changes of health from clips.
    const Ref<GameController> play = PresentPlay();
    return play ? play->healthBar : Ref<HealthBar>();
}

void AnimationTool::ChangeMainPlayerHealthPercent(float ratio)
{
    // The ratio is a factor here and not a share to add. At a health of 50, a ratio of 0.2 sets it
    // to 10, while ChangeBfHealthPercent would add 10.
    if (const Ref<HealthBar> bar = Bar())
        bar->SetPlayerHealth(bar->currentHealth * ratio);
}

void AnimationTool::SetPlayerHealth(float health)
{
    if (const Ref<HealthBar> bar = Bar())
        bar->SetPlayerHealth(health);
}

void AnimationTool::SetPlayerMaxHealth(float health)
{
    if (const Ref<HealthBar> bar = Bar())
        bar->SetMaxHealth(health);
}

void AnimationTool::ChangeHealthIncreaseRatio(float ratio)
{
    if (const Ref<HealthBar> bar = Bar())
        bar->ChangeHealthIncreaseRatio(ratio);
}

void AnimationTool::ResetHealthIncreaseRatio()
{
    if (const Ref<HealthBar> bar = Bar())
        bar->ResetHealthIncreaseRatio();
}

// Rules of the play

static void SetRule(float GameController::* rule, float value)
{
    // The pointer to a member lets one function write different rules, with a single test for a
    // missing play.
    if (const Ref<GameController> play = PresentPlay())
        (*play).*rule = value;
}

static Difficulty PresentDifficulty()
{
    // Without a ModeChoice the resets use the values for normal difficulty.
    return ModeChoice::ins ? ModeChoice::ins->gameDifficultMode : Difficulty::normal;
}

void AnimationTool::ChangeHpBonusByLongNoteRatio(float ratio)
{
    SetRule(&GameController::hpBonusByLongNoteRatio, ratio);
}
void AnimationTool::ResetHpBonusByLongNoteRatio()
{
    // This default is one constant for all difficulties. The resets of the two kinds of damage
    // pass the difficulty along instead.
    ChangeHpBonusByLongNoteRatio(GameConfig::HP_BONUS_BY_LONG_NOTE_RATIO);
}
void AnimationTool::ChangeHPReduceWhenMissNote(float damage)
{
    SetRule(&GameController::damageReceivedWhenMissNote, damage);
}
void AnimationTool::ResetHPReduceWhenMissNote()
{
    WithPlay([](GameController& play) { play.ResetHpReduceWhenMissNote(PresentDifficulty()); });
}
void AnimationTool::ChangeHPReduceWhenPressWrongNote(float damage)
{
    SetRule(&GameController::damageReceivedWhenPressWrongNote, damage);
}
void AnimationTool::ResetHPReduceWhenPressWrongNote()
{
    WithPlay([](GameController& play) { play.ResetHPReduceWhenPressWrongNote(PresentDifficulty()); });
}

void AnimationTool::ChangeEnemyDamage(float damage)
{
    if (const Ref<GameController> play = PresentPlay(); play && play->mapData)
        play->mapData->enemyDamage = damage;
}

void AnimationTool::ChangeMinHPRemainWhenEnemyDamage(int health)
{
    // StageFloor reads this value at each call, so it also limits later changes made by the
    // functions with HasMinHp in their name.
    if (const Ref<GameController> play = PresentPlay(); play && play->mapData)
        play->mapData->minHPRemainWhenEnemyDamage = health;
}

void AnimationTool::ChangePlayerHealth2(int change)
{
    // Needs no current play, only the PlayerHealth2 itself.
    if (PlayerHealth2::ins)
        PlayerHealth2::ins->Change(change);
}

void AnimationTool::SetPlayerHealth2(int health)
{
    if (PlayerHealth2::ins)
        PlayerHealth2::ins->SetHP(health);
}

// Points

void AnimationTool::AddGameScore(int points)
{
    // updateScore takes the new total, not the difference.
    if (const Ref<GameController> play = PresentPlay())
        play->updateScore(play->score + points);
}

void AnimationTool::AddGameScore(float factor)
{
    // Despite the shared name, this overload multiplies: a score of 200 with a factor of 1.5
    // becomes 300. The type of the argument decides, so 2 adds two points and 2.0f doubles the
    // score. The product is formed in double, because a float holds whole numbers exactly only up
    // to 16,777,216.
    if (const Ref<GameController> play = PresentPlay())
        play->updateScore(ToInt(double(play->score) * double(factor)));
}

} // namespace rvx
