/// How much the machine may draw. The player chooses; effects ask.
#pragma once

#include <cstdint>

namespace engine {

enum class QualityLevel : uint8_t { VeryLow, Low, Normal, High };

struct Quality {
    static inline QualityLevel level = QualityLevel::Normal;

    /// How many of its sprites an effect gets.
    static float EffectShare();
};

} // namespace engine
