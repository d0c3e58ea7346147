/// Tells in a sentence which keys two players have: {0} are the lower one's, {1} the upper one's.
#pragma once

#include "game/core/language/TextTranslatorUI.h"

#include <vector>

namespace rvx {

class KeysHint : public TextTranslatorUI {
public:
    void Describe(engine::Describer&);

    std::vector<std::string> lower, upper; ///< named as those of LaneKeys

    void OnCreated() override;
    void OnUpdateTextLanguage() override;

private:
    void NameKeys();
};

} // namespace rvx
