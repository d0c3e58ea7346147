/// A light that is put together of parts while the game runs. It sings and moves by its music part: on the maker's
/// screen by itself, on the stage of the loop music as everybody there does.
#pragma once

#include "engine/audio/AudioSource.h"
#include "game/modes/maker/CharacterMakerData.h"

namespace rvx {

class CharacterMakerController : public LoopCharacter {
public:
    using ObjectRef = engine::Ref<engine::Object>;

    void Describe(engine::Describer&);

    float DEFAULT_TIME_LOOP = 4.8f; ///< seconds that a round of its music takes
    // Where parts are hung up: the static place is for those that stand still, of whatever kind.
    ObjectRef headTransform, bodyTransform, accessoryTransform, eyesTransform, mouthTransform, staticTransform;
    engine::Ref<engine::AudioSource> audioSource;
    ObjectRef headObject, bodyObject, accessoryObject, eyesObject, mouthObject; ///< what hangs there
    float cycleElapsed = 0;
    bool isMusicPlaying = false;
    int cycleIndex = 0;

    /// Takes the place of the part of the same kind. With `playNow` music is heard at once.
    void AddCharacterPart(const CharacterPartData& part, bool playNow);
    void TakeOff(CharacterPartType type);               ///< not its music
    void MakeCharacter(const CharacterMakerData& made); ///< silent
    void MakeCharacterForPreview(const CharacterMakerData& made);
    void PlayMusic(int index);
    void ResetMusic();
    void ResetCharacter();
    void RestPose(); ///< at once, with all parts that it has now

    void SetMute(bool mute) override; ///< only how it looks
    void OnFrame() override;

private:
    void AddParts(const CharacterMakerData& made, bool playNow);
    void TakeMusic(const CharacterPartData& part, bool playNow);
    void StartMusic();
};

} // namespace rvx
