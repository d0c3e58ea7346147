/// A light: a singer that players build from parts. Its music part decides how it sings and moves. In the workshop it
/// plays its music itself, and on the stage of the loop music it is played like all other singers.
#pragma once

#include "engine/audio/AudioSource.h"
#include "game/modes/maker/CharacterMakerData.h"

namespace rvx {

class CharacterMakerController : public LoopCharacter {
public:
    using ObjectRef = engine::Ref<engine::Object>;

    void Describe(engine::Describer&);

    float DEFAULT_TIME_LOOP = 4.8f; ///< seconds of one loop of its music
    // Parents of the parts. `staticTransform` is for parts of any kind that don't move with the character.
    ObjectRef headTransform, bodyTransform, accessoryTransform, eyesTransform, mouthTransform, staticTransform;
    engine::Ref<engine::AudioSource> audioSource;
    ObjectRef headObject, bodyObject, accessoryObject, eyesObject, mouthObject; ///< the parts
    float cycleElapsed = 0;
    bool isMusicPlaying = false;
    int cycleIndex = 0;

    /// Replaces the part of the same kind. If `playNow` is true, a music part starts at once.
    void AddCharacterPart(const CharacterPartData& part, bool playNow);
    void TakeOff(CharacterPartType type);               ///< for all kinds except music
    void MakeCharacter(const CharacterMakerData& made); ///< without starting its music
    void MakeCharacterForPreview(const CharacterMakerData& made);
    void PlayMusic(int index);
    void ResetMusic();
    void ResetCharacter();
    void RestPose(); ///< resets the animation at once, also for new parts

    void SetMute(bool mute) override; ///< changes only how the light looks
    void OnFrame() override;

private:
    void AddParts(const CharacterMakerData& made, bool playNow);
    void TakeMusic(const CharacterPartData& part, bool playNow);
    void StartMusic();
};

} // namespace rvx
