/// How detailed the picture may be. The player chooses the level, and effects adapt to it.
#pragma once

#include <cstdint>

namespace engine {

enum class QualityLevel : uint8_t { VeryLow, Low, Normal, High };

struct Quality {
    static inline QualityLevel level = QualityLevel::Normal;

    /// Returns the share of its sprites that an effect should draw, up to 1.
    static float EffectShare();
};

} // namespace engine
