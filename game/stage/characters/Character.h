/// A singer on the stage. It sings, holds, misses and dances through the names of its animator's triggers, so any
/// figure that has them works: content/cast/README.md lists them.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/object/Routine.h"
#include "engine/scene/Package.h"
#include "engine/view/SpriteRenderer.h"
#include "game/sound/ITickable.h"
#include "game/stage/characters/RVXColor.h"

#include <string>
#include <vector>

namespace rvx {

struct BoxBaseData;
class LevelData;
class SoundFontData;

/// What a character came from, as far as it asks.
class ICharacterResource {
public:
    virtual ~ICharacterResource() = default;
    virtual bool IsVoiceEnabled() const = 0;            ///< the player wants to hear it
    virtual int GetCoinMultiplier() const { return 1; } ///< of the coins for a song
};

enum class CharacterRole { Boyfriend, Opponent, Girlfriend };

class Character : public engine::Component, public ITickable {
public:
    using SpriteList = std::vector<engine::SpriteRef>;
    using MaterialRef = std::shared_ptr<engine::Material>;

    void Describe(engine::Describer&);

    // How it moves
    engine::Ref<engine::Animator> animator;
    engine::AssetRef<engine::AnimationClip> idleClip;                  ///< its length sets how fast it dances
    std::vector<engine::AssetRef<engine::AnimationClip>> singLongClip; ///< by lane: the same for held notes
    float idleSpeedScale = 1;
    int danceEveryNumBeats = 2;
    int idleBeatDivisor = 2;           ///< the same as it is used: half of it for who dances from side to side
    std::string idleSuffix;            ///< of the names of its dances
    std::string animComboName = "Hey"; ///< played when a turn was sung to its end
    bool isSwapCharacter = false;      ///< left and right are exchanged
    bool hasShadow = true;             ///< a shadow sings the second of two notes

    // How it looks
    engine::SpriteRef icon, iconDie, iconFull; ///< in the health bar: as usual, losing, winning
    SpriteList iconAnimated, iconDieAnimated, iconFullAnimated;
    std::shared_ptr<RVXColor> color;
    engine::Color colorChangeWhenMiss{85 / 255.0f, 40 / 255.0f, 193 / 255.0f, 1};
    bool isCustomHealthBarColor = false;
    engine::Color healthBarColor;
    MaterialRef materialMiss, normalMaterial;

    // Where it stands
    engine::Ref<engine::Object> footTranform; ///< between its feet
    engine::Ref<engine::Object> focusCameraTranform;
    float offsetShowCam = 1;        ///< of the points to its left and right at which the camera looks
    bool isBoyfriendPrefab = false; ///< drawn facing the way the player's character does
    float characterSelectionScale = 1;
    float focusScale = 1;
    std::string tag; ///< notes with this tag are its own
    std::vector<std::string> tags;

    // Its voice, for stages with notes that are sung
    engine::AudioClipRef SoundFontClip;
    std::shared_ptr<engine::TextAsset> SoundFontTextAsset;
    int soundFontSampleRate = 48000;
    bool isVoiceForced = false; ///< whatever the player has chosen
    std::shared_ptr<SoundFontData> soundFontData;
    std::shared_ptr<const ICharacterResource> characterResource;

    bool HasVoiceData() const { return SoundFontClip && SoundFontTextAsset; }
    bool IsVoiceEnabled() const;
    /// For a chart of notes to sing. With a damaged font it has no voice.
    void InitSoundFont(const LevelData& chart, bool force);
    virtual void Sing(const BoxBaseData& note);

    /// Sprites can be exchanged between two characters, and have shadows; what is drawn in other ways is replaced
    /// whole.
    enum class Art { Sprites, Skeleton, Gif };
    virtual Art GetArt() const { return Art::Sprites; }

    // What it is doing
    std::string curAnim; ///< the last trigger, or the animation that was asked for by name
    bool isPlayingNamedAnimation = false;
    bool isHolding = false;
    int holdLane = 0;
    float holdTimer = 0;
    float singDuration = 4; ///< thirds of a step, nearly
    float cachedSingTime = 0;
    bool danced = false;
    bool danceIdle = false; ///< dances from side to side
    float idleSpeed = 1;
    float lastIdleBpm = 0;
    engine::Ref<engine::SpriteRenderer> spriteRenderer;               ///< the main part
    std::vector<engine::Ref<engine::SpriteRenderer>> spriteRenderers; ///< all parts

