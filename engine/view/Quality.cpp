/*
 * Maps the quality level to an effect's share of sprites, through a table in the order of the
 * enum.
 */
#include "engine/view/Quality.h"

#include "engine/object/Describe.h"

namespace engine {

DESCRIBE_ENUM(QualityLevel, VeryLow, Low, Normal, High)

float Quality::EffectShare()
{
    static constexpr float Shares[] = {0.25f, 0.5f, 1, 1};
    return Shares[size_t(level)];
}

} // namespace engine
