/// A singer on the stage: who it is, where it stands and how it is drawn.
#pragma once

#include "engine/motion/Animator.h"
#include "engine/object/Component.h"
#include "engine/scene/Package.h"
#include "engine/view/SpriteRenderer.h"
#include "game/play/RVXColor.h"

#include <string>
#include <vector>

namespace engine {
class AudioClip;
}

namespace rvx {

enum class CharacterRole { Boyfriend, Opponent, Girlfriend };

class Character : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Animator> animator;
    engine::SpriteRef icon, iconDie, iconFull; ///< in the health bar: as usual, losing, winning
    engine::Ref<engine::Object> footTranform;  ///< between its feet
    engine::Ref<engine::Object> focusCameraTranform;
    bool isBoyfriendPrefab = false; ///< drawn facing the way the player's character does
    float characterSelectionScale = 1;
    std::shared_ptr<RVXColor> color;
    bool isSwapCharacter = false; ///< left and right are exchanged
    std::string tag;              ///< notes with this tag are its own
    std::vector<std::string> tags;
    std::shared_ptr<engine::AudioClip> SoundFontClip; ///< its voice, for stages with notes that are sung
    std::shared_ptr<engine::TextAsset> SoundFontTextAsset;
    bool isVoiceForced = false;
    bool hasShadow = true; ///< a shadow sings the second of two notes

    engine::Ref<engine::SpriteRenderer> spriteRenderer;
    std::vector<engine::Ref<engine::SpriteRenderer>> spriteRenderers; ///< of all its parts

    /// Sprites can be exchanged between two characters, and have shadows; what is drawn in other ways is replaced
    /// whole.
    enum class Art { Sprites, Skeleton, Gif };
    virtual Art GetArt() const { return Art::Sprites; }

    bool HasVoiceData() const { return SoundFontClip && SoundFontTextAsset; }
    bool IsVoiceEnabled() const { return HasVoiceData() && isVoiceForced; }

    /// Looks for its parts again, after they were changed.
    void LoadSpriteRenderer();
    /// For the side on which it stands: whoever faces the other way sings mirrored.
    void SetSwapDirection(CharacterRole role);
    virtual void SetColor(std::shared_ptr<RVXColor> value);

    virtual engine::Vec3 GetFootPosition() const;
    virtual void SetPosition(engine::Vec3 foot);
    virtual void SetPosition(const Character& other); ///< foot on foot
    void SetFootTransform(engine::Ref<engine::Object> foot);
    void ResetSpritePosition();

    /// Of its rearmost part, from 0 to 1000.
    virtual int GetSortingOrder() const;
    virtual void SetSortingOrder(int order);
};

/// A shadow behind a character, which sings its second notes.
class SubCharacter : public Character {
public:
    void Describe(engine::Describer&);

    /// Place, size and colour of the character, at this moment.
    void CopyProperty(const Character& main);
    void SetSortingOrder(int order) override; ///< of its foremost part
};

} // namespace rvx
