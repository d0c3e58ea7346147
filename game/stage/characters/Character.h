/// A singer on the stage. It starts all poses and dances through the triggers of its animator, so any figure with these
/// triggers works: content/cast/README.md lists them.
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

/// The resource from which a character was loaded.
class ICharacterResource {
public:
    virtual ~ICharacterResource() = default;
    virtual bool IsVoiceEnabled() const = 0;            ///< the player wants to hear it
    virtual int GetCoinMultiplier() const { return 1; } ///< factor for the coins that a song brings
};

enum class CharacterRole { Boyfriend, Opponent, Girlfriend };

class Character : public engine::Component, public ITickable {
public:
    using SpriteList = std::vector<engine::SpriteRef>;
    using MaterialRef = std::shared_ptr<engine::Material>;

    void Describe(engine::Describer&);

    // How it moves
    engine::Ref<engine::Animator> animator;
    engine::AssetRef<engine::AnimationClip> idleClip;                  ///< its length determines the speed of the dance
    std::vector<engine::AssetRef<engine::AnimationClip>> singLongClip; ///< by lane: the same for held notes
    float idleSpeedScale = 1;
    int danceEveryNumBeats = 2;
    int idleBeatDivisor = 2;           ///< the value in use: half of danceEveryNumBeats for dances from side to side
    std::string idleSuffix;            ///< suffix of the triggers for its dances
    std::string animComboName = "Hey"; ///< played after a turn without a miss
    bool isSwapCharacter = false;      ///< left and right are exchanged
    bool hasShadow = true;             ///< a shadow sings all simultaneous notes but the main one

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
    float offsetShowCam = 1;        ///< distance to the points on its left and right at which the camera looks
    bool isBoyfriendPrefab = false; ///< drawn facing the same way as the player's character
    float characterSelectionScale = 1;
    float focusScale = 1;
    std::string tag; ///< sings the notes with this tag
    std::vector<std::string> tags;

    // Its voice, for stages with notes that are sung
    engine::AudioClipRef SoundFontClip;
    std::shared_ptr<engine::TextAsset> SoundFontTextAsset;
    int soundFontSampleRate = 48000;
    bool isVoiceForced = false; ///< used even if the player has turned it off
    std::shared_ptr<SoundFontData> soundFontData;
    std::shared_ptr<const ICharacterResource> characterResource;

    bool HasVoiceData() const { return SoundFontClip && SoundFontTextAsset; }
    bool IsVoiceEnabled() const;
    /// Loads its sound font and adapts it to the pitch of the chart. If the font is damaged, the character has no
    /// voice.
    void InitSoundFont(const LevelData& chart, bool force);
    virtual void Sing(const BoxBaseData& note);

    /// How the character is drawn. Only characters made of sprites can take over the looks of another one and have
    /// shadows. The others are always replaced as a whole.
    enum class Art { Sprites, Skeleton, Gif };
    virtual Art GetArt() const { return Art::Sprites; }

    // The present state
    std::string curAnim; ///< the last trigger, or the animation that was asked for by name
    bool isPlayingNamedAnimation = false;
    bool isHolding = false;
    int holdLane = 0;
    float holdTimer = 0;
    float singDuration = 4; ///< a held pose is repeated after so many thirds of a step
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
    /// Mirrors its poses if it was drawn for the other side of the stage.
    void SetSwapDirection(CharacterRole role);
    float SingTime() const;

    // Its animator
    /// Plays the clip with this name, else the first one whose name contains it. Until it has ended,
    /// ignores singing, misses and dances.
    virtual void PlayAnimationByName(const std::string& name);
    void PlayAnimation(engine::AssetRef<engine::AnimationClip> clip);
    virtual void SetTrigger(const std::string& name);
    virtual bool HasParameter(std::string_view name) const;
    virtual bool HasAnimation(std::string_view name) const;
    void ChangeAnimator(engine::AssetRef<engine::AnimatorController> controller);
    /// Loads the pictures of characters that need it. Runs before the character appears on a stage.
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
    virtual void SetSortingOrder(int order); ///< sets the order of its rearmost part; the others follow
    virtual int GetSortingOrder() const;     ///< from 0 to 1000
    /// Finds the parts that draw it. Must be called again after they were changed.
    void LoadSpriteRenderer();
    engine::SpriteRef GetSprite();
    void PrepareCharacterIcon();

    // Its place
    virtual void SetPosition(const Character& other); ///< puts its feet where the other one's are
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
    /// Returns the CharacterRole that the text names, or else the number that it contains.
    static int GetCharacterType(std::string_view text);

    void OnCreated() override;
    void OnFrame() override;
    void OnDisabled() override { isPlayingNamedAnimation = false; }

protected:
    virtual void UpdateIdleSpeed(float bpm);
    bool IsAtRest() const;
    /// Returns true shortly after it began to sing or has missed. The animator still reports the previous state then.
    bool IsChangingPose() const;
    void ResetHoldTriggers();

private:
    bool TriggerLane(std::string_view action, int lane);
    void ResetAllTriggers();
    void PrepareMaterials();

    double actedAt = -1;  ///< when it last sang or missed
    engine::Tween unlock; ///< resets isPlayingNamedAnimation at the end of the clip
};

} // namespace rvx
