/// The player's health, and the bar that shows it. The bar has the icons of both singers, who look pleased or worried
/// depending on the health.
#pragma once

#include "engine/object/Event.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/view/ImageAnimate.h"
#include "game/content/characters/SkillTargets.h"

namespace rvx {

class Character;
class MapData;

class HealthBar : public engine::Component, public IHealthRefillable {
public:
    void Describe(engine::Describer&);

    float currentHealth = 30;
    float MAX_HEALTH = 0;          ///< of this play
    float healthIncreaseRatio = 1; ///< factor for health that the player gains
    engine::Event<> onDie;         ///< called when a loss leaves no health

    // Parts of the bar; each of them may be missing
    engine::Ref<engine::Image> fillImage;   ///< filled by the share of health that is lost
    engine::Ref<engine::Slider> iconSlider; ///< the share of health that is left; both icons are on its handle
    engine::Ref<engine::Image> myIcon, opIcon;
    engine::Ref<engine::ImageAnimate> myIconAnimate, opIconAnimate;
    engine::Ref<engine::Image> myHealthImage, opHealthImage; ///< take the colours of the singers
    engine::Ref<engine::Label> txtHealth;
    /// Shade behind the bar. A bar that replaces another one takes over its shade, because the place of the shade
    /// depends on the display.
    engine::Ref<engine::Object> shade;
    engine::Ref<engine::Object> timeBarTransformPosition; ///< marks the place of the time bar, below this bar
    engine::Vec3 timeBarPosition;

    void Init(); ///< half full, for screens that only show the bar
    void Reset(engine::Ref<MapData> map);
    void Copy(engine::Ref<HealthBar> other); ///< called when this bar replaces another one
    void SetMaxHealth(float newMaximum);
    void SetPlayerHealth(float health); ///< doesn't call onDie, even if the health is 0
    virtual void Increase(int amount);
    /// Reduces the health, but not below `minRemain`. If it is already lower, it can only lose its decimals. Negative
    /// amounts increase the health.
    virtual void Decrease(float amount, int minRemain);
    virtual void Decrease(float amount);
    void RefillHealth(int percent) override;
    void RefillFull();
    void ChangeHealthIncreaseRatio(float ratio) { healthIncreaseRatio = ratio; }
    void ResetHealthIncreaseRatio();

    /// Updates the fill, the number, and the icons and colours of the current singers.
    virtual void UpdateBar(bool);

    void OnCreated() override;
    void OnStarted() override;

private:
    void FindIconAnimations();
    void ShowHealth(float lostShare);
    void UpdateIcons(MapData& map);
    void ApplyLoss(float health);

    static void Notify();
};

} // namespace rvx
