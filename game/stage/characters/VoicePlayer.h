/// Plays what characters sing with voices of their own. The service that does it enters itself.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class Character;
struct BoxBaseData;

class VoicePlayer : public engine::Component {
public:
    int sampleRate = 48000; ///< of the font that was loaded last
    float minLength = 0.2f; ///< seconds that a sung note sounds at least, and in which it fades

    virtual void Init() = 0;
    /// From the singer's sound font; without one, from the instrument of the lane.
    virtual void PlaySound(const BoxBaseData& note, engine::Ref<Character> singer, int lane) = 0;

    static inline engine::Ref<VoicePlayer> current;
};

} // namespace rvx
