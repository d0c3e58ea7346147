// Fuzzes figures from other tools: first the animation with all its nested parts, then the places of the sprites.
#include "game/stage/atlas/AnimationPreprocessor.h"

using namespace rvx::Animate;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    const std::string_view text(reinterpret_cast<const char*>(data), size);
    if (const auto parsed = ReadAnimation(text))
        (void)AnimationPreprocessor::Run(*parsed);
    (void)ReadSpriteMap(text);
    return 0;
}
