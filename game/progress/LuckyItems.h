/// The lucky stars that fall down the lanes during a play, as the play sees them. Their manager sets `current`. If that
/// is null, no stars fall.
#pragma once

#include "engine/object/Managed.h"

namespace rvx {

/// The star that falls when the player loses health, and the one that comes with a boost or a revival.
enum class LuckyItemType { DuzorAvoz, DuzorAvozItemBoost };

class ILuckyItems {
public:
    virtual ~ILuckyItems() = default;
    virtual void GenerateLuckyItem(LuckyItemType type) = 0; ///< does nothing if no star may fall now
    /// Catches the star at this position in the world. Returns false if there is none.
    virtual bool HandleTouch(float x, float y, float z, bool isDownToUp) = 0;
    virtual bool IsNotLoseHpWhenTouchWrong() const = 0;
    virtual bool IsNotLoseHpWhenMissNote() const = 0;
    virtual float GetScoreBoost() const = 0; ///< a factor for the points of a note

    static inline engine::Ref<ILuckyItems> current;
};

} // namespace rvx
