/*
 * Keeps the player's health and shows it as a fill, a slider, a number and two icons. Gains go
 * through SetPlayerHealth and losses through ApplyLoss. Both store a limited value, redraw with
 * UpdateBar and then call Notify, but only a loss can call onDie. UpdateBar draws the health first
 * and needs a running play with a map just for the icons and colours. Reset prepares the bar for a
 * play, while Copy takes the values from another bar.
 */
#include "game/play/hud/HealthBar.h"

#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/ui/InterfaceTweens.h"
#include "engine/view/ImageAnimate.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/play/GameController.h"
#include "game/progress/BoostEffectState.h"
#include "game/stage/MapData.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(HealthBar)
{
    BASES(IHealthRefillable)
    FIELDS(currentHealth, fillImage, iconSlider, myIcon, opIcon, myIconAnimate, opIconAnimate, txtHealth, onDie)
    FIELDS(MAX_HEALTH, myHealthImage, opHealthImage, healthIncreaseRatio, timeBarTransformPosition, shade)
    RUNTIME(timeBarPosition)
    CALLABLE(RefillFull, ChangeHealthIncreaseRatio, RefillHealth)
    OPEN_CLASS()
}

void HealthBar::OnCreated()
{
    // The marker is read once, so moving it later doesn't change timeBarPosition.
    if (timeBarTransformPosition)
        timeBarPosition = timeBarTransformPosition->transform.LocalPosition();
}

void HealthBar::OnStarted()
{
    if (!myIcon || !opIcon)
        return DebugLog::LogError("HealthBar: myIcon or opIcon is null");
    for (const Ref<Image>& icon : {myIcon, opIcon}) {
        icon->GetTransform().SetSize({100, 100});
        icon->preserveAspect = true;
    }
    // Also called by Reset, which may run on a bar that was never started. Animations that are
    // already set are kept.
    FindIconAnimations();
}

void HealthBar::FindIconAnimations()
{
    if (!myIconAnimate && myIcon)
        myIconAnimate = myIcon->Get<ImageAnimate>();
    if (!opIconAnimate && opIcon)
        opIconAnimate = opIcon->Get<ImageAnimate>();
}

// The health

void HealthBar::Init()
{
    MAX_HEALTH = float(GameConfig::MAX_HEALTH);
    currentHealth = MAX_HEALTH * 0.5f;
    // Calls ShowHealth directly, because a screen that only shows the bar needs neither a play nor
    // singers.
    ShowHealth(0.5f);
}

void HealthBar::Reset(Ref<MapData> map)
{
    FindIconAnimations();
    ResetHealthIncreaseRatio(); // not in OnStarted, which isn't called for a hidden bar
    // The first usable maximum wins: that of the play if it is above 0, then that of the map if it
    // is at least 1, then the default. The boost multiplies the result, so 100 with a rate of 1.5
    // gives 150, and the play starts at 75.
    float maximum = GameController::THIS->maxHealth;
    if (maximum <= 0)
        maximum = float(map->maxHealth >= 1 ? map->maxHealth : GameConfig::MAX_HEALTH);
    MAX_HEALTH = BoostEffectState::GetHealthRate() * maximum;
    currentHealth = MAX_HEALTH * 0.5f;

    // Must come before UpdateBar, which reads the singers' pictures. Each of the three singers may
    // be missing.
    for (const Ref<Character>& singer :
         {map->CurrentMyPlayer(), map->CurrentOpPlayer(), map->CurrentGirlFriendPlayer()})
        if (singer)
            singer->PrepareCharacterIcon();
    UpdateBar(true);
    Notify();
}

void HealthBar::Copy(Ref<HealthBar> other)
{
    currentHealth = other->currentHealth;
    MAX_HEALTH = other->MAX_HEALTH;
    UpdateBar(true);
    if (!other->shade)
        return;
    if (shade)
        DestroyNow(shade);
    // Empties the other bar's reference, so that just one bar refers to the shade. As the first
    // child, it is drawn behind the other parts.
    shade = std::exchange(other->shade, nullptr);
    shade->SetParent(&GetObject(), false);
    shade->SetSiblingIndex(0);
}

void HealthBar::SetMaxHealth(float newMaximum)
{
    // The health keeps its amount, not its share: 30 of 100 becomes 30 of 50, and 80 of 100 is cut
    // to 50. Handlers of the stage aren't informed.
    currentHealth = std::max(std::min(currentHealth, newMaximum), 0.0f);
    MAX_HEALTH = newMaximum;
    UpdateBar(true);
}

void HealthBar::SetPlayerHealth(float health)
{
    currentHealth = std::max(std::min(health, MAX_HEALTH), 0.0f);
    UpdateBar(false);
    Notify();
}

