/*
 * Splits a number into decimal digits and gives them to the images in order.
 */
#include "game/menus/freeplay/NumberSprite.h"

#include "engine/base/Log.h"
#include "engine/object/Describe.h"

#include <algorithm>
#include <cmath>

namespace rvx {

using namespace engine;

DESCRIBE(NumberSprite)
{
    FIELDS(numberSprites, numberImages)
    CALLABLE(SetNumber)
}

void NumberSprite::SetNumber(int value)
{
    if (numberImages.empty())
        return LogError("NumberSprite: numberImages is empty");
    if (numberSprites.empty())
        return LogError("NumberSprite: numberSprites is empty");
    // Three images give 999, so 1234 is shown as 999. It is a double because the limit for ten
    // images doesn't fit in an int.
    const double largest = std::pow(10.0, double(numberImages.size())) - 1;
    const std::string digits = value > 0 ? std::to_string(int64_t(std::min(double(value), largest))) : "";
    for (size_t i = 0; i < numberImages.size(); ++i) {
        const bool isShown = i < digits.size();
        // The digit is the index, so the sprites must be complete and in order.
        if (isShown)
            numberImages[i]->SetSprite(numberSprites[size_t(digits[i] - '0')]);
        numberImages[i]->GetObject().SetActive(isShown);
    }
}

} // namespace rvx
