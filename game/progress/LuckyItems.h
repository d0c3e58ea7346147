/// The helpers that fall down the lanes during a play, as the play sees them. Their manager enters itself; without one
/// nothing falls.
#pragma once

#include "engine/object/Managed.h"

namespace rvx {

/// The star that falls for losses, and the one that a boost brings.
enum class LuckyItemType { DuzorAvoz, DuzorAvozItemBoost };

class ILuckyItems {
public:
    virtual ~ILuckyItems() = default;
    virtual void GenerateLuckyItem(LuckyItemType type) = 0; ///< if it may fall now
    /// True when the finger has caught one.
    virtual bool HandleTouch(float x, float y, float z, bool isDownToUp) = 0;
    virtual bool IsNotLoseHpWhenTouchWrong() const = 0;
    virtual bool IsNotLoseHpWhenMissNote() const = 0;
    virtual float GetScoreBoost() const = 0; ///< a factor

    static inline engine::Ref<ILuckyItems> current;
};

} // namespace rvx