void HealthBar::Increase(int amount) { SetPlayerHealth(currentHealth + healthIncreaseRatio * float(amount)); }

void HealthBar::Decrease(float amount, int minRemain)
{
    // With a health of 20.7 and a minRemain of 30, the limit is 20, so the loss can't raise the
    // health to 30. With a health of 50, a loss of 30 stops at 30. A negative minRemain lets the
    // health fall below 0.
    float least = float(std::min(int(currentHealth), minRemain));
    ApplyLoss(std::max(std::min(currentHealth - amount, MAX_HEALTH), least));
}

void HealthBar::Decrease(float amount) { ApplyLoss(std::max(std::min(currentHealth - amount, MAX_HEALTH), 0.0f)); }

void HealthBar::ApplyLoss(float health)
{
    currentHealth = health;
    // The bar is redrawn before onDie, so handlers find it up to date. A further loss at 0 calls
    // onDie again.
    UpdateBar(false);
    if (currentHealth <= 0)
        onDie();
    Notify();
}

void HealthBar::RefillHealth(int percent)
{
    LogInfo("REFILL HEALTH");
    // The share is cut to a whole number and then multiplied by healthIncreaseRatio in Increase.
    // For a maximum of 50, 25 percent is 12.5, cut to 12, and a ratio of 2 makes it 24.
    Increase(int(MAX_HEALTH * float(percent) / 100));
}

void HealthBar::RefillFull()
{
    // Sets the health directly, so healthIncreaseRatio has no influence.
    currentHealth = MAX_HEALTH;
    UpdateBar(true);
    Notify();
}

void HealthBar::ResetHealthIncreaseRatio() { healthIncreaseRatio = float(GameConfig::HEALTH_INCREASE_AMOUNT); }

/// Informs handlers of the stage that react to certain ranges of the health.
void HealthBar::Notify()
{
    if (GameController::THIS)
        GameController::THIS->OnUpdateHealthBar();
}

// Display

void HealthBar::UpdateBar(bool)
{
    // The share that is lost: 25 of 100 gives 0.75. Without a maximum, the bar counts as empty,
    // which also avoids a division by 0.
    ShowHealth(MAX_HEALTH > 0 ? (MAX_HEALTH - currentHealth) / MAX_HEALTH : 1);

    Ref<GameController> play = GameController::THIS;
    if (!play || !play->mapData)
        return;
    UpdateIcons(*play->mapData);
    play->LoadCustomCharacterHealthBar(play->mapData->CurrentMyPlayer(), play->mapData->CurrentOpPlayer());
}

void HealthBar::ShowHealth(float lostShare)
{
    constexpr float Time = 0.5f;
    if (fillImage)
        FillTo(fillImage, lostShare, Time);
    if (iconSlider)
        SlideTo(iconSlider, 1 - lostShare, Time);
    if (txtHealth)
        // it can be below 0, because a stage may take more than is left
        txtHealth->SetText(std::to_string(std::max(0, int(currentHealth))));
}

namespace {

struct Look {
    SpriteRef Character::* sprite;
    Character::SpriteList Character::* frames;
};
// The order must match Band, whose values are used as indices.
constexpr Look Looks[] = {
    {&Character::iconDie, &Character::iconDieAnimated},
    {&Character::icon, &Character::iconAnimated},
    {&Character::iconFull, &Character::iconFullAnimated},
};
enum Band { Losing, Even, Winning };

/// Shows one look of the singer on the icon. If the singer has no picture for it, the icon doesn't change.
void Show(const Look& look, const Ref<Character>& singer, const Ref<Image>& icon, const Ref<ImageAnimate>& animation)
{
    if (!singer || !icon)
        return;
    const Character::SpriteList& frames = (*singer).*look.frames;
    const SpriteRef& sprite = (*singer).*look.sprite;
    // An icon with an animation uses only the list of frames, even if the singer has a single
    // picture.
    if (animation && !frames.empty())
        animation->UpdateSpriteList(frames);
    else if (!animation && sprite)
        icon->SetSprite(sprite);
}

} // namespace

void HealthBar::UpdateIcons(MapData& map)
{
    // Both limits belong to the outer bands: of 100, 25 is still Losing and 75 already Winning.
    int band = currentHealth <= MAX_HEALTH * 0.25f ? Losing : currentHealth >= MAX_HEALTH * 3 * 0.25f ? Winning : Even;
    Show(Looks[band], map.CurrentMyPlayer(), myIcon, myIconAnimate);
    // The opponent gets the opposite look: Winning - Losing is Winning, and Even stays Even.
    Show(Looks[Winning - band], map.CurrentOpPlayer(), opIcon, opIconAnimate);
}

} // namespace rvx
