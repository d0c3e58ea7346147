/// A singer whose poses are moving pictures, as far as the builder asks. Its component is a Character too.
#pragma once

#include "game/content/characters/CharacterGifData.h"

namespace rvx {

class IGifFigure {
public:
    virtual ~IGifFigure() = default;
    virtual void RefreshGif() = 0; ///< loads the pictures of its definition anew

    std::shared_ptr<CharacterGifData> characterData;
};

} // namespace rvx