    // Singing. Lanes 4 to 7 sing like 0 to 3 unless the figure has poses of its own for them.
    virtual void Sing(int lane);
    virtual void SingLongStart(int lane);
    virtual void SingLongEnd(int lane);
    virtual void MissNote(int lane);
    void RandomAction();
    void Tick(int bpm) override;
    virtual void Idle(int bpm);
    virtual int MapSwapLane(int lane) const;
    /// For the side on which it stands: whoever faces the other way sings mirrored.
    void SetSwapDirection(CharacterRole role);
    float SingTime() const;

    // Its animator
    /// The clip of this name, else the first whose name contains it. Until it is over nothing else moves the figure.
    virtual void PlayAnimationByName(const std::string& name);
    void PlayAnimation(engine::AssetRef<engine::AnimationClip> clip);
    virtual void SetTrigger(const std::string& name);
    virtual bool HasParameter(std::string_view name) const;
    virtual bool HasAnimation(std::string_view name) const;
    void ChangeAnimator(engine::AssetRef<engine::AnimatorController> controller);
    /// For those that load their pictures: runs before the character enters a stage.
    virtual engine::Routine LoadCharacterResource();

    // Its look
    virtual void SetColor(const engine::Color& newColor);
    virtual void SetColor(std::shared_ptr<RVXColor> newColor);
    void ChangeColorWhenMiss(const engine::Color& newColor) { colorChangeWhenMiss = newColor; }
    virtual void SetAlpha(float alpha);
    virtual float GetAlpha() const;
    virtual void SetMaterial(MaterialRef material);
    void SetMissMaterial(MaterialRef material) { materialMiss = std::move(material); }
    static bool CompareMaterial(const MaterialRef& a, const MaterialRef& b) { return a && b && a->Matches(*b); }
    virtual void SetSortingOrder(int order); ///< of its rearmost part; the others follow
    virtual int GetSortingOrder() const;     ///< from 0 to 1000
    /// Looks for its parts again, after they were changed.
    void LoadSpriteRenderer();
    engine::SpriteRef GetSprite();
    void PrepareCharacterIcon();

    // Its place
    virtual void SetPosition(const Character& other); ///< foot on foot
    virtual void SetPosition(engine::Vec3 foot);
    virtual engine::Vec3 GetFootPosition() const;
    virtual engine::Vec3 GetLeftPosition() const;
    virtual engine::Vec3 GetRightPosition() const;
    engine::Vec3 GetTopPosition() const;
    virtual engine::Vec3 GetBottomPosition() const;
    virtual engine::Vec3 GetCenterPosition() const;
    virtual engine::Ref<engine::Object> GetFocusTransform() const { return focusCameraTranform; }
    void SetFocusTransform(engine::Ref<engine::Object> focus) { focusCameraTranform = focus; }
    virtual engine::Vec3 GetFocusScale() const;
    void SetFootTransform(engine::Ref<engine::Object> foot);
    void ResetScale(bool flip);
    void ResetSpritePosition();

    static std::string GetCharacterName(std::string_view text);
    /// A CharacterRole, or the number that the text holds.
    static int GetCharacterType(std::string_view text);

    void OnCreated() override;
    void OnFrame() override;
    void OnDisabled() override { isPlayingNamedAnimation = false; }

protected:
    virtual void UpdateIdleSpeed(float bpm);
    bool IsAtRest() const;
    /// It has just begun to sing or miss: the animator still reports the state that it is leaving.
    bool IsChangingPose() const;
    void ResetHoldTriggers();

private:
    bool TriggerLane(std::string_view action, int lane);
    void ResetAllTriggers();
    void PrepareMaterials();

    double actedAt = -1;  ///< when it last sang or missed
    engine::Tween unlock; ///< ends the animation that was asked for by name
};

} // namespace rvx
