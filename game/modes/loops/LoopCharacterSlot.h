/// A place on the stage of the loop music. Its default character, a silent figure, stands there until the player puts a
/// singer on the place. A tap selects the place, and mutes or unmutes its singer. Holding a singer lets it play alone,
/// and swiping it down removes it.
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

    engine::Ref<LoopCharacter> defaultCharacter; ///< recognised by the name of its object
    int index = -1;                              ///< counted from left to right; -1: not numbered yet
    engine::Ref<LoopCharacter> character;
    engine::Ref<LoopCharacterIcon> icon; ///< icon of the singer that the player has put here
    engine::Ref<engine::Object> gSelected;
    engine::Ref<engine::AudioSource> audioSource;
    bool isMute = false, isSolo = false;
    /// Where the feet of a new character appear before it rises, relative to this place.
    engine::Vec3 offsetPosition{0, -1.75f, 0};
    int offsetLayer = 0;
    bool isCustomCharacterColor = false;
    engine::Color customCharacterColor;
    MaterialRef customCharacterDefaultMaterial, customCharacterMaterial;

    // The character on this place
    /// Puts a character on this place. Templates are copied; a character that is in the scene is moved here itself.
    void SetCharacter(engine::Ref<LoopCharacter> newCharacter);
    void SetDefaultCharacter(engine::Ref<LoopCharacter> newDefault);
    void SetDefaultCharacter(bool isHorror);
    void ChangeDefaultCharacter(engine::Ref<LoopCharacter> newDefault);
    void RemoveCharacter();
    bool IsDefaultCharacter() const;
    void SetCustomCharacterDefaultMaterial(MaterialRef material);
    void SetCustomCharacterMaterial(MaterialRef material);
    engine::Routine InitCoroutine();

    // Selection
    bool IsSelected() const { return gSelected && gSelected->IsActive(); }
    void Select();
    void UnSelect();
    void PlayAnimationSelect();
    void OnClick();

    // Sound
    void SetMute(bool mute);
    void ToggleMute();
    void ToggleSolo();
    void SetSolo(bool solo) { isSolo = solo; }
    void SetHighlight(bool on); ///< changes only how the singer looks
    void SaveCurrentState();
    void RestoreLastState();
    void PlayMusic(int loopNumber, float loopLength);

    void OnStarted() override;
    void OnFrame() override;

private:
    void LeaveCharacter();
    void PlaceCharacter(const std::string& name);
    void ApplyLook();
    void ShowTimeBar();
    void MakeTimeBar();
    void Record(LoopGameActionType type) const;

    // Touches
    bool IsUnder(engine::Vec2 screenPoint) const;
    void Follow(const engine::Touch& touch);
    void CheckLongTouch();
    void Release(engine::Vec2 position);
    void Swipe(engine::Vec2 way);

    static constexpr float longTouchDuration = 0.5f, swipeThreshold = 50; ///< seconds, pixels of the screen
    engine::Ref<engine::BoxCollider2D> boxCollider2D;
    engine::Ref<engine::Slider> timeBarSlider; ///< shows how long a new singer waits for its start
    bool savedMute = false, savedSolo = false;
    bool isTouching = false, isLongTouch = false;
    engine::Vec2 touchStartPosition;
    double touchStartTime = 0;
};

} // namespace rvx
