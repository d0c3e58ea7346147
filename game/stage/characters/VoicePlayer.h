/// Plays the notes that characters sing with their own voices. The class that implements it sets `current`.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class Character;
struct BoxBaseData;

class VoicePlayer : public engine::Component {
public:
    int sampleRate = 48000; ///< of the font that was loaded last
    float minLength = 0.2f; ///< seconds: the length of notes without one, and of the fade after each note

    virtual void Init() = 0;
    /// Plays a note with the singer's sound font, or with the instrument of the lane if there is no font.
    virtual void PlaySound(const BoxBaseData& note, engine::Ref<Character> singer, int lane) = 0;

    static inline engine::Ref<VoicePlayer> current;
};

} // namespace rvx
