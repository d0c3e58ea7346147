/// A place on the stage of the loop music. Its own silent figure stands there until the player puts somebody in its
/// place. Fingers choose it (tap), let it play alone (hold) or empty it (swipe down).
#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/input/Input.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/ui/Slider.h"
#include "game/modes/loops/LoopActions.h"
#include "game/modes/loops/LoopCharacter.h"

namespace rvx {

class LoopCharacterIcon;

class LoopCharacterSlot : public engine::Component {
public:
    using MaterialRef = std::shared_ptr<engine::Material>;

    void Describe(engine::Describer&);

    engine::Ref<LoopCharacter> defaultCharacter; ///< known by the name of its object
    int index = -1;                              ///< from left to right
    engine::Ref<LoopCharacter> character;
    engine::Ref<LoopCharacterIcon> icon; ///< of whom the player has placed here
    engine::Ref<engine::Object> gSelected;
    engine::Ref<engine::AudioSource> audioSource;
    bool isMute = false, isSolo = false;
    engine::Vec3 offsetPosition{0, -1.75f, 0}; ///< where feet stand before they rise, in units of the slot
    int offsetLayer = 0;
    bool isCustomCharacterColor = false;
    engine::Color customCharacterColor;
    MaterialRef customCharacterDefaultMaterial, customCharacterMaterial;

    // Who stands here
    /// A template is copied; whoever stands in the scene comes itself.
    void SetCharacter(engine::Ref<LoopCharacter> newCharacter);
    void SetDefaultCharacter(engine::Ref<LoopCharacter> newDefault);
    void SetDefaultCharacter(bool isHorror);
    void ChangeDefaultCharacter(engine::Ref<LoopCharacter> newDefault);
    void RemoveCharacter();
    bool IsDefaultCharacter() const;
    void SetCustomCharacterDefaultMaterial(MaterialRef material);
    void SetCustomCharacterMaterial(MaterialRef material);
    engine::Routine InitCoroutine();

    // Chosen or not
    bool IsSelected() const { return gSelected && gSelected->IsActive(); }
    void Select();
    void UnSelect();
    void PlayAnimationSelect();
    void OnClick();

    // What is heard
    void SetMute(bool mute);
    void ToggleMute();
    void ToggleSolo();
    void SetSolo(bool solo) { isSolo = solo; }
    void SetHighlight(bool on); ///< only how it looks
    void SaveCurrentState();
    void RestoreLastState();
    void PlayMusic(int loopNumber, float loopLength);

    void OnStarted() override;
    void OnFrame() override;

private:
    void LeaveCharacter();
    void PlaceCharacter(const std::string& name);
    void Dress();
    void ShowTimeBar();
    void MakeTimeBar();
    void Record(LoopGameActionType type) const;

    // Fingers
    bool IsUnder(engine::Vec2 screenPoint) const;
    void Follow(const engine::Touch& touch);
    void CheckLongTouch();
    void Release(engine::Vec2 position);
    void Swipe(engine::Vec2 way);

    static constexpr float longTouchDuration = 0.5f, swipeThreshold = 50; ///< seconds, pixels of the screen
    engine::Ref<engine::BoxCollider2D> boxCollider2D;
    engine::Ref<engine::Slider> timeBarSlider; ///< how long a new one still waits for its entry
    bool savedMute = false, savedSolo = false;
    bool isTouching = false, isLongTouch = false;
    engine::Vec2 touchStartPosition;
    double touchStartTime = 0;
};

} // namespace rvx
