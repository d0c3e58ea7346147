/// How much health the player has left, and how that looks: a bar between the icons of the two singers, who look
/// pleased or worried as it moves.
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
    float healthIncreaseRatio = 1; ///< factor of gains
    engine::Event<> onDie;         ///< a loss has left nothing

    // What it shows, each only if it is there
    engine::Ref<engine::Image> fillImage;   ///< filled by the share that is lost
    engine::Ref<engine::Slider> iconSlider; ///< the share that is left; both icons stand on its handle
    engine::Ref<engine::Image> myIcon, opIcon;
    engine::Ref<engine::ImageAnimate> myIconAnimate, opIconAnimate;
    engine::Ref<engine::Image> myHealthImage, opHealthImage; ///< take the colours of the singers
    engine::Ref<engine::Label> txtHealth;
    engine::Ref<engine::Object> shade; ///< behind it; how it lies depends on the display, not on the bar
    engine::Ref<engine::Object> timeBarTransformPosition; ///< where the time bar belongs, below this one
    engine::Vec3 timeBarPosition;

    void Init(); ///< half full, for screens that only show it
    void Reset(engine::Ref<MapData> map);
    void Copy(engine::Ref<HealthBar> other); ///< this one takes its place
    void SetMaxHealth(float newMaximum);
    void SetPlayerHealth(float health); ///< never deadly
    virtual void Increase(int amount);
    /// Not below `minRemain`, nor below the whole health that is left if that is less. Negative amounts heal.
    virtual void Decrease(float amount, int minRemain);
    virtual void Decrease(float amount);
    void RefillHealth(int percent) override;
    void RefillFull();
    void ChangeHealthIncreaseRatio(float ratio) { healthIncreaseRatio = ratio; }
    void ResetHealthIncreaseRatio();

    /// Draws it anew: the fill, the icons and colours of those who sing at present, and the number. `isFull` says that
    /// more than the health may have changed.
    virtual void UpdateBar(bool isFull);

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
